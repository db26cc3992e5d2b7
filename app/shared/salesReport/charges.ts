import { readWhole } from '../numbers';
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

/** Everything the report takes from payment charges, in cents. */
export function sumCharges(charges: readonly SalesReportCharge[]) {
  const sums = { settled: emptyBuckets(), counts: emptyBuckets(), totalRefunds: 0, totalPending: 0 };
  for (const charge of charges) {
    const status = normalized(charge.status);
    const amount = readWhole(charge.amount);
    const refunded = readWhole(charge.refunded);
    if (SETTLED_STATUSES.has(status)) {
      const returned = Math.min(Math.max(refunded, 0), Math.max(amount, 0));
      for (const bucket of BUCKETS_OF_METHOD.get(normalized(charge.payment_method)) ?? READER_BUCKETS) {
        sums.settled[bucket] += Math.max(amount - returned, 0);
        sums.counts[bucket] += 1;
      }
      sums.totalRefunds += returned;
    } else if (status === 'refunded' || refunded > 0) {
      sums.totalRefunds += Math.max(refunded || amount, 0);
    } else if (status === 'pending' || status === 'requires_capture') {
      sums.totalPending += amount;
    }
  }
  return sums;
}
