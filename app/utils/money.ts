import { formatCents, toCents } from '../shared/formatters';
import type { NumberLike } from '../shared/numbers';
import { getWallClock, type DateLike } from '../shared/zones';
import { getActiveStoreTimeZone, type ZoneSource } from './storeTimeZone';

/** @public Named here for other programs. */
export { formatCents, formatMoneyCents, formatOrderCode, toCents } from '../shared/formatters';
/** @public Named here for other programs. */
export { computeOrderTotals, lineTotalCents } from '../shared/totals';

const NO_DATE = '--';

export function formatMoney(dollars: NumberLike): string {
  return formatCents(toCents(dollars));
}
/** @public Named here for other programs. */
export default formatMoney;

/** @public For other programs; nothing here uses it. */
export function formatMoneyPlain(dollars: NumberLike): string {
  return formatCents(toCents(dollars), '');
}

const twoDigits = (value: number) => String(value).padStart(2, '0');

function storeClock(date: DateLike, source: ZoneSource): Date | null {
  const instant = date ? new Date(date).getTime() : Number.NaN;
  return Number.isNaN(instant) ? null : getWallClock(instant, getActiveStoreTimeZone(source));
}

const dateText = (clock: Date) =>
  `${twoDigits(clock.getUTCMonth() + 1)}/${twoDigits(clock.getUTCDate())}/${clock.getUTCFullYear()}`;

function timeText(clock: Date): string {
  const hour = clock.getUTCHours();
  return `${twoDigits(hour % 12 || 12)}:${twoDigits(clock.getUTCMinutes())} ${hour < 12 ? 'AM' : 'PM'}`;
}

/** "MM/DD/YYYY" in the store's zone; "--" without a valid date, as for the two below. */
export function formatUsDate(date: DateLike, source: ZoneSource = null): string {
  const clock = storeClock(date, source);
  return clock ? dateText(clock) : NO_DATE;
}

/** "09:05 AM" */
export function formatUsTime(date: DateLike, source: ZoneSource = null): string {
  const clock = storeClock(date, source);
  return clock ? timeText(clock) : NO_DATE;
}

export function formatUsDateTime(date: DateLike, source: ZoneSource = null): string {
  const clock = storeClock(date, source);
  return clock ? `${dateText(clock)} ${timeText(clock)}` : NO_DATE;
}
