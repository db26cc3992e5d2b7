/**
 * Cleans the values that go into a campaign email and fills its placeholders, falling back to a
 * default rather than throwing.
 */
export const DEFAULT_BRAND_NAME = 'Our Restaurant';
export const DEFAULT_FIRST_NAME = 'Valued Guest';

/**
 * Needs all six digits: "#FFAA00" passes, "#fa0" gives the fallback, which is returned unchecked.
 */
export function sanitizeHexColor(value: unknown, fallback: string): string {
  const color = typeof value === 'string' ? value.trim() : '';
  return /^#[0-9a-f]{6}$/i.test(color) ? color : fallback;
}

export function sanitizeHttpUrl(value: unknown): string {
  const url = typeof value === 'string' ? value.trim() : '';
  return /^https?:\/\//.test(url) ? url : '';
}

export function interpolateEmailMergeTags(
  text: string | null | undefined,
  firstName: string,
  brandName: string,
): string {
  // Replacer functions keep a "$&" in a name literal, where a replacement string would expand it.
  return (text ?? '')
    .replace(/\{\{\s*first_name\s*\}\}/gi, () => firstName || DEFAULT_FIRST_NAME)
    .replace(/\{\{\s*brand_name\s*\}\}/gi, () => brandName || DEFAULT_BRAND_NAME);
}
