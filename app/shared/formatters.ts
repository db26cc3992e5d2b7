/*
 * Turns amounts, order numbers and phone numbers into the texts that people read, and dollars into
 * cents. The functions keep no state, and amounts go through the shared number readers before any
 * arithmetic.
 */
import { type NumberLike, readNumber, readWhole } from './numbers';

export function toCents(dollars: NumberLike): number {
  return readWhole(readNumber(dollars) * 100);
}

export function formatCents(cents: NumberLike, symbol = '$'): string {
  const amount = readNumber(cents);
  // The sign is kept apart so that it comes before the symbol: -150 reads "-$1.50".
  const sign = amount < 0 && Number.isFinite(amount) ? '-' : '';
  return `${sign}${symbol}${(Math.abs(readWhole(amount)) / 100).toFixed(2)}`;
}

export const formatMoneyCents = formatCents;

interface NumberedOrder {
  number?: NumberLike;
  orderNumber?: NumberLike;
  id?: NumberLike;
}

/** What staff and customers call an order: "#42". */
export function formatOrderCode(order: NumberedOrder | NumberLike, prefix = '#'): string {
  const value =
    typeof order === 'object' && order !== null ? (order.number ?? order.orderNumber ?? order.id) : order;
  // A prefix already there is removed first, so "ORD-42" becomes "#42" and not "#ORD-42".
  const code = String(value ?? '')
    .trim()
    .replace(/^(?:#|ORD-)/i, '');
  // Without a code the result is empty, not a lone prefix.
  return code && prefix + code;
}

/** "(555) 010-0199"; a number that isn't a US one stays as it was typed. */
export function formatUsPhone(phone: NumberLike): string {
  if (!phone) return '';
  const text = String(phone);
  const digits = text.replace(/\D/g, '').replace(/^1(?=\d{10}$)/, '');
  if (digits.length !== 10) return text.trim();
  return `(${digits.slice(0, 3)}) ${digits.slice(3, 6)}-${digits.slice(6)}`;
}
