import { holdsApt } from '../../app/services/googlePlaces/addressText';
import { at, firstText, isRecord, joined, listAt } from '../../app/shared/fields';
import type { ReceiptOrderRecord } from './record';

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
