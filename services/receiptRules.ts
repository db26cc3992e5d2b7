import { holdsApt } from '../app/services/googlePlaces/addressText';
import { at, firstText, isRecord, joined, listAt, textOf } from '../app/shared/fields';
import { type NumberLike, readCents, readNumber, readQuantity, readWhole } from '../app/shared/numbers';

/**
 * An order as whoever prints it holds it: from the order book, the dispatch board, a report or an older client.
 * A fact may stand under several names, and none of them is certain.
 */
export interface ReceiptOrderRecord {
  id?: NumberLike;
  number?: NumberLike;
  orderNumber?: NumberLike;
  orderCode?: NumberLike;
  createdAt?: string | number | Date | null;
  created_at?: string | number | Date | null;
  deliveredAt?: string | number | Date | null;
  status?: string | null;

  fulfillment_type?: string | null;
  fulfillmentType?: string | null;
  orderType?: string | null;
  type?: string | null;
  table_number?: NumberLike;
  tableNumber?: NumberLike;

  isWalkInCustomer?: boolean | null;
  customerName?: string | null;
  customer_name?: string | null;
  customerPhone?: unknown;
  customer_phone?: unknown;
  customer?: unknown;
  contact?: unknown;
  orderFulfillment?: unknown;
  assignment?: unknown;
  deliveryAddress?: unknown;
  customerAddress?: unknown;
  delivery_address?: unknown;
  deliveryInstructions?: string | null;
  notes?: string | null;
  instructions?: string | null;
  driverName?: string | null;
  driverPhone?: string | null;
  station?: string | null;

  items?: unknown;
  orderItems?: unknown;

  /** The amounts are whole cents; without this they are dollars. */
  _amountsInCents?: boolean | null;
  subtotal?: NumberLike;
  subTotal?: NumberLike;
  tax?: NumberLike;
  salesTax?: NumberLike;
  deliveryFee?: NumberLike;
  delivery_fee?: NumberLike;
  serviceFee?: NumberLike;
  service_fee?: NumberLike;
  discount?: NumberLike;
  tip?: NumberLike;
  totalAmount?: NumberLike;
  total?: NumberLike;
  /** Cents in every record. */
  processingFeeCents?: NumberLike;
  processing_fee_cents?: NumberLike;

  transaction?: unknown;
  charges?: unknown;
  transactionId?: NumberLike;
  transaction_id?: NumberLike;
  paymentMethod?: string | null;
  payment_method?: string | null;
  paymentStatus?: string | null;
  payment_status?: string | null;
  payLater?: boolean | null;
  amountPaid?: NumberLike;
  cashTender?: ReceiptCashTender | null;
}

export interface ReceiptCashTender {
  receivedCents: number;
  changeCents: number;
}

/** An option of a dish. A group also lists what was chosen in it. */
export interface ReceiptOption {
  name: string;
  quantity: number;
  /** Of one. */
  priceCents: number;
  members?: ReceiptOption[];
}

/** "2x Olives", or "Olives" for one. */
export const optionText = ({ name, quantity }: ReceiptOption): string =>
  quantity > 1 ? `${quantity}x ${name}` : name;

export interface ReceiptLine {
  id: string;
  /** Empty where nothing names the dish. */
  name: string;
  quantity: number;
  /** The price of one, with its options, times the quantity. */
  amountCents: number;
  options: ReceiptOption[];
  note: string;
}

function readOption(option: unknown): ReceiptOption[] {
  if (isRecord(option)) {
    const { name, title, items, quantity, price_cents: cents, price } = option;
    const read = {
      name: firstText(name, title),
      quantity: readQuantity(quantity),
      priceCents: readWhole(cents ?? price),
    };
    return [Array.isArray(items) ? { ...read, members: items.flatMap(readOption) } : read];
  }
  // Orders from elsewhere list options as "1* Extra cheese".
  const text = textOf(option).replace(/^1\*/, '').trim();
  return text ? [{ name: text, quantity: 1, priceCents: 0 }] : [];
}

/** Reads the amounts of an order, which are dollars unless it says otherwise. */
export const receiptAmountReader =
  ({ _amountsInCents: isInCents }: Pick<ReceiptOrderRecord, '_amountsInCents'>) =>
  (amount: unknown): number =>
    readWhole(readNumber(amount ?? 0) * (isInCents === true ? 1 : 100));

