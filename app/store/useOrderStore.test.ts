import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { storage } from '../../platform/storage';
import type { OrderChangeEvent } from '../data/orders/feed';
import type { Order } from '../data/types';
import {
  bumpScopeVersion,
  resetCurrentTenantScope,
  resetScopeCaches,
  setCurrentTenantScope,
} from '../utils/authStorage';
import { goFirst } from '../utils/readTurns';
import { useOrderStore } from './useOrderStore';

const repo = vi.hoisted(() => ({
  fetchOrdersForLocation: vi.fn(),
  fetchOrdersDeltaForLocation: vi.fn(),
  fetchLatestOrderChange: vi.fn(),
  fetchOrdersByIds: vi.fn(),
  subscribeToOrders: vi.fn(),
}));
vi.mock('../data/orders/feed', () => repo);
vi.mock('../data/orders/reads', () => repo);
vi.mock('../services/supabase/client', () => ({ supabase: {} }));

interface Feed {
  locationId: number;
  onChange: (change: object) => void;
  readAnew: () => void;
  isJoined: boolean;
  stop: () => void;
}
const feeds: Feed[] = [];
const book = () => useOrderStore.getState();
const shownIds = () => book().orders.map(({ id }) => id);

const NOW = new Date('2027-03-02T18:00:00Z');
const YESTERDAY = '2027-03-01T18:00:00Z';
/** The backend's clock: this tablet is an hour fast. */
const LATEST_CHANGE = '2027-03-02T17:00:00Z';
const row = (id: number, changes: Partial<Order> = {}): Partial<Order> => ({
  id,
  business_id: 1,
  location_id: 3,
  status: 'pending',
  closed: false,
  created_at: new Date(NOW.getTime() - 100_000 + id * 1000).toISOString(),
  ...changes,
});
const changed = (order: object, more: object = {}): OrderChangeEvent =>
  ({ table: 'orders', eventType: 'UPDATE', new: order, old: {}, ...more }) as OrderChangeEvent;

/** A read that answers when the test says so. */
function slowRead(read: (typeof repo)['fetchOrdersByIds']) {
  let answer: (value: unknown) => void = () => {};
  read.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  return async (value: unknown) => {
    answer(value);
    await vi.advanceTimersByTimeAsync(0);
  };
}

beforeEach(() => {
  vi.useFakeTimers({ now: NOW });
  feeds.length = 0;
  repo.fetchOrdersForLocation.mockResolvedValue([row(2), row(1)]);
  repo.fetchOrdersDeltaForLocation.mockResolvedValue([]);
  repo.fetchLatestOrderChange.mockResolvedValue(LATEST_CHANGE);
  repo.fetchOrdersByIds.mockImplementation(async (ids: number[]) => ids.map((id) => row(id)));
  repo.subscribeToOrders.mockImplementation((options: Omit<Feed, 'isJoined' | 'stop'>) => {
    const feed: Feed = { ...options, isJoined: true, stop: vi.fn() };
    feeds.push(feed);
    return Object.assign(feed.stop, { isJoined: () => feed.isJoined });
  });
  setCurrentTenantScope({
    businessId: 1,
    locationId: 3,
    activeRestaurant: { id: 3, business_id: 1, name: 'Pier', timezone: 'UTC' },
  });
});
afterEach(() => {
  book().cleanup();
  book().forgetRestoredOrders();
  resetCurrentTenantScope();
  vi.useRealTimers();
});

