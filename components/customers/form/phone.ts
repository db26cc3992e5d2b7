const digitsOf = (text: string) => text.replace(/\D/g, '');

/** "(555) 010-0199", also while it is being typed. No area code begins with 1: that one is the country's. */
export function formatPhoneForDisplay(text: string): string {
  const digits = digitsOf(text).replace(/^1/, '').slice(0, 10);
  const [area, exchange, line] = [digits.slice(0, 3), digits.slice(3, 6), digits.slice(6)];
  if (!exchange) return area;
  return `(${area}) ${exchange}${line && `-${line}`}`;
}

export const isValidPhone = (text: string): boolean => digitsOf(text).length === 10;

export function formatPhoneForStorage(text: string): string {
  const digits = digitsOf(text);
  return digits && `+${digits}`;
}
