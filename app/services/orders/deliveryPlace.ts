import type { OrderFulfillment } from '../../data/types';
import { isRecord, listAt } from '../../shared/fields';
import { formatCustomerAddressDisplay } from '../googlePlaces/addressText';
import type { OrderRecord, OrderView } from './types';

const DELIVERY = 'delivery';

export const isDeliveryOrder = ({ fulfillmentType, fulfillment_type, source }: OrderView): boolean =>
  (fulfillmentType || fulfillment_type)?.toLowerCase() === DELIVERY || source?.toLowerCase() === DELIVERY;

function readCoordinate(value: unknown): number | null {
  const isNumeric = typeof value === 'number' || (typeof value === 'string' && value.trim() !== '');
  const number = isNumeric ? Number(value) : Number.NaN;
  return Number.isFinite(number) ? number : null;
}

/** As typed into the database by hand they may be no list, and their order must be readable all the same. */
const addressesOf = (order: OrderRecord) => listAt(order, 'customer', 'addresses');

const recordAt = (holder: unknown, name: string) =>
  isRecord(holder) && isRecord(holder[name]) ? holder[name] : {};

function addressOf(order: OrderRecord, fulfillment: OrderFulfillment | undefined): unknown {
  const { customer } = order;
  const standard = Number.parseInt(String(customer?.default_address ?? 0), 10) || 0;
  return (
    fulfillment?.address ||
    order.delivery_address ||
    addressesOf(order)[standard] ||
    customer?.address ||
    null
  );
}

/** Where an order goes: its own address, else the customer's usual one. */
export function deliveryPlaceOf(order: OrderRecord, fulfillment: OrderFulfillment | undefined) {
  const address = addressOf(order, fulfillment);
  const text = formatCustomerAddressDisplay(address) || null;
  // Orders from the counter hold a text; the customer's entry of the same address says where that is.
  const entry = isRecord(address)
    ? address
    : addressesOf(order).find((each) => text && formatCustomerAddressDisplay(each) === text);
  const own = isRecord(entry) ? entry : {};
  const location = recordAt(own, 'location');
  const geometry = recordAt(recordAt(own, 'geometry'), 'location');
  return {
    customerAddress: text,
    deliveryAddress: text,
    deliveryLat: readCoordinate(own.lat ?? own.latitude ?? location.lat ?? geometry.lat),
    deliveryLng: readCoordinate(own.lng ?? own.lon ?? own.longitude ?? location.lng ?? geometry.lng),
  };
}
