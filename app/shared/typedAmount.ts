import { toCents } from './formatters';

/** A comma before the last one or two digits is the decimal point: "12,50" and "1.000,5", but not "1,000". */
const DECIMAL_COMMA = /^(.*),(\d{1,2})$/;

/** Dollars as people type them, in cents. Null for a text that holds no amount; an empty one stands for nothing. */
export function readTypedCents(text: string): number | null {
  const typed = text.replaceAll(/[^\d.,]/g, '');
  const [, whole, decimals] = DECIMAL_COMMA.exec(typed) ?? [];
  const plain = decimals ? `${whole.replaceAll(/\D/g, '')}.${decimals}` : typed.replaceAll(',', '');
  const dollars = Number.parseFloat(plain || '0');
  return Number.isNaN(dollars) ? null : toCents(dollars);
}
