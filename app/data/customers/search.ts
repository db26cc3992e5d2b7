const USUAL_LIMIT = 25;
const GREATEST_LIMIT = 100;

export function searchLimit(limit: unknown): number {
  return Math.min(Math.max(Number(limit) || USUAL_LIMIT, 1), GREATEST_LIMIT);
}

interface SearchTerms {
  /** Null when nothing searchable was typed. */
  p_text: string | null;
  /** In place of the text, for the phones alone; null when no phone was typed. */
  p_digits: string | null;
}

/** What a typed search looks for. Wildcards are left out, and so is what people put around a phone's parts. */
export function searchTerms(query: string): SearchTerms {
  const text = query.replace(/[%_(),]/g, '').replaceAll('\\', '\\\\');
  // Most phones are stored without their country code.
  const digits = query.replace(/[^0-9]/g, '').replace(/^1(?=\d{10}$)/, '');
  const isPhoneLike = digits.length >= 3 && /^[0-9\s\-()+]+$/.test(query);
  return { p_text: text || null, p_digits: isPhoneLike ? digits : null };
}
