import { formatUsPhone } from '../../../app/shared/formatters';

const digitsOf = (text: string) => text.replace(/\D/g, '');

/** "(555) 010-0199", also while it is being typed. */
export function formatPhoneForDisplay(text: string): string {
  const digits = digitsOf(text).slice(0, 10);
  const [area, exchange, line] = [digits.slice(0, 3), digits.slice(3, 6), digits.slice(6)];
  if (!exchange) return area;
  return `(${area}) ${exchange}${line && `-${line}`}`;
}

/** A stored phone may carry the country code, which the form has no room for. */
export const openPhone = (stored: string): string => formatPhoneForDisplay(formatUsPhone(stored));

export const isValidPhone = (text: string): boolean => digitsOf(text).length === 10;

export function formatPhoneForStorage(text: string): string {
  const digits = digitsOf(text);
  return digits && `+${digits}`;
}

export const isSamePhone = (a: string, b: string): boolean => digitsOf(a) === digitsOf(b);
