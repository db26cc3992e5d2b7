import type { StoreApi } from 'zustand';
import {
  fetchLatestOrderChange,
  fetchOrdersByIds,
  fetchOrdersDeltaForLocation,
  fetchOrdersForLocation,
} from '../../data/orders/reads';
import type { IsoTime, Order } from '../../data/types';
import { failureOf } from '../../services/failure';
import { isNotYetSold } from '../../services/orders/statusRules';
import { transformOrder } from '../../services/orders/transformOrder';
import type { OrderView } from '../../services/orders/types';
import { makeBook, putOrder, takeOrder } from './book';
import { Knowledge } from './knowledge';
import { belongsInBook, type BookScope, currentBusinessDay } from './scope';
import type { OrderBook, OrderStore } from './types';

export type BookStore = Pick<StoreApi<OrderStore>, 'getState' | 'setState'>;

/** Reads run side by side, and a change gets its time before others can read it. */
const OVERLAP_MS = 120_000;

/** One unreadable order must not keep the others from the screen. */
function toView(row: Order): OrderView | null {
  try {
    return transformOrder(row);
  } catch (error) {
    console.warn(`[useOrderStore] Order ${row.id} can't be shown:`, error);
    return null;
  }
}

/** Brings what the backend knows into the book. */
export class BookReader {
  private readonly knowledge = new Knowledge();
  private loading: { scope: BookScope; done: Promise<void> } | null = null;

  constructor(private readonly store: BookStore) {}

  /** What this device itself did with an order; null takes it out of the book. */
  take(orderId: number, view: OrderView | null): void {
    this.knowledge.learn(orderId);
    const book = this.store.getState();
    this.show(book, view ? putOrder(book, view) : takeOrder(book, orderId));
  }

  /** The load that runs for the current location. */
  runningLoad(): Promise<void> | null {
    return this.loading?.scope.isCurrent() ? this.loading.done : null;
  }

  /** Reads the whole book anew. Of several loads only the last one counts. */
  load(scope: BookScope): Promise<void> {
    const isLatest = () => this.loading === load && scope.isCurrent();
    const load = { scope, done: Promise.resolve() };
    this.loading = load;
    load.done = this.readAll(scope, isLatest).finally(() => {
      if (this.loading === load) this.loading = null;
    });
    return load.done;
  }

  private async readAll(scope: BookScope, isLatest: () => boolean): Promise<void> {
    const { businessId, locationId } = scope;
    const day = currentBusinessDay();
    const read = this.knowledge.startRead();
    this.store.setState({ isLoading: true, error: null });
    try {
      const [rows, lastSyncAt] = await Promise.all([
        fetchOrdersForLocation({
          businessId,
          locationId,
          closedTodayStartIso: day.startIso,
          closedTodayEndIso: day.endIso,
        }),
        fetchLatestOrderChange({ businessId, locationId }),
      ]);
      if (!isLatest()) return;
      const known = this.store.getState();
      const isOlder = ({ id }: { id: number }) => this.knowledge.isOutdated(id, read);
      const loaded = rows.filter((row) => !isNotYetSold(row.status) && !isOlder(row));
      const views = [...loaded.flatMap((row) => toView(row) ?? []), ...known.orders.filter(isOlder)];
      this.knowledge.learnAll(read);
      this.store.setState({
        ...makeBook(views, known),
        lastFetchDate: day.startMs,
        lastSyncAt,
        isLoading: false,
        error: null,
      });
    } catch (error) {
      if (!isLatest()) return;
      this.store.setState({ error: failureOf(error), isLoading: false });
    }
  }

  /** Fetches what was missed; false when that failed. */
  async catchUp(scope: BookScope): Promise<boolean> {
    await this.runningLoad();
    if (!scope.isCurrent()) return true;
    const { lastSyncAt, lastFetchDate } = this.store.getState();
    // What was finished on the day before has not changed since, and still leaves the book.
    if (lastFetchDate !== currentBusinessDay().startMs) {
      await this.load(scope);
      return this.store.getState().error === null;
    }
    try {
      await this.readChanges(scope, lastSyncAt);
      return true;
    } catch {
      return false;
    }
  }

  /** A location without a last change had no orders yet, so all that it has by now are news. */
  private async readChanges(scope: BookScope, lastChange: IsoTime | null): Promise<void> {
    const { businessId, locationId } = scope;
    const read = this.knowledge.startRead();
    const rows = await fetchOrdersDeltaForLocation({
      businessId,
      locationId,
      updatedAfterIso: lastChange && new Date(Date.parse(lastChange) - OVERLAP_MS).toISOString(),
    });
    if (!scope.isCurrent()) return;
    const known = this.store.getState();
    const news = rows.filter(({ id }) => !this.knowledge.isOutdated(id, read));
    this.show(
      known,
      news.reduce<OrderBook>((book, row) => this.enter(book, row.id, row, scope, read), known),
    );
    this.store.setState({ lastSyncAt: rows[0]?.updated_at ?? known.lastSyncAt, error: null });
  }

  /** Reads some orders; gives back those of which something newer became known meanwhile. */
  async readOrders(scope: BookScope, orderIds: readonly number[]): Promise<number[]> {
    const read = this.knowledge.startRead();
    const rows = new Map((await fetchOrdersByIds(orderIds, scope)).map((row) => [row.id, row]));
    if (!scope.isCurrent()) return [];
    const outdated = orderIds.filter((id) => this.knowledge.isOutdated(id, read));
    const known = this.store.getState();
    this.show(
      known,
      orderIds
        .filter((id) => !outdated.includes(id))
        .reduce<OrderBook>((book, id) => this.enter(book, id, rows.get(id) ?? null, scope, read), known),
    );
    return outdated;
  }

  private enter(book: OrderBook, orderId: number, row: Order | null, scope: BookScope, read: number) {
    this.knowledge.learn(orderId, read);
    const view = row && belongsInBook(row, scope.locationId) ? toView(row) : null;
    return view ? putOrder(book, view) : takeOrder(book, orderId);
  }

  private show(known: OrderBook, { orders, deliveryOrders, ordersById }: OrderBook): void {
    if (ordersById !== known.ordersById) this.store.setState({ orders, deliveryOrders, ordersById });
  }
}
