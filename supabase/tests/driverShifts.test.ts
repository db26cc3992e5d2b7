import { beforeAll, describe, expect, test } from 'vitest';
import { testBackend } from '../../local-backend/testing';
import {
  call,
  insert,
  letItBeEvening,
  openRestaurant,
  placeOrder,
  read,
  type Restaurant,
} from './restaurant';

let harbor: Restaurant;
let terrace: Restaurant;

beforeAll(async () => {
  harbor = await openRestaurant();
  const location = await insert('locations', { business_id: harbor.business, name: 'Terrace' });
  terrace = { ...harbor, location };
  await letItBeEvening(harbor.location);
  await letItBeEvening(terrace.location);
});

const HOURLY = { compensation_type: 'fixed_fee', fixed_delivery_fee_cents: 0, base_hourly_cents: 900 };
const addDriver = () => insert('driver_profiles', { assigned_business_id: harbor.business, ...HOURLY });
const recalculate = (p_shift_id: unknown) => call(harbor.staff, 'recalculate_driver_shift', { p_shift_id });
const settle = (p_shift_id: unknown, more: object = {}) =>
  call(harbor.staff, 'settle_driver_shift', { p_shift_id, ...more });

/** A delivery given out and brought so many hours ago, or still on its way. Answers its shift. */
async function deliver(driver: number, from: number, to: number | null = null, at = harbor) {
  const { db } = await testBackend();
  const args = { p_order_id: await placeOrder(at, 5000), p_driver_id: driver };
  const { id, shift_id } = await call(at.staff, 'assign_delivery_driver', args);
  await db.query(
    `update public.delivery_assignments set assigned_at = now() - $2 * interval '1 hour' where id = $1`,
    [id, from],
  );
  if (to !== null) {
    await call(at.staff, 'update_delivery_status', { p_assignment_id: id, p_new_status: 'delivered' });
    await db.query(
      `update public.delivery_assignments set delivered_at = now() - $2 * interval '1 hour' where id = $1`,
      [id, to],
    );
  }
  return shift_id;
}

async function change(shift: unknown, values: string) {
  const { db } = await testBackend();
  await db.exec(`update public.driver_shifts set ${values} where id = ${String(shift)}`);
}

describe('paid by the hour', () => {
  const hoursOf = async (shift: unknown) => Number((await recalculate(shift))['base_hourly_pay_cents']) / 900;

  test.each([
    ['between orders, until the shift is settled', [[3, 2.5]], 3],
    [
      'from the first delivery of an evening to its last',
      [
        [25, 24],
        [28, 27],
      ],
      4,
    ],
    [
      'on each of several days',
      [
        [28, 26],
        [3, 2],
      ],
      5,
    ],
    [
      'but not for the night before somebody ticked the last one off',
      [
        [28, 27],
        [26, 0],
      ],
      2,
    ],
  ])('a driver is paid %s', async (_when, deliveries, hours) => {
    const driver = await addDriver();
    let shift: unknown;
    for (const [from = 0, to] of deliveries) shift = await deliver(driver, from, to);
    expect(await hoursOf(shift)).toBeCloseTo(hours, 1);
  });

  test('a shift without a delivery pays none', async () => {
    const shift = await deliver(await addDriver(), 1);
    const { db } = await testBackend();
    await change(shift, `started_at = now() - interval '3 hours'`);
    await db.query(
      `update public.orders set status = 'cancelled' where id in
      (select order_id from public.delivery_assignments where shift_id = $1)`,
      [shift],
    );
    expect(await hoursOf(shift)).toBe(0);
  });

  test.each([
    ['the evening', 0],
    ['the morning after', 24],
  ])('whoever drives for two locations is paid once, settled in %s', async (_when, later) => {
    const driver = await addDriver();
    const first = await deliver(driver, later + 5, later + 4);
    const second = await deliver(driver, later + 3, later + 1, terrace);
    await change(second, `started_at = started_at - interval '${later + 3} hours'`);
    await change(first, `started_at = started_at - interval '${later + 5} hours'`);
    expect(await hoursOf(second)).toBe(0);
    if (later > 0) {
      // That evening, at the door.
      await settle(second);
      await change(second, `ended_at = now() - interval '${later} hours'`);
    }
    expect(await hoursOf(first)).toBeCloseTo(5, 1);
  });

  test('the hours after one shift was settled belong to the next', async () => {
    const driver = await addDriver();
    const first = await deliver(driver, 5, 4);
    const second = await deliver(driver, 4, 1, terrace);
    await settle(first);
    await change(first, `started_at = now() - interval '5 hours', ended_at = now() - interval '3 hours'`);
    await change(second, `started_at = now() - interval '4 hours'`);
    expect(await hoursOf(second)).toBeCloseTo(3, 1);
  });

  test('a zone that somebody typed wrong is passed over', async () => {
    const { db } = await testBackend();
    const shift = await deliver(await addDriver(), 28, 26);
    const { timezone } = await read<{ timezone: string }>('locations', harbor.location);
    const hours = await insert('working_hours', { business_id: harbor.business, timezone });
    const set = `update public.locations set timezone = $2, working_hours_id = $3 where id = $1`;
    await db.query(set, [harbor.location, 'Mars/Olympus', hours]);
    expect(await hoursOf(shift)).toBeCloseTo(2, 1);
    await db.query(set, [harbor.location, timezone, null]);
  });
});

