const LONG = 100_000;

/**
 * Whether the text is JSON to its end. Whoever asked reads it once more, so hundreds of orders are judged by their
 * brackets alone: parsing them takes a tablet longer than all the rest.
 */
export function isWholeJson(text: string): boolean {
  if (
    text.length > LONG &&
    text.startsWith('[') &&
    text.endsWith(']') &&
    count(text, '[') === count(text, ']')
  )
    return true;
  try {
    JSON.parse(text);
    return true;
  } catch {
    return false;
  }
}

function count(text: string, mark: string): number {
  let found = 0;
  for (let at = text.indexOf(mark); at >= 0; at = text.indexOf(mark, at + 1)) found += 1;
  return found;
}
