import type { Location } from '../../../app/data/types';
import type { OrderView } from '../../../app/services/orders/types';
import { at } from '../../../app/shared/fields';
import { readNumber } from '../../../app/shared/numbers';

export interface Coordinates {
  lat: number;
  lng: number;
}

const EARTH_RADIUS_MILES = 3959;
const USUAL_MILES = 2.5;
const LEAST_MILES = 0.1;

function readDegrees(holder: unknown, limit: number, ...names: string[]): number {
  const value = names.map((name) => at(holder, name)).find((found) => found != null);
  const isGiven = typeof value === 'number' || (typeof value === 'string' && value.trim() !== '');
  const degrees = isGiven ? readNumber(value) : Number.NaN;
  return Math.abs(degrees) <= limit ? degrees : Number.NaN;
}

/** A position as any record may hold it. (0, 0) lies in the sea and stands for a missing one. */
export function readLatLngPair(holder: unknown): Coordinates | null {
  const lat = readDegrees(holder, 90, 'lat', 'latitude');
  const lng = readDegrees(holder, 180, 'lng', 'lon', 'longitude');
  return Number.isNaN(lat + lng) || (lat === 0 && lng === 0) ? null : { lat, lng };
}

const firstPair = (...holders: unknown[]) =>
  holders.reduce<Coordinates | null>((found, holder) => found ?? readLatLngPair(holder), null);

export function extractOrderCoordinates(order: OrderPlace): Coordinates | null {
  const { deliveryLat: lat, deliveryLng: lng, orderFulfillment } = order;
  const fulfillment: unknown = Array.isArray(orderFulfillment) ? orderFulfillment[0] : orderFulfillment;
  return firstPair(
    { lat, lng },
    at(fulfillment, 'address', 'coordinates'),
    at(fulfillment, 'address'),
    at(fulfillment, 'coordinates'),
    fulfillment,
  );
}
type OrderPlace = Partial<Pick<OrderView, 'deliveryLat' | 'deliveryLng' | 'orderFulfillment'>>;

export const extractRestaurantCoordinates = (location: Partial<Location> | null): Coordinates | null =>
  firstPair(
    at(location, 'address', 'coordinates'),
    at(location, 'address'),
    at(location, 'coordinates'),
    location,
  );

const toRadians = (degrees: number) => (degrees * Math.PI) / 180;

/** Miles as the crow flies. */
export function calculateOrderDistance(order: OrderPlace, location: Partial<Location> | null): number {
  const [from, to] = [extractRestaurantCoordinates(location), extractOrderCoordinates(order)];
  if (!from || !to) return USUAL_MILES;
  const halfChord = (a: number, b: number) => Math.sin(toRadians(b - a) / 2) ** 2;
  const haversine =
    halfChord(from.lat, to.lat) +
    Math.cos(toRadians(from.lat)) * Math.cos(toRadians(to.lat)) * halfChord(from.lng, to.lng);
  const miles = 2 * EARTH_RADIUS_MILES * Math.atan2(Math.sqrt(haversine), Math.sqrt(1 - haversine));
  return Math.max(LEAST_MILES, Math.round(miles * 100) / 100);
}
