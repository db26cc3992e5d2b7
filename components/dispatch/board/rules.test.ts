import { describe, expect, it } from 'vitest';
import type { DeliveryAssignment, DriverShift } from '../../../app/data/types';
import { transformOrder } from '../../../app/services/orders/transformOrder';
import type { FleetDriver } from '../../../app/store/drivers/types';
import { settleMessage } from '../shifts/settlement';
import { averageDeliveryMinutes } from './deliveries';
import { belongsOnBoard, isOrderDispatchable, toDispatchOrder } from './dispatchOrder';
import { calculateOrderDistance } from './distance';
import { getDriverStatusMeta, resolveEffectiveDriverStatus } from './driverStatus';

const deliveryOf = (status: string, more: object = {}) =>
  ({ status, driver_id: 7, ...more }) as DeliveryAssignment;

describe('an order on the board', () => {
  const withDriver = { driver_profile_id: 7 };
  it.each([
    ['waiting for the kitchen', { status: 'pending' }, null, 'pending', false, false],
    ['in the kitchen', { status: 'in-process' }, null, 'pending', true, true],
    ['ready', { status: 'ready' }, null, 'pending', true, true],
    ['given away early', { status: 'pending', ...withDriver }, null, 'assigned', true, true],
    ['accepted', { status: 'ready' }, deliveryOf('accepted'), 'assigned', true, true],
    ['on its way', { status: 'ready' }, deliveryOf('en_route'), 'in_transit', true, true],
    ['brought', { status: 'ready' }, deliveryOf('Delivered'), 'delivered', true, false],
    ['done', { status: 'done' }, deliveryOf('picked_up'), 'delivered', true, false],
    ['taken back', { status: 'ready', ...withDriver }, deliveryOf('cancelled'), 'pending', true, true],
    ['cancelled', { status: 'cancelled', ...withDriver }, null, 'assigned', false, false],
  ])('%s', (_case, row, delivery, dispatchStatus, isShown, isDispatchable) => {
    const order = toDispatchOrder(transformOrder({ id: 1, ...row }), delivery, undefined);
    expect(order).toMatchObject({ dispatchStatus, kitchenStatus: row.status });
    expect([belongsOnBoard(order), isOrderDispatchable(order)]).toEqual([isShown, isDispatchable]);
  });
});

describe('the way to an order', () => {
  const store = { latitude: 44.4759, longitude: -73.2121 };
  it.each([
    ['across the town', { deliveryLat: 44.4934, deliveryLng: -73.1836 }, 1.85],
    ['next door', { deliveryLat: 44.4759, deliveryLng: -73.2121 }, 0.1],
    [
      'known from its fulfillment only',
      { orderFulfillment: { address: { lat: '44.4934', lng: -73.1836 } } },
      1.85,
    ],
    ['in the sea', { deliveryLat: 0, deliveryLng: 0 }, 2.5],
    ['nowhere on earth', { deliveryLat: 91, deliveryLng: -73 }, 2.5],
    ['unknown', {}, 2.5],
  ])('%s', (_case, order, miles) => {
    expect(calculateOrderDistance(order as Parameters<typeof calculateOrderDistance>[0], store)).toBe(miles);
  });
});

it.each([
  // For another location.
  ['on_delivery', 0, 'on_delivery', 'On Delivery'],
  ['on_break', 1, 'on_delivery', 'On Delivery'],
  ['offline', 2, 'offline', 'Offline'],
  [' Busy ', 0, 'busy', 'Busy'],
  ['night_shift', 0, 'night_shift', 'Night Shift'],
])('a driver stored as %s with %i orders is %s', (status, orders, effective, label) => {
  expect(resolveEffectiveDriverStatus({ status } as FleetDriver, orders)).toBe(effective);
  expect(getDriverStatusMeta(effective).label).toBe(label);
});

it('measures from the pick-up, and leaves out times that can’t be right', () => {
  const at = (minute: number) => new Date(Date.UTC(2027, 0, 1, 18, minute)).toISOString();
  const brought = (pickedUp: number | null, assigned: number, delivered: number) =>
    deliveryOf('delivered', {
      picked_up_at: pickedUp === null ? null : at(pickedUp),
      assigned_at: at(assigned),
      delivered_at: at(delivered),
    });
  const deliveries = [
    brought(10, 0, 30),
    // Ticked off at the door's bell only.
    brought(12, 0, 12),
    brought(null, 0, 400),
    deliveryOf('picked_up', { picked_up_at: at(0) }),
  ];
  expect(averageDeliveryMinutes(deliveries, null)).toBe(16);
  expect(averageDeliveryMinutes([], null)).toBeNull();
});

it.each([
  [
    { settlement_direction: 'DRIVER_PAYS_RESTAURANT', starting_cash_float_cents: 5000 },
    'Return $50.00 starting float',
  ],
  [
    { settlement_direction: 'DRIVER_PAYS_RESTAURANT', total_cash_orders_collected_cents: 1 },
    'Collect $50.00 cash from Driver',
  ],
  [{ settlement_direction: 'RESTAURANT_PAYS_DRIVER' }, 'Pay $50.00 to Driver'],
  [{}, 'Even settlement'],
])('the question about %o', (shift, text) => {
  expect(settleMessage({ net_settlement_cents: -5000, ...shift } as DriverShift)).toContain(text);
});