describe('settling', () => {
  /** Counted after an hour; then the money is counted for another one. */
  async function countedShift() {
    const shift = await deliver(await addDriver(), 1, 0);
    const counted = await recalculate(shift);
    expect(counted).toMatchObject({ base_hourly_pay_cents: 900, net_settlement_cents: 4100 });
    const { db } = await testBackend();
    await db.query(
      `update public.delivery_assignments set assigned_at = assigned_at - interval '1 hour' where shift_id = $1`,
      [shift],
    );
    return { counted, shift };
  }
  const confirmed = { p_settled_amount_cents: 4100 };
  const fieldsOf = (shift: Record<string, unknown>) => ({
    base_hourly_pay_cents: shift['base_hourly_pay_cents'],
    starting_cash_float_cents: shift['starting_cash_float_cents'],
  });

  test('books what was shown, also when another register has counted since', async () => {
    const { counted, shift } = await countedShift();
    await recalculate(shift);
    expect(await settle(shift, { ...confirmed, p_shown: fieldsOf(counted) })).toMatchObject({
      status: 'settled',
      base_hourly_pay_cents: 900,
      net_settlement_cents: 4100,
    });
  });

  test('books the last count when the register only says what it comes to', async () => {
    const { shift } = await countedShift();
    expect(await settle(shift, confirmed)).toMatchObject({ net_settlement_cents: 4100 });
  });

  test.each([
    ['a drop', 'cash_dropped_during_shift_cents = 1000', /settles at \$31.00, not at \$41.00/],
    [
      'a float and a drop of the same amount',
      'starting_cash_float_cents = 1000, cash_dropped_during_shift_cents = 1000',
      /changed since/,
    ],
  ])('is refused after %s', async (_what, changes, refusal) => {
    const { counted, shift } = await countedShift();
    await change(shift, changes);
    await expect(settle(shift, { ...confirmed, p_shown: fieldsOf(counted) })).rejects.toThrow(refusal);
    expect(await read('driver_shifts', shift)).toMatchObject({ status: 'open' });
  });

  test('tells only the question that it answered of success once more', async () => {
    const shift = await deliver(await addDriver(), 1, 0);
    const settled = await settle(shift, { p_key: 'first' });
    expect(await settle(shift, { p_key: 'first' })).toEqual(settled);
    for (const more of [{ p_key: 'second' }, {}]) {
      await expect(settle(shift, more)).rejects.toMatchObject({
        code: 'PT409',
        message: 'This shift is already settled.',
      });
    }
  });
});
