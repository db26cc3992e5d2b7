import { randomUUID } from 'node:crypto';
import type { SupabaseClient } from '@supabase/supabase-js';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { cut, signIn, testBackend } from '../../local-backend/testing';
import * as device from '../../platform/location';
import {
  call,
  insert,
  openRestaurant,
  placeOrder,
  read,
  type Restaurant,
} from '../../supabase/tests/restaurant';
import type { WorkShift } from '../data/types';
import { workHoursService } from './workHoursService';

const client = vi.hoisted(() => ({ supabase: undefined as SupabaseClient | undefined }));
vi.mock('./supabase/client', () => client);
vi.mock('../../platform/location');

const DAY = 24 * 3_600_000;
let harbor: Restaurant;

beforeEach(async () => {
  vi.mocked(device.requestLocationPermission).mockResolvedValue(false);
  harbor = await openRestaurant('cashier');
  client.supabase = await signIn(`${harbor.staff}@example.com`);
});

const clockIn = () => workHoursService.clockIn(harbor.staff, harbor.location);
const clockOut = ({ id }: WorkShift, markOpenOrdersDone = false) =>
  workHoursService.clockOut(id, harbor.staff, { markOpenOrdersDone });
const change = async (table: string, id: unknown, changes: string) =>
  (await testBackend()).db.query(`update public.${table} set ${changes} where id = $1`, [id]);

describe('a shift', () => {
  it('opens once, on however many tablets it is begun', async () => {
    const answers = await Promise.allSettled([clockIn(), clockIn()]);
    expect(answers.map(({ status }) => status).toSorted()).toEqual(['fulfilled', 'rejected']);
    await expect(clockIn()).rejects.toMatchObject({
      code: 'ALREADY_CLOCKED_IN',
      message: 'Already clocked in. Please clock out first.',
    });
  });

  it('that began has begun, also when nobody heard of it', async () => {
    // The first request only looks for an open one.
    await cut({ kind: 'slow', target: 'work_shifts', ms: 0 }, { kind: 'lose-answer', target: 'work_shifts' });
    expect(await clockIn()).toMatchObject({ user_id: harbor.staff, location_id: harbor.location });
  });

  it('has the hours that the backend counted', async () => {
    const shift = await clockIn();
    await change('work_shifts', shift.id, `clock_in = now() - interval '90 minutes'`);
    expect(await clockOut(shift)).toMatchObject({ status: 'completed', total_hours: 1.5 });
    expect(await workHoursService.getActiveShift(harbor.staff)).toBeNull();
    // The manager knows that it ended earlier.
    await change('work_shifts', shift.id, `clock_out = clock_in + interval '1 hour'`);
    expect(await read('work_shifts', shift.id)).toMatchObject({ total_hours: 1 });
  });

  it('that ended counts as ended, also when nobody heard of it', async () => {
    const shift = await clockIn();
    const order = await placeOrder(harbor, 1000);
    await change('orders', order, `status = 'cancelled'`);
    // Of the two requests the second one ends the shift.
    await cut({ kind: 'slow', target: 'work_shifts', ms: 0 }, { kind: 'lose-answer', target: 'work_shifts' });
    const ended = { id: shift.id, status: 'completed', openOrderCount: 0 };
    expect(await clockOut(shift)).toMatchObject(ended);
    expect(await read('orders', order)).toMatchObject({ closed: true });
    expect(await clockOut(shift)).toMatchObject(ended);
  });

  it('begins near the restaurant, when both places are known', async () => {
    vi.mocked(device.requestLocationPermission).mockResolvedValue(true);
    vi.mocked(device.getDevicePosition).mockResolvedValue({ lat: 40, lng: -73 });
    const clockInAt = (lat: number) =>
      workHoursService.clockIn(harbor.staff, harbor.location, { lat, lng: -73 });
    // A degree of latitude is 111,195 m.
    await expect(clockInAt(40 + 100.1 / 111_195)).rejects.toMatchObject({ code: 'OUT_OF_RANGE' });
    expect(await clockInAt(40 + 99.9 / 111_195)).toMatchObject({ clock_in_lat: 40, clock_in_lng: -73 });
  });

  it('begins anywhere for those who only tell where they are by and large', async () => {
    vi.mocked(device.requestLocationPermission).mockResolvedValue(true);
    vi.mocked(device.getDevicePosition).mockResolvedValue({ lat: 40, lng: -73, accuracy: 2000 });
    const restaurant = { lat: 40.01, lng: -73 };
    expect(await workHoursService.clockIn(harbor.staff, harbor.location, restaurant)).toMatchObject({
      clock_in_lat: null,
      clock_in_lng: null,
    });
  });

  it('is ended by nobody else', async () => {
    const shift = await clockIn();
    const end = (id?: string, user?: string) => workHoursService.clockOut(id, user);
    await expect(end('123', '4')).rejects.toThrow('Invalid shift ID: 123. Expected a valid UUID.');
    await expect(end(shift.id, 'x')).rejects.toMatchObject({ code: 'INVALID_USER_ID' });
    await expect(end(randomUUID(), harbor.staff)).rejects.toMatchObject({ code: 'SHIFT_NOT_FOUND' });
    await expect(end(shift.id, randomUUID())).rejects.toMatchObject({ code: 'SHIFT_ACCESS_DENIED' });
  });
});

