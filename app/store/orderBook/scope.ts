import type { Id } from '../../data/types';
import { isNotYetSold } from '../../services/orders/statusRules';
import { textOf } from '../../shared/fields';
import { getScopeVersion, getCurrentTenantScope } from '../../utils/authStorage';
import { getBusinessDayBounds } from '../../utils/businessDay';

type MaybeId = Id | null | undefined;

/** A location while the device works for it; answers that come later are dropped. */
export interface BookScope {
  businessId: number;
  locationId: number;
  isCurrent: () => boolean;
}

/** An id that is missing on either side fits every other. */
export const fits = (a: MaybeId, b: MaybeId): boolean => !a || !b || Number(a) === Number(b);

export function isActiveLocation(businessId: MaybeId, locationId: MaybeId): boolean {
  const active = getCurrentTenantScope();
  return fits(active.businessId, businessId) && fits(active.locationId, locationId);
}

export function openScope(businessId: Id, locationId: Id, session: AbortSignal): BookScope {
  const version = getScopeVersion();
  return {
    businessId: Number(businessId),
    locationId: Number(locationId),
    isCurrent: () =>
      !session.aborted && getScopeVersion() === version && isActiveLocation(businessId, locationId),
  };
}

export const currentBusinessDay = () => getBusinessDayBounds(getCurrentTenantScope().activeRestaurant);

/** The fields of an order's row that decide; rows from the change feed are unchecked. */
interface OrderPlace {
  location_id?: unknown;
  status?: unknown;
  closed?: unknown;
  finished_at?: unknown;
}

/** The book holds a location's sales: the open ones, and those finished in this business day, whenever they were taken. */
export function belongsInBook(order: OrderPlace, locationId: number): boolean {
  if (Number(order.location_id) !== locationId || isNotYetSold(order.status)) return false;
  if (!order.closed) return true;
  const { startDate, endDate } = currentBusinessDay();
  const finishedAt = new Date(textOf(order.finished_at));
  return finishedAt >= startDate && finishedAt < endDate;
}
