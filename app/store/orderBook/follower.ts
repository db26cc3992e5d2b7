import { changedRow } from '../../data/changeFeed';
import { type OrderChangeEvent, subscribeToOrders } from '../../data/orders/feed';
import { ORDER_STATUSES } from '../../shared/vocab';
import { readInTurn } from '../../utils/readTurns';
import type { BookReader, BookStore } from './reader';
import { belongsInBook, type BookScope } from './scope';

const BURST_MS = 100;
const RETRY_MS = 5000;
/** Orders that are missing in an answer leave the book, and long answers are cut off. */
const MOST_AT_ONCE = 200;

type Timer = ReturnType<typeof setTimeout>;

/** Keeps the book up to date with what other devices do. A change is only a hint: the order is read anew. */
export class BookFollower {
  private readonly changed = new Set<number>();
  private retry: Timer | undefined;
  private followed: BookScope | null = null;

  constructor(
    private readonly store: BookStore,
    private readonly reader: BookReader,
  ) {}

  isFollowing(): boolean {
    return this.followed?.isCurrent() ?? false;
  }

  follow(scope: BookScope): void {
    this.stop();
    this.followed = scope;
    const realtimeUnsubscribe = subscribeToOrders({
      businessId: scope.businessId,
      locationId: scope.locationId,
      onChange: (change) => this.onChange(scope, change),
      readAnew: () => void this.catchUp(scope),
    });
    this.store.setState({ realtimeUnsubscribe });
  }

  stop(): void {
    clearTimeout(this.retry);
    this.changed.clear();
    this.followed = null;
    this.store.getState().realtimeUnsubscribe?.();
    this.store.setState({ realtimeUnsubscribe: null });
  }

  private onChange(scope: BookScope, change: OrderChangeEvent): void {
    const row = changedRow(change);
    if (!scope.isCurrent() || !row) return;
    if (change.table === 'delivery_assignments') {
      this.readSoon([Number(row.order_id)]);
      return;
    }
    const id = Number(row.id);
    const isKnown = this.store.getState().ordersById.has(id);
    // A sale never turns back into a draft: such a change comes late, and the one that made it a sale will follow.
    const isLate = isKnown && row.status === ORDER_STATUSES.DRAFT;
    if (change.eventType !== 'DELETE' && (isLate || belongsInBook(row, scope.locationId))) {
      this.readSoon([id]);
    } else if (id) {
      this.reader.take(id, null);
    }
  }

  /** One read for all orders that change in a burst. */
  private readSoon(orderIds: readonly number[]): void {
    for (const id of orderIds) if (id) this.changed.add(id);
    setTimeout(() => void this.readChanged(), BURST_MS);
  }

  private readonly readChanged = readInTurn(async () => {
    const scope = this.followed;
    const orderIds = [...this.changed].slice(0, MOST_AT_ONCE);
    if (!scope || orderIds.length === 0) return;
    for (const id of orderIds) this.changed.delete(id);
    try {
      const outdated = await this.reader.readOrders(scope, orderIds);
      if (outdated.length > 0 || this.changed.size > 0) this.readSoon(outdated);
    } catch {
      this.catchUpLater(scope);
    }
  });

  private async catchUp(scope: BookScope): Promise<void> {
    if (!(await this.reader.catchUp(scope))) this.catchUpLater(scope);
  }

  /** Without a connection there is no need to try: the feed reports when it is back. */
  private catchUpLater(scope: BookScope): void {
    if (!scope.isCurrent()) return;
    clearTimeout(this.retry);
    this.retry = setTimeout(() => {
      if (this.store.getState().realtimeUnsubscribe?.isJoined()) void this.catchUp(scope);
    }, RETRY_MS);
  }
}