/** What was ordered, for every slip and screen; each shows the part of it that its readers need. */
export function readReceiptLines(order: ReceiptOrderRecord): ReceiptLine[] {
  const toCents = receiptAmountReader(order);
  const lines = order.items ?? order.orderItems;
  return (Array.isArray(lines) ? lines : []).filter(isRecord).map((line) => {
    const quantity = readNumber(line.quantity) || 1;
    const options = line.modifiers ?? line.selectedModifiers;
    return {
      id: firstText(line.id),
      name: firstText(line.name, line.title, at(line.item, 'name')),
      quantity,
      amountCents: toCents(line.price ?? line.unit_price) * quantity,
      options: Array.isArray(options) ? options.flatMap(readOption) : [],
      note: firstText(line.special_instructions, line.instructions, line.notes, line.comment),
    };
  });
}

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

/** All that were ever taken, also those that were given back. */
function takenCharges(order: Order): ChargeRecord[] {
  const ofTransaction = at(order?.transaction, 'charges');
  const charges = Array.isArray(ofTransaction) ? ofTransaction : listAt(order, 'charges');
  return charges.filter(isRecord).filter(({ status }) => !INACTIVE_CHARGE.has(word(status)));
}

const getActiveOrderCharges = (order: Order) => takenCharges(order).filter(({ refunded }) => !refunded);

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

function isWhollyRefunded({ status, refunded, amount }: ChargeRecord): boolean {
  if (word(status) === REFUNDED) return true;
  const isPart = word(status).startsWith('partially') || readNumber(amount) > readNumber(refunded);
  return Boolean(refunded) && !isPart;
}

/** The driver brought the money, which no charge records. */
const isPaidAtDoor = ({ assignment }: ReceiptOrderRecord) =>
  word(at(assignment, 'status')) === 'delivered' && readCents(at(assignment, 'cash_collected_cents')) > 0;

export type ReceiptPaymentStatus = 'paid' | 'pending' | 'refunded';

export function resolveReceiptPaymentStatus(order: Order): ReceiptPaymentStatus {
  if (!order) return 'pending';
  const charges = takenCharges(order);
  const standing = charges.filter((charge) => !isWhollyRefunded(charge));
  if (standing.some(isSettled)) return 'paid';

  const status = word(order.paymentStatus ?? order.payment_status ?? at(order.transaction, 'status'));
  const isRefunded = charges.length > 0 && standing.length === 0;
  if (isRefunded || [status, word(order.status)].includes(REFUNDED)) return 'refunded';
  if (PAID.has(status) || isPaidAtDoor(order)) return 'paid';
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

const trimmed = (...values: unknown[]) => firstText(...values).trim();

export function resolveReceiptFulfillmentRecord(order: Order): Record<string, unknown> | null {
  const fulfillment = order?.orderFulfillment;
  const record: unknown = Array.isArray(fulfillment) ? fulfillment[0] : fulfillment;
  return isRecord(record) ? record : null;
}

export function formatReceiptAddressValue(address: unknown): string {
  if (typeof address === 'string') return address.trim();
  if (!isRecord(address)) return '';
  const apartment = trimmed(address.apt, address.apartment, address.unit);
  const formatted = trimmed(address.formatted);
  if (formatted) {
    return apartment && !holdsApt(formatted, apartment) ? `${formatted}, ${apartment}` : formatted;
  }
  const region = joined([trimmed(address.state), trimmed(address.zip, address.postcode)], ' ');
  return joined([trimmed(address.street), apartment, trimmed(address.city), region]);
}

export function resolveReceiptCustomerPhone(order: Order): string {
  const fulfillment = resolveReceiptFulfillmentRecord(order);
  const candidates = [
    order?.customerPhone,
    order?.customer_phone,
    at(order?.customer, 'phone'),
    at(fulfillment, 'contact', 'phone'),
    at(order?.assignment, 'customer_phone'),
    at(order?.contact, 'phone'),
  ];
  return candidates.map(phoneText).find(Boolean) ?? '';
}

function phoneText(phone: unknown): string {
  if (typeof phone === 'string') return phone.trim();
  return typeof phone === 'number' && Number.isFinite(phone) ? String(phone) : '';
}

function customersOwnAddress(customer: unknown): unknown {
  const addresses = listAt(customer, 'addresses');
  const usual = Number.parseInt(firstText(at(customer, 'default_address'), 0), 10);
  return addresses.length > 0 ? (addresses[usual] ?? addresses[0]) : at(customer, 'address');
}

/** Where the order goes. An order that is picked up may have an address too: that of its customer. */
export function resolveReceiptDeliveryAddress(order: Order): string {
  const candidates = [
    order?.deliveryAddress,
    order?.customerAddress,
    order?.delivery_address,
    resolveReceiptFulfillmentRecord(order)?.address,
    at(order?.assignment, 'dropoff_address'),
    at(order?.assignment, 'delivery_address'),
    customersOwnAddress(order?.customer),
  ];
  return candidates.map(formatReceiptAddressValue).find(Boolean) ?? '';
}