describe('the orders of somebody who goes home', () => {
  const pay = (id: number, amount: number) =>
    call(null, 'pos_record_checkout', {
      p_user_id: harbor.staff,
      p_request: { order_id: id, cash_payments: [{ amount }] },
      p_key: randomUUID(),
      p_card_payments: [],
    });
  async function paid(payload = {}): Promise<number> {
    const id = await placeOrder(harbor, 1000, payload);
    await pay(id, 1000);
    return id;
  }
  async function held(): Promise<number> {
    const id = await paid();
    const { db } = await testBackend();
    await db.query(`update public.charges set status = 'requires_capture' where order_id = $1`, [id]);
    return id;
  }
  async function onTheRoad(): Promise<{ order: number; shift: number }> {
    const order = await placeOrder(harbor, 1000, { fulfillment_type: 'delivery' });
    const driver = await insert('driver_profiles', { assigned_business_id: harbor.business });
    const delivery = await call<{ shift_id: number }>(harbor.staff, 'assign_delivery_driver', {
      p_order_id: order,
      p_driver_id: driver,
    });
    return { order, shift: delivery.shift_id };
  }
  const tomorrow = () => new Date(Date.now() + DAY).toISOString();

  it('stay open for the colleagues, unless they are paid, due and here', async () => {
    const ready = await paid();
    const later = await placeOrder(harbor, 1000);
    const delivery = await onTheRoad();
    const scheduled = await paid({ scheduled_time: tomorrow() });
    const owed = await placeOrder(harbor, 1000);
    await change('orders', owed, `status = 'done'`);
    const open = [ready, later, await held(), delivery.order, scheduled];
    const stateOf = async (id: number) => {
      const { status, closed } = await read<{ status: string; closed: boolean }>('orders', id);
      return [status, closed];
    };

    expect(await clockOut(await clockIn())).toMatchObject({ openOrderCount: 5 });
    expect(await Promise.all(open.map(stateOf))).toEqual(open.map(() => ['pending', false]));

    expect(await clockOut(await clockIn(), true)).toMatchObject({
      openOrderCount: 4,
      heldOrders: [{ id: open[2] }],
    });
    expect(await Promise.all([...open, owed].map(stateOf))).toEqual([
      ['done', true],
      ['pending', false],
      ['pending', false],
      ['pending', false],
      ['pending', false],
      ['done', false],
    ]);
    expect(await read('driver_shifts', delivery.shift)).toMatchObject({
      total_cash_orders_collected_cents: 0,
    });
  });

  it('go on to the kitchen when they came in after the question', async () => {
    const [asked, since] = [await paid(), await paid()];
    const shift = await clockIn();
    const options = { markOpenOrdersDone: true, knownOrderIds: [asked] };
    expect(await workHoursService.clockOut(shift.id, harbor.staff, options)).toMatchObject({
      openOrderCount: 1,
    });
    expect(await read('orders', asked)).toMatchObject({ status: 'done', closed: true });
    expect(await read('orders', since)).toMatchObject({ status: 'pending', closed: false });
  });

  it('are said to be left when they could not be seen to', async () => {
    const shift = await clockIn();
    await cut({ kind: 'refuse', target: 'orders' });
    expect(await clockOut(shift, true)).toMatchObject({ status: 'completed', openOrderCount: null });
  });
});
