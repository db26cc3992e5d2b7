import { comparable } from '../fields';
import { readCents } from '../numbers';
import { factsOfMethod, METHOD_FACTS } from '../paymentMethods';
import type { PaymentBuckets, SalesReportCharge } from './types';

const SETTLED_STATUSES: ReadonlySet<string> = new Set([
  'succeeded',
  'captured',
  'done',
  'partially-refunded',
  'partially_refunded',
]);

/** Cards that guests used in their own app. */
const IN_APP_COLUMNS = ['manual', 'cardUi', 'card'] as const;

/** A payment whose method nobody recorded counts as taken on the reader. */
function columnsOf(method: string): readonly (keyof PaymentBuckets)[] {
  if (method === 'card-ui') return IN_APP_COLUMNS;
  return (factsOfMethod(method) ?? METHOD_FACTS['card-present']).columns;
}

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
  const status = comparable(charge.status);
  const isSettled = SETTLED_STATUSES.has(status);
  const amount = readCents(charge.amount);
  const refunded = readCents(charge.refunded) || (status === 'refunded' ? amount : 0);
  return {
    isSettled,
    isPending: status === 'pending' || status === 'requires_capture',
    method: comparable(charge.payment_method),
    amount,
    refunded: isSettled ? Math.min(refunded, amount) : refunded,
  };
}

/** Everything the report takes from payment charges, in cents. */
export function sumCharges(charges: readonly SalesReportCharge[]) {
  const sums = {
    settled: emptyBuckets(),
    counts: emptyBuckets(),
    /** What went back to cards, and what left the drawer. */
    totalRefunds: 0,
    returnedCash: 0,
    totalPending: 0,
  };
  for (const { isSettled, isPending, method, amount, refunded } of charges.map(readCharge)) {
    for (const bucket of isSettled ? (['total', ...columnsOf(method)] as const) : []) {
      sums.settled[bucket] += amount - refunded;
      sums.counts[bucket] += 1;
    }
    const isFromDrawer = factsOfMethod(method)?.isCard === false;
    sums[isFromDrawer ? 'returnedCash' : 'totalRefunds'] += refunded;
    if (isPending && refunded === 0) sums.totalPending += amount;
  }
  return sums;
}
