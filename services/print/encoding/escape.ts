// Stand-ins from the private area for the two characters that begin a prefix, a column marker or a tag.
const BRACKET = '\uE05B';
const ANGLE = '\uE03C';

/**
 * Makes a value safe to insert into markup: it stays on its line, can't command the printer, and prints as it was
 * typed even where it looks like markup. Every name, note, address and number from outside passes through here.
 */
export function escapeMarkup(value: string | number | null | undefined): string {
  return String(value ?? '')
    .replace(/\r\n|[\t\n\v\f\r\u0085\u2028\u2029]/g, ' ')
    .replace(/\p{Cc}/gu, '')
    .replaceAll('[', BRACKET)
    .replaceAll('<', ANGLE);
}

/** The text as it was typed, once nothing will read it as markup any more. */
export const unescapeMarkup = (text: string): string => text.replaceAll(BRACKET, '[').replaceAll(ANGLE, '<');
