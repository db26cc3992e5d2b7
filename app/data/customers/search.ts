const USUAL_LIMIT = 25;
const GREATEST_LIMIT = 100;

export function searchLimit(limit: unknown): number {
  return Math.min(Math.max(Number(limit) || USUAL_LIMIT, 1), GREATEST_LIMIT);
}

/**
 * The condition for a typed search, or null when nothing searchable was typed. Wildcards, commas and parentheses
 * are left out: they would widen the pattern or end the condition.
 */
export function searchCondition(query: string): string | null {
  const text = query.replace(/[%_(),]/g, '').replaceAll('\\', '\\\\');
  // Most phones are stored without their country code.
  const digits = query.replace(/[^0-9]/g, '').replace(/^1(?=\d{10}$)/, '');
  const contains = (column: string, part: string) => `${column}.ilike.%${part}%`;
  const isPhoneLike = digits.length >= 3 && /^[0-9\s\-()+]+$/.test(query);
  if (isPhoneLike) return [contains('phone', digits), contains('name', text)].join(',');
  if (!text) return null;
  return ['name', 'phone', 'email'].map((column) => contains(column, text)).join(',');
}
