import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { setCurrentTenantScope } from '../../utils/authStorage';
import { startOfBusinessDay } from '../../utils/businessDay';
import { answerWith, sent, sentTo } from '../testing';
import type { Charge } from '../types';
import { closeTerminalOrdersForLocation, markShiftOpenOrdersDone } from './clockOut';
import { closeOrdersByIds, fetchCloseShiftPreview } from './shiftClose';

vi.mock('../../services/supabase/client', async () => (await import('../testing')).recordingClient);

beforeEach(() => {
  answerWith(() => []);
  setCurrentTenantScope({ businessId: 1, locationId: 2, activeRestaurant: null });
});
afterEach(() => {
  vi.useRealTimers();
});

const order = (id: number, status = 'pending', transactionId: number | null = null) => ({
  id,
  number: null,
  status,
  business_id: 1,
  transaction_id: transactionId,
  created_at: new Date(Date.UTC(2027, 0, 1) - id * 1000).toISOString(),
});
const charge = (orderId: number | null, method: string, status: string | null): Partial<Charge> => ({
  order_id: orderId,
  payment_method: method,
  status,
});

describe('the orders that may be closed', () => {
  it('leaves out held cards and running deliveries', async () => {
    const orders = [order(1), order(2, 'done'), order(3), order(4, ' Cancelled '), order(5, 'ready', 50)];
    answerWith(({ target, filters }) => {
      if (target === 'orders') return orders;
      if (target === 'delivery_assignments') return [{ order_id: 1 }, { order_id: 3 }];
      if (filters.transaction_id)
        return [{ ...charge(null, 'card', 'requires_capture'), transaction_id: 50 }];
      return [charge(1, 'keyed-in', 'pending')];
    });
    const preview = await fetchCloseShiftPreview({ todayStartIso: '2027-01-01T05:00:00.000Z' });

    const ids = (list: { orderNumber: number }[]) => list.map((each) => each.orderNumber);
    expect(preview.totalUnclosed).toBe(5);
    expect(ids(preview.blockedByHold)).toEqual([1, 5]);
    expect(ids(preview.blockedByDelivery)).toEqual([3]);
    expect(ids(preview.terminalUnclosed)).toEqual([2, 4]);
    expect(ids(preview.priorDayStaleOpen)).toEqual([]);
    expect(ids(preview.eligibleOrders)).toEqual([2, 4]);
  });

  it.each([
    ['keyed-in', 'pending', true],
    ['keyed-in', null, true],
    ['keyed-in', 'SUCCEEDED ', false],
    ['keyed-in', 'canceled', false],
    ['cash', 'pending', false],
    ['cash', 'Requires_Capture', true],
  ])('takes a %s charge that is %s for a hold: %s', async (method, status, isHold) => {
    answerWith(({ target }) => {
      if (target === 'orders') return [order(1)];
      return target === 'charges' ? [charge(1, method, status)] : [];
    });
    const preview = await fetchCloseShiftPreview();
    expect(preview.blockedByHold).toHaveLength(isHold ? 1 : 0);
  });

  it('asks for the charges of many orders in parts', async () => {
    const orders = Array.from({ length: 450 }, (_, index) => order(index + 1));
    answerWith(({ target }) => (target === 'orders' ? orders : []));
    await fetchCloseShiftPreview();
    const sizes = sentTo('charges').map(({ filters }) => filters.order_id.split(',').length);
    expect(sizes).toEqual([200, 200, 50]);
  });
});

describe('closing chosen orders', () => {
  it('takes usable ids once each', async () => {
    answerWith(({ target }) => (target === 'orders' ? [{ id: 5 }] : []));
    expect(await closeOrdersByIds({ orderIds: [5, '5', 0, -3, 'five'] })).toEqual({
      closedCount: 1,
      closedIds: [5],
    });
    expect(sentTo('orders').map(({ filters }) => filters.id)).toEqual(['in.(5)', 'in.(5)']);
  });

  it('leaves open what has got a card payment or a driver since it was listed', async () => {
    answerWith(({ target, method, filters }) => {
      if (target === 'charges') return [charge(1, 'keyed-in', 'requires_capture')];
      if (target === 'delivery_assignments') return [{ order_id: 2 }];
      return method === 'GET' ? [order(1), order(2), order(3)] : [{ id: Number(filters.id.match(/\d+/)) }];
    });
    expect((await closeOrdersByIds({ orderIds: [1, 2, 3] })).closedIds).toEqual([3]);
    expect(sentTo('orders', 'PATCH')).toMatchObject([{ filters: { id: 'in.(3)' }, body: { closed: true } }]);
  });

  it('sends nothing without ids', async () => {
    expect(await closeOrdersByIds({ orderIds: [] })).toEqual({ closedCount: 0, closedIds: [] });
    expect(sent).toHaveLength(0);
  });
});

describe('clocking out', () => {
  it.each([
    [markShiftOpenOrdersDone, { status: 'done' }, 'in.(pending,in-process,ready,paid)'],
    [closeTerminalOrdersForLocation, { closed: true }, 'in.(done,cancelled,refunded)'],
  ])('leaves orders alone whose card is only held (%o)', async (clockOutStep, changes, statuses) => {
    const orders = Array.from({ length: 101 }, (_, index) => order(index + 1));
    answerWith(({ target, method, filters }) => {
      if (target === 'charges') return [charge(3, 'keyed-in', 'requires_capture')];
      if (method !== 'GET' || target !== 'orders') return [];
      const lastId = Number(filters.id.replace('gt.', ''));
      return orders.filter(({ id }) => id > lastId).slice(0, 100);
    });
    await clockOutStep(2);

    const updates = sentTo('orders', 'PATCH');
    const ids = updates.flatMap(({ filters }) => filters.id.match(/\d+/g)?.map(Number));
    expect(ids).toEqual(orders.map(({ id }) => id).filter((id) => id !== 3));
    for (const update of updates) {
      expect(update.body).toEqual(changes);
      expect(update.filters).toMatchObject({ status: statuses, closed: 'eq.false', location_id: 'eq.2' });
    }
  });
});

it.each([
  ['2027-01-15T10:59:00Z', 'America/New_York', '2027-01-14T11:00:00.000Z'],
  ['2027-01-15T11:00:00Z', 'America/New_York', '2027-01-15T11:00:00.000Z'],
  // The clocks went forward at 02:00, so 06:30 is only five and a half hours after midnight.
  ['2027-03-14T10:30:00Z', 'America/New_York', '2027-03-14T10:00:00.000Z'],
  ['2027-11-07T10:59:00Z', 'America/New_York', '2027-11-06T10:00:00.000Z'],
  ['2027-01-15T05:59:00Z', 'Mars/Base', '2027-01-14T06:00:00.000Z'],
])('starts the business day of %s in %s at %s', (instant, zone, start) => {
  expect(startOfBusinessDay(new Date(instant), zone).toISOString()).toBe(start);
});

it('takes the store day of the active location when no cut-off is given', async () => {
  vi.useFakeTimers({ now: new Date('2027-01-15T10:59:00Z'), toFake: ['Date'] });
  setCurrentTenantScope({
    activeRestaurant: { id: 2, business_id: 1, name: 'Harbor', settings: { timezone: 'America/New_York' } },
  });
  await fetchCloseShiftPreview();
  expect(sentTo('orders')[0].filters.created_at).toBe('lt.2027-01-14T11:00:00.000Z');
});
