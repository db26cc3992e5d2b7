/**
 * Walks two values key by key: equal key counts and equal values under each name mean the same
 * content, whatever the order of keys.
 */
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
