import type { Id } from '../../data/types';
import { failureOf } from '../../services/failure';
import { isNotYetSold } from '../../services/orders/statusRules';
import { transformOrder } from '../../services/orders/transformOrder';
import { getCurrentTenantScope } from '../../utils/authStorage';
import { EMPTY_BOOK } from './book';
import { BookFollower } from './follower';
import { BookReader, type BookStore } from './reader';
import { restoredOrderOf } from './restoredOrderId';
import { currentBusinessDay, fits, isActiveLocation, openScope } from './scope';
import type { OrderBookOperations, OrderBookState } from './types';

export const IDLE = {
  ...EMPTY_BOOK,
  lastSyncAt: null,
  isLoading: false,
  error: null,
  activeBusinessId: null,
  activeLocationId: null,
  lastFetchDate: null,
  restoredOrderId: null,
} satisfies Partial<OrderBookState>;

type LiveOperations = Omit<
  OrderBookOperations,
  'setFinalizingOrder' | 'setRestoredOrderId' | 'clearRestoredOrderId' | 'forgetRestoredOrders'
>;

/** The book of the active location, from its first load until the location is left. */
export function liveBook(store: BookStore): LiveOperations {
  const { getState, setState } = store;
  const reader = new BookReader(store);
  const follower = new BookFollower(store, reader);
  let session = new AbortController();

  const scopeOf = (businessId: Id, locationId: Id) => openScope(businessId, locationId, session.signal);

  function leave(): void {
    session.abort();
    session = new AbortController();
    follower.stop();
  }

  function enter(businessId: number, locationId: number): void {
    leave();
    setState(({ restoredOrderByScope }) => ({
      ...IDLE,
      activeBusinessId: businessId,
      activeLocationId: locationId,
      restoredOrderId: restoredOrderOf(restoredOrderByScope, businessId, locationId),
    }));
  }

  const isOpenFor = (businessId: Id, locationId: Id): boolean =>
    getState().activeBusinessId === Number(businessId) && getState().activeLocationId === Number(locationId);

  return {
    upsertOrder(order) {
      const view = order && ('_amountsInCents' in order ? order : transformOrder(order));
      if (!view?.id) return null;
      const { activeBusinessId, activeLocationId } = getState();
      const active = getCurrentTenantScope();
      const isOwn =
        fits(activeBusinessId ?? active.businessId, view.businessId) &&
        fits(activeLocationId ?? active.locationId, view.locationId);
      if (!isOwn) return null;
      const kept = isNotYetSold(view.status) ? null : view;
      reader.take(view.id, kept);
      return kept;
    },

    removeOrder(orderId) {
      if (getState().ordersById.has(Number(orderId))) reader.take(Number(orderId), null);
    },

    async initialize(businessId, locationId, force = false) {
      if (!businessId || !locationId) {
        setState({ error: failureOf('Missing business or location ID'), isLoading: false });
        return;
      }
      if (!isActiveLocation(businessId, locationId)) return;
      if (!isOpenFor(businessId, locationId)) enter(Number(businessId), Number(locationId));
      const scope = scopeOf(businessId, locationId);
      // Before the load, and whether or not it succeeds: the feed tells when the backend can be reached.
      if (!follower.isFollowing()) follower.follow(scope);

      const { orders, lastFetchDate } = getState();
      const isUpToDate = orders.length > 0 && lastFetchDate === currentBusinessDay().startMs;
      if (force) await reader.load(scope);
      else if (!isUpToDate) await (reader.runningLoad() ?? reader.load(scope));
    },

    async refreshOrders(businessId, locationId) {
      const { activeBusinessId, activeLocationId } = getState();
      const [business, location] = [businessId ?? activeBusinessId, locationId ?? activeLocationId];
      if (business && location) await getState().initialize(business, location, true);
    },

    async reconcileOnForeground(businessId, locationId) {
      const { activeBusinessId, activeLocationId, lastSyncAt, orders, realtimeUnsubscribe } = getState();
      const active = getCurrentTenantScope();
      const business = businessId ?? activeBusinessId ?? active.businessId;
      const location = locationId ?? activeLocationId ?? active.locationId;
      if (!business || !location || !isActiveLocation(business, location)) return;
      const scope = scopeOf(business, location);
      const isLive =
        isOpenFor(business, location) && realtimeUnsubscribe?.isJoined() && lastSyncAt && orders.length > 0;
      if (isLive && (await reader.catchUp(scope))) return;
      if (!scope.isCurrent()) return;
      follower.stop();
      await getState().initialize(business, location, true);
    },

    setupRealtime(businessId, locationId) {
      follower.follow(scopeOf(businessId, locationId));
    },

    cleanup() {
      leave();
      setState(IDLE);
    },
  };
}
