import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { subscribeDriverFleet } from './drivers/feed';
import { subscribeToOrders } from './orders/feed';

interface Listener {
  filter: { table: string; filter: string };
  listener: (change: object) => void;
}
type Channel = ReturnType<typeof fakeChannel>;

const { supabase, signIn } = vi.hoisted(() => {
  // Followed once for all feeds.
  const follower = { tell: (_event: string) => {} };
  const auth = { onAuthStateChange: (tell: typeof follower.tell) => Object.assign(follower, { tell }) };
  return { signIn: follower, supabase: { channel: vi.fn(), removeChannel: vi.fn(), auth } };
});
vi.mock('../services/supabase/client', () => ({ supabase }));

function fakeChannel(name: string) {
  const listeners: Listener[] = [];
  const channel = {
    name,
    listeners,
    state: 'joined',
    report: (_status: string) => {},
    on: (_kind: string, filter: Listener['filter'], listener: Listener['listener']) => {
      listeners.push({ filter, listener });
      return channel;
    },
    subscribe: (report: (status: string) => void) => {
      channel.report = report;
      return channel;
    },
  };
  return channel;
}

const channels: Channel[] = [];
beforeEach(() => {
  vi.useFakeTimers();
  channels.length = 0;
  supabase.channel.mockImplementation((name: string) => {
    const channel = fakeChannel(name);
    channels.push(channel);
    return channel;
  });
  supabase.removeChannel.mockImplementation((channel: Channel) => channel.report('CLOSED'));
});
afterEach(() => {
  vi.useRealTimers();
});

const change = (eventType: string, row: object, old: object = {}) => ({
  eventType,
  new: eventType === 'DELETE' ? {} : row,
  old: eventType === 'DELETE' ? row : old,
});
const deliver = (table: string, event: object) => {
  for (const { filter, listener } of channels[0].listeners) if (filter.table === table) listener(event);
};

it.each([
  ['orders', change('UPDATE', { id: 1, location_id: 3 }), true],
  ['orders', change('UPDATE', { id: 1, location_id: 4 }, { location_id: 3 }), false],
  ['orders', change('DELETE', { id: 1 }), true],
  ['delivery_assignments', change('INSERT', { id: 1, location_id: null }), false],
  ['delivery_assignments', change('DELETE', { id: 1, location_id: 4 }), false],
])('passes a change of %s on when it concerns the location: %o', (table, event, passes) => {
  const onChange = vi.fn();
  subscribeToOrders({ businessId: '1', locationId: '3', onChange });
  expect(channels[0].name).toMatch(/^orders-pos-1-3-\d+$/);
  deliver(table, event);
  expect(onChange.mock.calls).toEqual(passes ? [[{ ...event, table }]] : []);
});

it.each([
  ['driver_shifts', { location_id: 4 }, false],
  ['driver_profiles', { assigned_business_id: 1, assigned_location_ids: [4] }, false],
  ['driver_profiles', { assigned_business_id: 1, assigned_location_ids: [] }, true],
])('passes a fleet change of %s on when it concerns the location: %o', (table, row, passes) => {
  const onChange = vi.fn();
  subscribeDriverFleet({ businessId: 1, locationId: 3, onChange });
  channels[0].listeners
    .filter(({ filter }) => filter.table === table && filter.filter !== 'driver_pool_type=eq.pooled')
    .forEach(({ listener }) => listener(change('UPDATE', row)));
  expect(onChange).toHaveBeenCalledTimes(passes ? 1 : 0);
});

it('asks for the changes of its location only', () => {
  subscribeToOrders({ businessId: 1, locationId: 3 });
  subscribeDriverFleet({ businessId: 1, locationId: 3, onChange: () => {} });
  const filters = channels.flatMap(({ listeners }) => listeners.map(({ filter }) => filter));
  expect(filters.filter(({ table }) => table !== 'driver_profiles').map(({ filter }) => filter)).toEqual(
    Array(4).fill('location_id=eq.3'),
  );
});

it('gives a feed another channel each minute, and keeps the old one until that is subscribed', () => {
  const readAnew = vi.fn();
  const stop = subscribeToOrders({ businessId: 1, readAnew });
  channels[0].report('SUBSCRIBED');
  vi.advanceTimersByTime(60_000);
  expect(new Set(channels.map(({ name }) => name)).size).toBe(2);
  channels[1].state = 'errored';
  channels[1].report('CHANNEL_ERROR');
  vi.advanceTimersByTime(5000);
  expect(readAnew).toHaveBeenCalledTimes(2);
  vi.advanceTimersByTime(540_000);
  expect(channels).toHaveLength(2);
  expect(supabase.removeChannel).not.toHaveBeenCalled();
  expect(stop.isJoined()).toBe(true);
  // Nothing is told, so it is read each minute.
  expect(readAnew).toHaveBeenCalledTimes(11);

  channels[1].state = 'joined';
  channels[1].report('SUBSCRIBED');
  expect(supabase.removeChannel.mock.calls).toEqual([[channels[0]]]);
  expect(readAnew).toHaveBeenCalledTimes(12);
  vi.advanceTimersByTime(60_000);
  stop();
  expect(supabase.removeChannel.mock.calls).toEqual(channels.map((channel) => [channel]));
  vi.runAllTimers();
  expect(channels).toHaveLength(3);
});

it('opens a feed anew that the server closed, and says each time that it runs', () => {
  const readAnew = vi.fn();
  const stop = subscribeToOrders({ businessId: 1, readAnew });
  channels[0].report('SUBSCRIBED');
  channels[0].report('CLOSED');
  vi.advanceTimersByTime(5000);
  expect(channels).toHaveLength(2);
  channels[1].report('SUBSCRIBED');
  expect(readAnew).toHaveBeenCalledTimes(2);

  expect(stop.isJoined()).toBe(true);
  stop();
  expect(supabase.removeChannel).toHaveBeenCalledWith(channels[1]);
  channels[1].report('CLOSED');
  vi.runAllTimers();
  expect(channels).toHaveLength(2);
});

it('reads anew after a renewed sign-in', () => {
  const readAnew = vi.fn();
  subscribeToOrders({ businessId: 1, readAnew });
  signIn.tell('TOKEN_REFRESHED');
  expect(readAnew).toHaveBeenCalledTimes(1);
});

it('opens nothing without a business', () => {
  const stop = subscribeToOrders({ businessId: null });
  stop();
  expect(stop.isJoined()).toBe(false);
  expect(channels).toHaveLength(0);
});
