// Reading values that may have any shape: answers, stored records, whatever was thrown.

export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/** A member of an answer that may have any shape. */
export function at(holder: unknown, ...path: string[]): unknown {
  return path.reduce<unknown>((value, name) => (isRecord(value) ? value[name] : undefined), holder);
}

export const listAt = (holder: unknown, ...path: string[]): unknown[] => {
  const list = at(holder, ...path);
  return Array.isArray(list) ? list : [];
};

/** A text that an answer or a failure may carry, else the empty text. */
export function textField(holder: unknown, name: string): string {
  const value = at(holder, name);
  return typeof value === 'string' ? value : '';
}

/** Numbers, as ids may be, count as texts. */
export const textOf = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : '';

/** As words are compared, whoever has typed or stored them: trimmed, in lower case. */
export const comparable = (value: unknown): string => textOf(value).trim().toLowerCase();

const ACCENTS = /[\u0300-\u036F]/g;
const BEYOND_ASCII = /[^\0-\x7F]/;

/** As texts are searched: "rose" also finds "Rosé". */
export function searchable(text: string): string {
  const lower = text.toLowerCase();
  // Most names need nothing more, and a tablet asks its system for it, name by name.
  return BEYOND_ASCII.test(lower) ? lower.normalize('NFD').replace(ACCENTS, '') : lower;
}

/** The first non-empty text among the values. */
export function firstText(...values: unknown[]): string {
  return values.map(textOf).find(Boolean) ?? '';
}

/** The non-empty parts, trimmed, in one line. */
export function joined(parts: readonly string[], separator = ', '): string {
  return parts
    .map((part) => part.trim())
    .filter(Boolean)
    .join(separator);
}

/** What a failure says, else the empty text; not everything that is thrown is an `Error`. */
export const messageOf = (failure: unknown): string =>
  (typeof failure === 'string' ? failure : textField(failure, 'message')).trim();
