import { at, comparable, firstText, isRecord, listAt } from '../app/shared/fields';
import { readCents, readNumber } from '../app/shared/numbers';
import type { ReceiptCashTender, ReceiptOrderRecord } from './receiptOrder';

type Order = ReceiptOrderRecord | null | undefined;
type ChargeRecord = Record<string, unknown>;

// The money of an authorised card is safe, so it counts as paid before it is captured. Of a partly refunded payment
// the rest still pays the order.
const PAID = new Set([
  'paid',
  'succeeded',
  'captured',
  'requires_capture',
  'partially-refunded',
  'partially_refunded',
]);
const REFUNDED = 'refunded';
const PENDING = new Set(['pending', 'unpaid', 'requires_payment_method']);
const CASH = 'cash';

const word = (...values: unknown[]) => comparable(firstText(...values));

function normalizePaymentMethodToken(...values: unknown[]): string {
  const method = word(...values);
  return method === 'card_present' ? 'card-present' : method;
}

const methodOf = (charge: ChargeRecord) =>
  normalizePaymentMethodToken(charge.payment_method, charge.paymentMethod);

function recordedCharges(order: Order): ChargeRecord[] {
  const ofTransaction = at(order?.transaction, 'charges');
  const charges = Array.isArray(ofTransaction) ? ofTransaction : listAt(order, 'charges');
  return charges.filter(isRecord).filter(({ status }) => word(status) !== 'failed');
}

/** The card was never charged. */
const isReleased = ({ status }: ChargeRecord) => ['canceled', 'cancelled'].includes(word(status));

/** All that were ever taken, also those that were given back. */
const takenCharges = (order: Order) => recordedCharges(order).filter((charge) => !isReleased(charge));

const getActiveOrderCharges = (order: Order) => takenCharges(order).filter(({ refunded }) => !refunded);

const isSettled = (charge: ChargeRecord) => PAID.has(word(charge.status));

function isWhollyRefunded({ status, refunded, amount }: ChargeRecord): boolean {
  if (word(status) === REFUNDED) return true;
  const isPart = word(status).startsWith('partially') || readNumber(amount) > readNumber(refunded);
  return Boolean(refunded) && !isPart;
}

/** What pays the order; when all of it went back, what had paid it, cards included that were only released. */
function payersOf(order: Order): ChargeRecord[] {
  const paid = takenCharges(order).filter((charge) => isSettled(charge) || isWhollyRefunded(charge));
  if (paid.length === 0) return getActiveOrderCharges(order);
  if (!paid.every(isWhollyRefunded)) return paid;
  return recordedCharges(order).filter((charge) => paid.includes(charge) || isReleased(charge));
}

function isSplit(order: Order): boolean {
  const methods = payersOf(order).map(methodOf).filter(Boolean);
  return methods.includes(CASH) && methods.some((method) => method !== CASH);
}

/** "cash" only when no other tender paid a part. */
export function resolveReceiptPaymentMethod(order: Order): string {
  if (!order) return 'pos';
  if (isSplit(order)) return 'split';
  const active = getActiveOrderCharges(order);
  const settled = active.filter(isSettled);
  const [first] = (settled.length > 0 ? settled : active).map(methodOf).filter(Boolean);
  if (first) return first;
  const named = [order.paymentMethod, order.payment_method, at(order.assignment, 'payment_method')];
  return (
    named.map((method) => normalizePaymentMethodToken(method)).find(Boolean) ??
    (order.payLater ? CASH : 'pos')
  );
}

/** An order of nothing is recorded as a cash sale, but has brought none. */
export const isPaidInCash = (order: Order): boolean =>
  resolveReceiptPaymentMethod(order).includes(CASH) && (order?.totalAmount ?? order?.total) !== 0;

/** The driver brought the money, which no charge records. */
const isPaidAtDoor = ({ assignment }: ReceiptOrderRecord) =>
  word(at(assignment, 'status')) === 'delivered' && readCents(at(assignment, 'cash_collected_cents')) > 0;

export type ReceiptPaymentStatus = 'paid' | 'pending' | 'refunded' | 'cancelled';

export function resolveReceiptPaymentStatus(order: Order): ReceiptPaymentStatus {
  if (!order) return 'pending';
  const charges = takenCharges(order);
  const standing = charges.filter((charge) => !isWhollyRefunded(charge));
  if (standing.some(isSettled)) return 'paid';

  const status = word(order.paymentStatus ?? order.payment_status ?? at(order.transaction, 'status'));
  const isRefunded = charges.length > 0 && standing.length === 0;
  if (isRefunded || [status, word(order.status)].includes(REFUNDED)) return 'refunded';
  if (PAID.has(status) || isPaidAtDoor(order)) return 'paid';
  // Nobody waits for its money any more.
  if (word(order.status) === 'cancelled') return 'cancelled';
  if (PENDING.has(status) || order.payLater) return 'pending';

  const hasTransaction = Boolean(order.transactionId || order.transaction_id);
  const paid = readNumber(order.amountPaid ?? at(order.transaction, 'charged') ?? 0);
  return hasTransaction && paid > 0 ? 'paid' : 'pending';
}

/** The cents that went back while the rest still pays the order. */
export function resolveReceiptPartialRefund(order: Order): number {
  if (resolveReceiptPaymentStatus(order) !== 'paid') return 0;
  return takenCharges(order).reduce((sum, { refunded }) => sum + readCents(refunded), 0);
}

const tender = (received: unknown, change: unknown): ReceiptCashTender => ({
  receivedCents: readCents(received),
  changeCents: readCents(change),
});

/** The cash handed over and given back: that of the payment just taken, else what its charges recorded. */
export function resolveReceiptCashTender(order: Order): ReceiptCashTender | null {
  const taken = tender(at(order?.cashTender, 'receivedCents'), at(order?.cashTender, 'changeCents'));
  if (taken.receivedCents > 0) return taken;

  const recorded = getActiveOrderCharges(order)
    .filter((charge) => methodOf(charge) === CASH)
    .map(({ data }) =>
      tender(
        at(data, 'received_cents') ?? at(data, 'received'),
        at(data, 'change_cents') ?? at(data, 'change'),
      ),
    )
    .filter(({ receivedCents }) => receivedCents > 0);
  if (recorded.length === 0) return null;
  return recorded.reduce((sum, each) =>
    tender(sum.receivedCents + each.receivedCents, sum.changeCents + each.changeCents),
  );
}
