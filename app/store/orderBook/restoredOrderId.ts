/*
 * Remembers, for each business and location, the saved order in the cart and carries it over a
 * restart. The operations set the current id and the map by scope together. What toStored picks
 * from the state goes through setItem, which skips a text equal to the one last read or written.
 * At start getItem hands the record to takeUp, which merges it into the store only while the map
 * is still the untouched NO_RESTORED_ORDERS.
 */
import type { PersistOptions, PersistStorage } from 'zustand/middleware';
import { storage } from '../../../platform/storage';
import type { Id } from '../../data/types';
import { isRecord } from '../../shared/fields';
import { getCurrentTenantScope } from '../../utils/authStorage';
import type { BookStore } from './reader';
import type { OrderBookOperations, OrderBookState, OrderStore } from './types';

type RestoredOrders = OrderBookState['restoredOrderByScope'];
type MaybeId = Id | null | undefined;

/**
 * takeUp compares with this very object. Another map, even an empty one, counts as a change that
 * was already made.
 */
export const NO_RESTORED_ORDERS: RestoredOrders = {};

/**
 * Number() gives '7' and 7 the same key, so business 7 and location 12 make '7:12'. Without both
 * ids there is no key.
 */
export const makeOrderScopeKey = (businessId: MaybeId, locationId: MaybeId): string | null =>
  businessId && locationId ? `${Number(businessId)}:${Number(locationId)}` : null;

export function restoredOrderOf(orders: RestoredOrders, businessId: MaybeId, locationId: MaybeId): Id | null {
  return orders[makeOrderScopeKey(businessId, locationId) ?? ''] ?? null;
}

/** Remembers which saved order the cart holds, so that charging the cart pays that one and makes no second. */
export function restoredOrderOperations({
  getState,
  setState,
}: BookStore): Pick<
  OrderBookOperations,
  'setRestoredOrderId' | 'clearRestoredOrderId' | 'forgetRestoredOrders'
> {
  function remember(restoredOrderId: Id | null): void {
    const { activeBusinessId, activeLocationId, restoredOrderByScope } = getState();
    const active = getCurrentTenantScope();
    const key = makeOrderScopeKey(
      activeBusinessId ?? active.businessId,
      activeLocationId ?? active.locationId,
    );
    // The former entry goes first, so null clears it: with { '7:12': 41, '7:13': 50 } and key
    // '7:12', what remains is { '7:13': 50 }. Without a key only restoredOrderId changes.
    const { [key ?? '']: _former, ...others } = restoredOrderByScope;
    const own = key && restoredOrderId ? { [key]: restoredOrderId } : {};
    setState({ restoredOrderId, restoredOrderByScope: { ...others, ...own } });
  }
  return {
    setRestoredOrderId: remember,
    clearRestoredOrderId: () => remember(null),
    // A fresh object, not NO_RESTORED_ORDERS: a stored record that is read later then can't bring
    // the forgotten orders back.
    forgetRestoredOrders: () => setState({ restoredOrderId: null, restoredOrderByScope: {} }),
  };
}

const toStored = (state: OrderStore) => ({
  activeBusinessId: state.activeBusinessId,
  activeLocationId: state.activeLocationId,
  restoredOrderId: state.restoredOrderId,
  restoredOrderByScope: state.restoredOrderByScope,
});
type Stored = ReturnType<typeof toStored>;

let writtenText = '';

const storedState: PersistStorage<Stored> = {
  async getItem(key) {
    writtenText = (await storage.getItem(key)) ?? '';
    return writtenText ? JSON.parse(writtenText) : null;
  },
  // Every changed order comes by here; only what is kept on the device needs a write.
  async setItem(key, value) {
    const text = JSON.stringify(value);
    if (text === writtenText) return;
    // Set before the write ends, so that the same content arriving meanwhile is not written twice.
    writtenText = text;
    try {
      await storage.setItem(key, text);
    } catch (error) {
      // Forgets the text that failed, so the next state change tries the write again even with
      // equal content.
      writtenText = '';
      console.warn('[useOrderStore] The restored order could not be stored:', error);
    }
  },
  removeItem: (key) => storage.removeItem(key),
};

/** Takes up the stored record, unless the cashier was faster and has restored or cleared an order already. */
function takeUp(stored: unknown, state: OrderStore): OrderStore {
  if (state.restoredOrderByScope !== NO_RESTORED_ORDERS) return state;
  const kept: Partial<Stored> = isRecord(stored) ? stored : {};
  const restoredOrderByScope = kept.restoredOrderByScope ?? {};
  const { businessId, locationId } = getCurrentTenantScope();
  // The tenant scope wins over the store, and the stored ids come last, so an old record can't
  // pull the device back to another location.
  const activeBusinessId = businessId ?? state.activeBusinessId ?? kept.activeBusinessId ?? null;
  const activeLocationId = locationId ?? state.activeLocationId ?? kept.activeLocationId ?? null;
  return {
    ...state,
    activeBusinessId,
    activeLocationId,
    restoredOrderByScope,
    restoredOrderId: restoredOrderOf(restoredOrderByScope, activeBusinessId, activeLocationId),
  };
}

export const persistence: PersistOptions<OrderStore, Stored> = {
  name: 'order-store',
  storage: storedState,
  partialize: toStored,
  merge: takeUp,
};