describe('the first load', () => {
  it('asks for the business day and costs nothing again until the next one', async () => {
    await Promise.all([book().initialize(1, 3), book().initialize('1', '3')]);
    await book().initialize(1, 3);
    expect(repo.fetchOrdersForLocation.mock.calls).toEqual([
      [
        {
          businessId: 1,
          locationId: 3,
          closedTodayStartIso: '2027-03-02T06:00:00.000Z',
          closedTodayEndIso: '2027-03-03T06:00:00.000Z',
        },
      ],
    ]);
    expect(book()).toMatchObject({ isLoading: false, error: null, activeLocationId: 3 });
    expect(shownIds()).toEqual([2, 1]);

    vi.setSystemTime('2027-03-03T06:00:00Z');
    await book().initialize(1, 3);
    expect(repo.fetchOrdersForLocation).toHaveBeenCalledTimes(2);
  });

  it('is repeated by itself once the backend can be reached', async () => {
    repo.fetchOrdersForLocation.mockRejectedValueOnce({ message: 'Network request failed' });
    await book().initialize(1, 3);
    expect(book()).toMatchObject({ isLoading: false, error: { kind: 'offline' }, orders: [] });

    feeds[0].readAnew();
    await vi.advanceTimersByTimeAsync(0);
    expect(shownIds()).toEqual([2, 1]);
    expect(book().error).toBeNull();
  });

  it('refuses another location than the active one, and missing ids', async () => {
    await book().initialize(1, 4);
    expect(repo.fetchOrdersForLocation).not.toHaveBeenCalled();
    await book().initialize(1, null);
    expect(book().error?.words).toBe('Missing business or location ID');
  });

  it('neither loses nor turns back what became known while it ran', async () => {
    await book().initialize(1, 3);
    const answer = slowRead(repo.fetchOrdersForLocation);
    void book().initialize(1, 3, true);
    book().upsertOrder(row(9));
    book().upsertOrder(row(1, { status: 'ready' }));
    book().removeOrder(2);
    await answer([row(2), row(1), row(4)]);
    expect(book().orders.map(({ id, status }) => [id, status])).toEqual([
      [9, 'pending'],
      [4, 'pending'],
      [1, 'ready'],
    ]);
  });
});

describe('orders of this device', () => {
  it.each<[string, Partial<Order>, boolean]>([
    ['an order of the location', {}, true],
    ['an order of another location', { location_id: 4 }, false],
    ['an order of another business', { business_id: 2 }, false],
    ['a draft', { status: 'draft' }, false],
    ['a parked cart', { status: 'abandoned' }, false],
  ])('take in %s: %o', async (_what, changes, isTaken) => {
    await book().initialize(1, 3);
    expect(book().upsertOrder(row(5, changes)) !== null).toBe(isTaken);
    expect(shownIds().includes(5)).toBe(isTaken);
  });

  it('leave the book when they are parked', async () => {
    await book().initialize(1, 3);
    book().upsertOrder(row(2, { status: 'abandoned' }));
    expect(shownIds()).toEqual([1]);
  });
});

