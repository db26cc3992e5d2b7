const fieldOf = (holder: object, name: string): unknown => Reflect.get(holder, name);

/** Compares two values made of plain records and lists. */
export function isSameContent(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true;
  if (typeof a !== 'object' || typeof b !== 'object' || !a || !b) return false;
  const names = Object.keys(a);
  return (
    names.length === Object.keys(b).length &&
    names.every((name) => isSameContent(fieldOf(a, name), fieldOf(b, name)))
  );
}

/**
 * A list as it came anew, for screens that hold the known one: what didn't change stays the same object and isn't drawn
 * again.
 */
export function keepKnown<Row>(
  rows: readonly Row[],
  known: readonly Row[],
  keyOf: (row: Row) => unknown,
): readonly Row[] {
  const knownByKey = new Map(known.map((row) => [keyOf(row), row]));
  const kept = rows.map((row) => {
    const before = knownByKey.get(keyOf(row));
    return before !== undefined && isSameContent(before, row) ? before : row;
  });
  return kept.length === known.length && kept.every((row, place) => row === known[place]) ? known : kept;
}
