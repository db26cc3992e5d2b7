import { addStoreDays, getStoreDayStartDate } from '../../utils/storeTimeZone';

export interface ClosedOrdersRange {
  startDate: Date;
  endDate: Date;
  startIso: string;
  /** The start of the day after `endDate`. */
  endIso: string;
  isSingleDay: boolean;
}

interface DatedOrder {
  created_at?: string | number | Date | null;
  createdAt?: string | number | Date | null;
}

function localDayStart(date: Date, daysLater = 0) {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + daysLater);
}

/** The whole days that the orders' creation times span, or `fallback` when none has a usable time. */
export function resolveClosedOrdersDateRange<Fallback = null>(
  orders: readonly DatedOrder[] | null | undefined,
  fallback: Fallback | null = null,
  timeZone: string | null = null,
): ClosedOrdersRange | Fallback | null {
  const days = (orders ?? [])
    .map((order) => new Date(order.created_at ?? order.createdAt ?? Number.NaN))
    .filter((created) => !Number.isNaN(created.getTime()))
    .map((created) =>
      (timeZone ? getStoreDayStartDate(created, timeZone) : localDayStart(created)).getTime(),
    );
  if (days.length === 0) return fallback;

  const first = days.reduce((a, b) => Math.min(a, b));
  const last = days.reduce((a, b) => Math.max(a, b));
  const startDate = new Date(first);
  const endDate = new Date(last);
  const end = timeZone ? addStoreDays(endDate, 1, timeZone) : localDayStart(endDate, 1);
  return {
    startDate,
    endDate,
    startIso: startDate.toISOString(),
    endIso: end.toISOString(),
    isSingleDay: first === last,
  };
}
