import { at, firstText, isRecord, listAt } from '../../app/shared/fields';
import { readCents, readNumber } from '../../app/shared/numbers';
import type { ReceiptCashTender, ReceiptOrderRecord } from './record';

type Order = ReceiptOrderRecord | null | undefined;
type ChargeRecord = Record<string, unknown>;

// The money of an authorised card is safe, so it counts as paid before it is captured.
const PAID = new Set(['paid', 'succeeded', 'captured', 'requires_capture']);
const PENDING = new Set(['pending', 'unpaid', 'requires_payment_method']);
const INACTIVE_CHARGE = new Set(['canceled', 'cancelled', 'failed']);
const CASH = 'cash';

const word = (...values: unknown[]) =>
  firstText(...values)
    .trim()
    .toLowerCase();

function normalizePaymentMethodToken(...values: unknown[]): string {
  const method = word(...values);
  return method === 'card_present' ? 'card-present' : method;
}

const methodOf = (charge: ChargeRecord) =>
  normalizePaymentMethodToken(charge.payment_method, charge.paymentMethod);

function getActiveOrderCharges(order: Order): ChargeRecord[] {
  const ofTransaction = at(order?.transaction, 'charges');
  const charges = Array.isArray(ofTransaction) ? ofTransaction : listAt(order, 'charges');
  return charges.filter(
    (charge): charge is ChargeRecord =>
      isRecord(charge) && !charge.refunded && !INACTIVE_CHARGE.has(word(charge.status)),
  );
}

const isSettled = (charge: ChargeRecord) => PAID.has(word(charge.status));

/** "cash" only when no other tender paid a part: the drawer opens for it. */
export function resolveReceiptPaymentMethod(order: Order): string {
  if (!order) return 'pos';
  const active = getActiveOrderCharges(order);
  const settled = active.filter(isSettled);
  const methods = (settled.length > 0 ? settled : active).map(methodOf).filter(Boolean);
  const [first] = methods;
  if (first) {
    const isSplit = methods.includes(CASH) && methods.some((method) => method !== CASH);
    return isSplit ? 'split' : first;
  }
  const named = [order.paymentMethod, order.payment_method, at(order.assignment, 'payment_method')];
  return (
    named.map((method) => normalizePaymentMethodToken(method)).find(Boolean) ??
    (order.payLater ? CASH : 'pos')
  );
}

export function resolveReceiptPaymentStatus(order: Order): 'paid' | 'pending' {
  if (!order) return 'pending';
  if (getActiveOrderCharges(order).some(isSettled)) return 'paid';

  const status = word(order.paymentStatus ?? order.payment_status ?? at(order.transaction, 'status'));
  if (PAID.has(status)) return 'paid';
  if (PENDING.has(status) || order.payLater) return 'pending';

  const hasTransaction = Boolean(order.transactionId || order.transaction_id);
  const paid = readNumber(order.amountPaid ?? at(order.transaction, 'charged') ?? 0);
  return hasTransaction && paid > 0 ? 'paid' : 'pending';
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
