import type { OrderView } from '../../app/services/orders/types';
import { readCents } from '../../app/shared/numbers';
import { fetchOrderChannelsSummary } from '../../data/reports/sales';
import { reportService } from '../../services/ReportService';

export interface OrderChannelCounts {
  phone: number;
  other: number;
  total: number;
}

const NO_SALE = ['cancelled', 'void', 'refunded'];
const SETTLED = ['succeeded', 'captured'];

/** How today's orders came in. */
export async function countOrderChannels(locationId: number): Promise<OrderChannelCounts> {
  const rows = await fetchOrderChannelsSummary({ locationId, startIso: reportService.getStartOfDay() });
  const orders = rows.filter(({ status }) => !NO_SALE.includes(status));
  const phone = orders.filter(({ source }) => source === 'phone').length;
  return { phone, other: orders.length - phone, total: orders.length };
}

/** What was really paid for these orders. Once the business is live, nobody gets the money of test cards. */
export function sumSettledCharges(
  orders: readonly OrderView[],
  isTestMode: boolean,
): { cents: number; orderCount: number } {
  const settled = orders.map(({ charges }) =>
    charges.filter(
      ({ status, processor_transaction_id: intentId, livemode }) =>
        SETTLED.includes(status ?? '') && (isTestMode || !intentId || livemode),
    ),
  );
  return {
    cents: settled.flat().reduce((sum, { amount }) => sum + readCents(amount), 0),
    orderCount: settled.filter((charges) => charges.length > 0).length,
  };
}

/** "1h 15m", and "59m" within the first hour. */
export function activeDuration(clockIn: string): string {
  const minutes = Math.max(0, Math.floor((Date.now() - Date.parse(clockIn)) / 60_000));
  const hours = Math.floor(minutes / 60);
  return hours > 0 ? `${hours}h ${minutes % 60}m` : `${minutes}m`;
}
