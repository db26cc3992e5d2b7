import { holdsApt } from '../app/services/googlePlaces/addressText';
import { at, firstText, isRecord, joined, listAt, textOf } from '../app/shared/fields';
import { readNumber, readQuantity, readWhole } from '../app/shared/numbers';
import type { ReceiptOrderRecord } from './receiptOrder';

export type * from './receiptOrder';
export * from './receiptPayment';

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