describe('the change feed', () => {
  beforeEach(() => book().initialize(1, 3));

  const orderChanged = (id: number) => feeds[0].onChange(changed(row(id)));
  const idsRead = () => repo.fetchOrdersByIds.mock.calls.map(([ids]) => ids);

  it('costs one read for a burst of changes, after which a missing order leaves the book', async () => {
    orderChanged(1);
    await vi.advanceTimersByTimeAsync(50);
    feeds[0].onChange(changed({ id: 70, order_id: 1, location_id: 3 }, { table: 'delivery_assignments' }));
    orderChanged(2);
    repo.fetchOrdersByIds.mockResolvedValueOnce([row(2, { status: 'ready' })]);
    await vi.advanceTimersByTimeAsync(1000);
    expect(idsRead()).toEqual([[1, 2]]);
    expect(book().orders).toMatchObject([{ id: 2, status: 'ready' }]);
  });

  it('costs one read at a time, and never asks for more orders than an answer holds', async () => {
    const answer = slowRead(repo.fetchOrdersByIds);
    orderChanged(1);
    await vi.advanceTimersByTimeAsync(100);
    const others = Array.from({ length: 250 }, (_, place) => 100 + place);
    others.forEach(orderChanged);
    await vi.advanceTimersByTimeAsync(1000);
    expect(idsRead()).toEqual([[1]]);
    await answer([row(1)]);
    await vi.advanceTimersByTimeAsync(1000);
    expect(idsRead()).toEqual([[1], others.slice(0, 200), others.slice(200)]);
    expect(shownIds()).toHaveLength(252);
  });

  it('leaves the line to deliveries that are ticked off in a row, but never for more than half a minute', async () => {
    const answers: (() => void)[] = [];
    const tickOff = () => void goFirst(new Promise<void>((resolve) => answers.push(resolve)));
    const idsReadAfter = async (ms: number) => {
      await vi.advanceTimersByTimeAsync(ms);
      return idsRead();
    };
    tickOff();
    tickOff();
    orderChanged(1);
    expect(await idsReadAfter(20_000)).toEqual([]);
    answers[0]();
    expect(await idsReadAfter(0)).toEqual([[1]]);
    tickOff();
    orderChanged(2);
    expect(await idsReadAfter(30_000)).toEqual([[1]]);
    slowRead(repo.fetchOrdersByIds);
    expect(await idsReadAfter(100)).toEqual([[1], [2]]);
    for (const answer of answers) answer();
    // Nor for a read that has no end.
    orderChanged(1);
    expect(await idsReadAfter(30_000)).toEqual([[1], [2]]);
    expect(await idsReadAfter(100)).toEqual([[1], [2], [1]]);
  });

  it.each<[string, OrderChangeEvent]>([
    ['finished on an earlier day', changed(row(1, { closed: true, finished_at: YESTERDAY }))],
    ['parked', changed(row(1, { status: 'abandoned' }))],
    ['deleted', changed({}, { eventType: 'DELETE', old: { id: 1 } })],
  ])('takes out an order that was %s', (_what, change) => {
    feeds[0].onChange(change);
    expect(shownIds()).toEqual([2]);
  });

  it('keeps a sale when the news of its draft comes late', () => {
    feeds[0].onChange(changed(row(1, { status: 'draft' })));
    expect(shownIds()).toEqual([2, 1]);
  });

  it('brings what changed since the last change that was read, with two minutes to spare', async () => {
    repo.fetchOrdersDeltaForLocation
      .mockRejectedValueOnce(new Error('Network request failed'))
      .mockResolvedValueOnce([
        row(7, { updated_at: '2027-03-02T17:40:00Z' }),
        row(1, { closed: true, finished_at: YESTERDAY }),
      ]);
    feeds[0].readAnew();
    await vi.advanceTimersByTimeAsync(5000);
    expect(repo.fetchOrdersDeltaForLocation).toHaveBeenLastCalledWith({
      businessId: 1,
      locationId: 3,
      updatedAfterIso: '2027-03-02T16:58:00.000Z',
    });
    expect(shownIds()).toEqual([7, 2]);
    feeds[0].readAnew();
    await vi.advanceTimersByTimeAsync(0);
    expect(repo.fetchOrdersDeltaForLocation).toHaveBeenLastCalledWith(
      expect.objectContaining({ updatedAfterIso: '2027-03-02T17:38:00.000Z' }),
    );
  });

  it('never loads the whole book of a location again because it has no orders yet', async () => {
    repo.fetchOrdersForLocation.mockResolvedValue([]);
    repo.fetchLatestOrderChange.mockResolvedValue(null);
    await book().refreshOrders();
    repo.fetchOrdersForLocation.mockClear();
    repo.fetchOrdersDeltaForLocation.mockResolvedValueOnce([row(8)]);
    feeds[0].readAnew();
    await vi.advanceTimersByTimeAsync(0);
    expect(repo.fetchOrdersForLocation).not.toHaveBeenCalled();
    expect(shownIds()).toEqual([8]);
  });

  it('catches up when the read of a changed order failed', async () => {
    repo.fetchOrdersByIds.mockRejectedValueOnce(new Error('Network request failed'));
    repo.fetchOrdersDeltaForLocation.mockResolvedValueOnce([row(8)]);
    orderChanged(8);
    await vi.advanceTimersByTimeAsync(100);
    expect(shownIds()).toEqual([2, 1]);
    await vi.advanceTimersByTimeAsync(5000);
    expect(shownIds()).toEqual([8, 2, 1]);
  });

  it('reads again when a payment on this device overtook the read', async () => {
    const answer = slowRead(repo.fetchOrdersByIds);
    orderChanged(1);
    await vi.advanceTimersByTimeAsync(100);
    book().upsertOrder(row(1, { payment_status: 'paid' }));
    await answer([row(1, { payment_status: 'pending' })]);
    expect(book().ordersById.get(1)?.paymentStatus).toBe('paid');
    repo.fetchOrdersByIds.mockResolvedValueOnce([row(1, { payment_status: 'paid', total: 900 })]);
    await vi.advanceTimersByTimeAsync(100);
    expect(book().ordersById.get(1)?.totalAmount).toBe(900);
  });
});

