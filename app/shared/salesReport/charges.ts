import { readCents, readWhole } from '../numbers';
import { normalized } from './orders';
import type { PaymentBuckets, SalesReportCharge } from './types';

const SETTLED_STATUSES: ReadonlySet<string> = new Set([
  'succeeded',
  'captured',
  'done',
  'partially-refunded',
  'partially_refunded',
]);

const BUCKETS_OF_METHOD = new Map<string, (keyof PaymentBuckets)[]>([
  ['cash', ['cash', 'total']],
  ['keyed-in', ['manual', 'manualKeyedIn', 'card', 'total']],
  ['card-ui', ['manual', 'cardUi', 'card', 'total']],
]);
/** Card-present payments, and those whose method nobody recorded. */
const READER_BUCKETS: (keyof PaymentBuckets)[] = ['terminal', 'card', 'total'];

const emptyBuckets = (): PaymentBuckets => ({
  cash: 0,
  card: 0,
  terminal: 0,
  manual: 0,
  manualKeyedIn: 0,
  cardUi: 0,
  total: 0,
});

function readCharge(charge: SalesReportCharge) {
  const status = normalized(charge.status);
  const isSettled = SETTLED_STATUSES.has(status);
  const amount = readCents(charge.amount);
  const refunded = readCents(charge.refunded) || (status === 'refunded' ? amount : 0);
  return {
    isSettled,
    isPending: status === 'pending' || status === 'requires_capture',
    method: normalized(charge.payment_method),
    amount,
    refunded: isSettled ? Math.min(refunded, amount) : refunded,
    orderId: readWhole(charge.order_id),
  };
}

/** Everything the report takes from payment charges, in cents. */
export function sumCharges(charges: readonly SalesReportCharge[], returnedOrders: ReadonlySet<number>) {
  const sums = { settled: emptyBuckets(), counts: emptyBuckets(), totalRefunds: 0, totalPending: 0 };
  for (const { isSettled, isPending, method, amount, refunded, orderId } of charges.map(readCharge)) {
    for (const bucket of isSettled ? (BUCKETS_OF_METHOD.get(method) ?? READER_BUCKETS) : []) {
      sums.settled[bucket] += amount - refunded;
      sums.counts[bucket] += 1;
    }
    // Cash that went back with a whole order is told by the order's return already.
    const isInReturn = method === 'cash' && refunded >= amount && returnedOrders.has(orderId);
    if (!isInReturn) sums.totalRefunds += refunded;
    if (isPending && refunded === 0) sums.totalPending += amount;
  }
  return sums;
}
