import { useCallback, useEffect, useRef, useState } from 'react';
import { fetchChargesForLocation } from '../../../app/data/payments/charges';
import type { Location } from '../../../app/data/types';
import { onReconnect } from '../../../app/providers/network/connection';
import { type Failure, failureOf } from '../../../app/services/failure';
import type { OrderView } from '../../../app/services/orders/types';
import type { UnifiedSalesReport } from '../../../app/shared/salesReport/types';
import { getBusinessDayBounds } from '../../../app/utils/businessDay';
import { formatUsDate } from '../../../app/utils/money';
import { generateReportData } from '../../../services/reportRules';

/** Orders change in bursts, and each change would read the day's payments again. */
const PAUSE_MS = 500;

export interface DailyReport {
  sales: UnifiedSalesReport;
  dateLabel: string;
}

/** The orders and payments of the present business day. */
async function readDay(orders: readonly OrderView[], restaurant: Location): Promise<DailyReport> {
  const { startIso, endIso, startMs, endDate } = getBusinessDayBounds(restaurant);
  const { business_id: businessId, id: locationId } = restaurant;
  const charges = await fetchChargesForLocation({ businessId, locationId, startIso, endIso });
  const isOfDay = ({ createdAt }: OrderView) => {
    const created = Date.parse(createdAt ?? '');
    return created >= startMs && created < endDate.getTime();
  };
  return {
    sales: generateReportData(orders.filter(isOfDay), charges),
    dateLabel: formatUsDate(startIso, restaurant),
  };
}

/** Follows the orders. Its figures stay until newer ones have come; without the payments there are none. */
export function useDailyReport(orders: readonly OrderView[], restaurant: Location) {
  const [report, setReport] = useState<DailyReport | null>(null);
  const [error, setError] = useState<Failure | null>(null);
  const newest = useRef(0);

  const read = useCallback(async () => {
    newest.current += 1;
    const request = newest.current;
    try {
      const newer = await readDay(orders, restaurant);
      if (request !== newest.current) return;
      setReport(newer);
      setError(null);
    } catch (failure) {
      if (request === newest.current) setError(failureOf(failure));
    }
  }, [orders, restaurant]);

  useEffect(() => {
    const timer = setTimeout(() => void read(), newest.current === 0 ? 0 : PAUSE_MS);
    return () => clearTimeout(timer);
  }, [read]);

  useEffect(() => (error ? onReconnect(read) : undefined), [error, read]);

  return { report, error, retry: () => void read() };
}