describe('a return to the foreground', () => {
  beforeEach(() => book().initialize(1, 3));

  it('reads the changes only while the feed is joined', async () => {
    await book().reconcileOnForeground();
    expect(repo.fetchOrdersDeltaForLocation).toHaveBeenCalledTimes(1);
    expect(repo.fetchOrdersForLocation).toHaveBeenCalledTimes(1);
    expect(feeds).toHaveLength(1);
  });

  it('lets go of the orders that were finished on the day before', async () => {
    vi.setSystemTime('2027-03-03T06:00:00Z');
    repo.fetchOrdersForLocation.mockResolvedValueOnce([row(2)]);
    await book().reconcileOnForeground();
    expect(shownIds()).toEqual([2]);
  });

  it.each(['a feed that was cut', 'changes that can’t be read'])('starts anew after %s', async (what) => {
    if (what.startsWith('a feed')) feeds[0].isJoined = false;
    else repo.fetchOrdersDeltaForLocation.mockRejectedValueOnce(new Error('Gateway'));
    repo.fetchOrdersForLocation.mockResolvedValueOnce([row(6)]);
    await book().reconcileOnForeground();
    expect(shownIds()).toEqual([6]);
    expect(feeds).toHaveLength(2);
    expect(feeds[0].stop).toHaveBeenCalled();
  });
});

describe('a change of location', () => {
  const switchLocation = () => {
    setCurrentTenantScope({ businessId: 1, locationId: 4 });
    return resetScopeCaches({ businessId: 1, locationId: 4, scopeVersion: bumpScopeVersion() });
  };

  it('empties the book at once and drops every late answer', async () => {
    await book().initialize(1, 3);
    const answers = [
      slowRead(repo.fetchOrdersForLocation),
      slowRead(repo.fetchOrdersDeltaForLocation),
      slowRead(repo.fetchOrdersByIds),
    ];
    feeds[0].onChange(changed(row(5)));
    await vi.advanceTimersByTimeAsync(100);
    void book().reconcileOnForeground();
    void book().initialize(1, 3, true);
    feeds[0].onChange(changed(row(6)));
    await switchLocation();
    expect(book()).toMatchObject({ orders: [], isLoading: false, activeLocationId: null });

    repo.fetchOrdersForLocation.mockResolvedValueOnce([row(40, { location_id: 4 })]);
    await book().initialize(1, 4);
    // Without waiting for what was asked at the other location.
    repo.fetchOrdersByIds.mockResolvedValueOnce([row(41, { location_id: 4 })]);
    feeds[1].onChange(changed(row(41, { location_id: 4 })));
    await vi.advanceTimersByTimeAsync(100);
    expect(shownIds()).toEqual([41, 40]);
    for (const answer of answers) await answer([row(5)]);
    feeds[0].onChange(changed(row(7)));
    await vi.advanceTimersByTimeAsync(10_000);
    expect(shownIds()).toEqual([41, 40]);
    expect(repo.fetchOrdersByIds).toHaveBeenCalledTimes(2);
  });

  it('finds the restored order of each location again, unless the cart was emptied', async () => {
    await book().initialize(1, 3);
    book().setRestoredOrderId(77);
    await switchLocation();
    await book().initialize(1, 4);
    expect(book().restoredOrderId).toBeNull();
    const backToFirst = async () => {
      setCurrentTenantScope({ businessId: 1, locationId: 3 });
      book().cleanup();
      await book().initialize(1, 3);
      return book().restoredOrderId;
    };
    expect(await backToFirst()).toBe(77);
    await switchLocation();
    book().forgetRestoredOrders();
    expect(await backToFirst()).toBeNull();
  });
});

describe('the restored order', () => {
  it('survives a restart of the app', async () => {
    await book().initialize(1, 3);
    book().setRestoredOrderId(77);
    const stored = await storage.getItem('order-store');
    vi.resetModules();
    await storage.setItem('order-store', stored ?? '');
    const { useOrderStore: restarted } = await import('./useOrderStore');
    await vi.advanceTimersByTimeAsync(0);
    expect(restarted.getState()).toMatchObject({ restoredOrderId: 77, activeLocationId: 3, orders: [] });
  });

  it('is written only when it changes, however many orders do', async () => {
    await book().initialize(1, 3);
    const write = vi.spyOn(storage, 'setItem');
    book().upsertOrder(row(5));
    book().upsertOrder(row(6));
    expect(write).not.toHaveBeenCalled();
    book().setRestoredOrderId(5);
    expect(write).toHaveBeenCalledTimes(1);
  });
});
