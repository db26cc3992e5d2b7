import type { StopFollowing } from '../../data/changeFeed';
import type { Id, IsoTime } from '../../data/types';
import type { Failure } from '../../services/failure';
import type { OrderRecord, OrderView } from '../../services/orders/types';

/** The orders of the active location, newest first: the open ones and those finished in this business day. */
export interface OrderBook {
  orders: readonly OrderView[];
  deliveryOrders: readonly OrderView[];
  ordersById: ReadonlyMap<number, OrderView>;
}

export interface OrderBookState extends OrderBook {
  /** The latest change that was read, by the backend's clock. */
  lastSyncAt: IsoTime | null;
  isLoading: boolean;
  /** Why the last load failed. */
  error: Failure | null;
  realtimeUnsubscribe: StopFollowing | null;
  activeBusinessId: number | null;
  activeLocationId: number | null;
  /** Start of the business day of the last full load, in milliseconds. */
  lastFetchDate: number | null;
  /** The saved order that the cart holds: charging the cart pays it. */
  restoredOrderId: Id | null;
  restoredOrderByScope: Record<string, Id>;
  isFinalizingOrder: boolean;
}

type MaybeId = Id | null | undefined;

export interface OrderBookOperations {
  /** @public For callers that record a payment by themselves; nothing here asks for it. */
  setFinalizingOrder: (isFinalizing: boolean) => void;
  /** Gives the order as it now stands in the book; null for one that has no place in it. */
  upsertOrder: (order: OrderView | OrderRecord | null | undefined) => OrderView | null;
  removeOrder: (orderId: MaybeId) => void;
  setRestoredOrderId: (orderId: Id | null) => void;
  /** For the active location only. */
  clearRestoredOrderId: () => void;
  /** For all locations, since there is only one cart: whoever empties the cart calls this. */
  forgetRestoredOrders: () => void;
  initialize: (businessId: MaybeId, locationId: MaybeId, force?: boolean) => Promise<void>;
  refreshOrders: (businessId?: MaybeId, locationId?: MaybeId) => Promise<void>;
  reconcileOnForeground: (businessId?: MaybeId, locationId?: MaybeId) => Promise<void>;
  setupRealtime: (businessId: Id, locationId: Id) => void;
  cleanup: () => void;
}

export type OrderStore = OrderBookState & OrderBookOperations;
