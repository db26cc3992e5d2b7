import { isRecord } from '../../shared/numbers';

/** A member of an answer that may have any shape. */
export function at(holder: unknown, ...path: string[]): unknown {
  return path.reduce<unknown>((value, name) => (isRecord(value) ? value[name] : undefined), holder);
}

/** The first non-empty text among the values; numbers, as ids may be, count as texts. */
export function firstText(...values: unknown[]): string {
  for (const value of values) {
    if (typeof value === 'string' && value) return value;
    if (typeof value === 'number') return String(value);
  }
  return '';
}

export const listAt = (holder: unknown, ...path: string[]): unknown[] => {
  const list = at(holder, ...path);
  return Array.isArray(list) ? list : [];
};

/** The non-empty parts, trimmed, in one line. */
export function joined(parts: readonly string[], separator = ', '): string {
  return parts
    .map((part) => part.trim())
    .filter(Boolean)
    .join(separator);
}
