/*
 * Lets several registers do the same thing at the same moment and checks what is left in the
 * database. A real server is started for it, and the helpers are pointed at it before the first
 * restaurant is opened. Most tests send competing calls with small random delays, count how many
 * were done, and then read the rows to see that only one order, guest, charge or driver came of
 * it. The last test looks instead at updates that lock overlapping sets of rows.
 */
import { randomUUID } from 'node:crypto';
import { setTimeout as sleep } from 'node:timers/promises';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { startPostgres } from './postgres';
import { ask, call, insert, openRestaurant, placeOrder, read, workOn, type Restaurant } from './restaurant';

// What must not happen twice, however many registers ask at the same moment.

let server: Awaited<ReturnType<typeof startPostgres>> | undefined;
let harbor: Restaurant;

beforeAll(async () => {
  server = await startPostgres();
  // This has to come before openRestaurant, or the restaurant would be created in the embedded
  // database.
  workOn(server.db);
  harbor = await openRestaurant();
});
afterAll(() => server?.stop());

const ROUNDS = 8;
const AT_ONCE = 6;

/** A race shows its fault only now and then. */
const often = (race: () => Promise<void>) => async () => {
  // Rounds follow one another, while the six races of a round overlap: 8 × 6 makes 48 runs of each
  // race. Every run therefore needs orders, keys or phones of its own.
  for (let round = 0; round < ROUNDS; round += 1) await Promise.all(Array.from({ length: AT_ONCE }, race));
};

/**
 * Codes of a deliberate refusal. Anything else, such as a deadlock (40P01) or a bare unique
 * violation (23505), is thrown on and fails the test.
 */
const REFUSALS = ['P0001', '22023', 'PT409'];

/** Does the work with all of them at once and answers how often it was done; the rest must be refused in words for staff. */
async function together<T>(all: T[], work: (each: T) => Promise<unknown>): Promise<number> {
  // The random wait of up to 4 ms varies who comes first. allSettled lets the others finish when
  // one is refused, so the rows are read only after all have ended.
  const results = await Promise.allSettled(
    all.map((each) => sleep(Math.random() * 4).then(() => work(each))),
  );
  const refused = results.flatMap((result) => (result.status === 'rejected' ? [result.reason] : []));
  for (const reason of refused) if (!REFUSALS.includes(reason.code)) throw reason;
  // With three registers of which two are refused, the answer is 1.
  return all.length - refused.length;
}

const rowsOf = async (table: string, condition: string) =>
  (await server!.db.query(`select * from public.${table} where ${condition}`)).rows;

/** A step of an order's money that needs no card, as the edge functions take it. */
async function money(step: 'checkout' | 'cancel', request: object, key: string = randomUUID()) {
  // Both steps get the same key and request. When the begin step already has an answer, that is
  // the result and nothing is recorded; otherwise the record step follows with an empty list of
  // card results.
  const args = { p_user_id: harbor.staff, p_request: request, p_key: key };
  const { answer } = await call(null, `pos_begin_${step}`, args);
  const results = step === 'checkout' ? { p_card_payments: [] } : { p_results: [] };
  return answer ?? call(null, `pos_record_${step}`, { ...args, ...results });
}
const pay = (order_id: number, key?: string) =>
  money('checkout', { order_id, cash_payments: [{ amount: 1000 }] }, key);
const cancel = (order_id: number) => money('cancel', { order_id });
/**
 * Goes around the procedures with a plain update, so the rule must also hold in the table itself.
 */
const cancelByHand = (order_id: number) =>
  ask(harbor.staff, `update orders set status = 'cancelled', closed = true where id = ${order_id}`);

const addDriver = () =>
  insert('driver_profiles', { assigned_business_id: harbor.business, status: 'available' });
const assign = (p_order_id: number, p_driver_id: number) =>
  call<{ id: number; shift_id: number }>(harbor.staff, 'assign_delivery_driver', { p_order_id, p_driver_id });
const deliver = ({ id }: { id: number }) =>
  call(harbor.staff, 'update_delivery_status', { p_assignment_id: id, p_new_status: 'delivered' });
const settle = (p_shift_id: number) => call(harbor.staff, 'settle_driver_shift', { p_shift_id });

test(
  'one cart is one order',
  often(async () => {
    // The key also serves as the instructions, by which the order is found again. Repeating a key
    // is no error: all three calls are answered, yet one row exists.
    const key = randomUUID();
    const cart = { business_id: harbor.business, location_id: harbor.location, instructions: key, items: [] };
    const take = (p_idempotency_key: string) =>
      call(harbor.staff, 'create_pos_order_idempotent', { p_payload: cart, p_idempotency_key });
    expect(await together([key, key, key], take)).toBe(3);
    expect(await rowsOf('orders', `instructions = '${key}'`)).toHaveLength(1);
  }),
);

test(
  'one phone is one new guest',
  often(async () => {
    // Up to ten digits after "0." give each race a phone of its own, so only its three calls
    // compete for it.
    const phone = String(Math.random()).slice(2, 12);
    const guest = { p_phone: phone, p_email: null, p_addresses: [], p_default_address: 0 };
    const add = (p_name: string) =>
      call(harbor.staff, 'add_customer', { p_business_id: harbor.business, p_name, ...guest });
    expect(await together(['Ann', 'Ann B.', 'Ann Bo'], add)).toBe(1);
    expect(await rowsOf('customers', `phone = '${phone}'`)).toHaveLength(1);
  }),
);

test(
  'one payment is one charge',
  often(async () => {
    const [order, key] = [await placeOrder(harbor, 1000), randomUUID()];
    // Three calls repeat one key, as a register that tries again would, and the fourth pays under
    // another. How many are answered is left open; the single charge is what counts.
    await together([key, key, key, randomUUID()], (each) => pay(order, each));
    expect(await rowsOf('charges', `order_id = ${order}`)).toHaveLength(1);
  }),
);

test(
  'an order is paid or cancelled',
  often(async () => {
    for (const end of [cancel, cancelByHand]) {
      const order = await placeOrder(harbor, 1000);
      await together([pay, end], (act) => act(order));
      const { status } = await read('orders', order);
      // Only charges that are not fully refunded count. If the order ended up cancelled none may
      // be left, whether the payment was refused or given back; otherwise exactly one must be.
      const kept = await rowsOf('charges', `order_id = ${order} and refunded < amount`);
      expect(kept).toHaveLength(status === 'cancelled' ? 0 : 1);
    }
  }),
);

test(
  'one register hands out the cash of a cancelled order',
  often(async () => {
    const order = await placeOrder(harbor, 1000);
    await pay(order);
    // Each call draws its own key, so the second is not a repeat of the first and has to be
    // refused.
    expect(await together([order, order], cancel)).toBe(1);
  }),
);

test(
  'one driver gets an order',
  often(async () => {
    const order = await placeOrder(harbor, 1000);
    await together([await addDriver(), await addDriver()], (driver) => assign(order, driver));
    const { driver_profile_id: driver_id } = await read('orders', order);
    const open = await rowsOf('delivery_assignments', `order_id = ${order} and status <> 'cancelled'`);
    // The list must hold exactly one open assignment, and its driver must be the one named on the
    // order.
    expect(open).toMatchObject([{ driver_id }]);
  }),
);

test(
  'a driver is free once both deliveries have ended',
  often(async () => {
    const driver = await addDriver();
    const deliveries = [
      await assign(await placeOrder(harbor, 1000), driver),
      await assign(await placeOrder(harbor, 1000), driver),
    ];
    // Both deliveries belong to one driver and end together. If one update overwrote the other,
    // the count would stay at 1 or the driver would not become available.
    expect(await together(deliveries, deliver)).toBe(2);
    expect(await read('driver_profiles', driver)).toMatchObject({
      status: 'available',
      completed_deliveries_count: 2,
    });
  }),
);

test(
  'a driver’s shift is settled once',
  often(async () => {
    const delivery = await assign(await placeOrder(harbor, 1000), await addDriver());
    await deliver(delivery);
    expect(await together([delivery.shift_id, delivery.shift_id], settle)).toBe(1);
  }),
);

test('two registers close the same orders without waiting for each other', async () => {
  const { business, location, staff } = await openRestaurant();
  // After months, many of the few open orders are found among the open ones, but some of them by their ids.
  await server!.db.query('update public.orders set closed = true');
  // Counts down from 40000 minutes ago to one minute ago, so the oldest orders are inserted first.
  // Only places 15 to 1 stay open, which makes the newest fifteen the open ones.
  await server!.db.query(
    `insert into public.orders (business_id, location_id, status, closed, created_at)
     select $1, $2, 'done', place > 15, now() - place * interval '1 minute' from generate_series(40000, 1, -1) place`,
    [business, location],
  );
  // Refreshes the planner's statistics, so that its plans fit the 40000 new rows.
  await server!.db.query('analyze public.orders');
  const { rows } = await server!.db.query<{ id: number }>(
    `select id from public.orders where location_id = $1 and not closed order by id`,
    [location],
  );
  const open = rows.map(({ id }) => id);
  // Writes the value that is already there: the rows are locked and rewritten but stay open, so
  // each round meets the same ones.
  const close = (ids: number[]) =>
    ask(
      staff,
      `update orders set closed = false
       where location_id = ${location} and not closed and id in (${ids.join()})`,
    );
  for (let round = 0; round < 10 * ROUNDS; round += 1) {
    // The sets overlap: the first eight ids are part of all fifteen, and the slice from 3 to 11
    // shares five with them. Rows locked in different orders could end in a deadlock, which would
    // reject one of the six calls.
    const some = [open, open.slice(0, 8), open, open.slice(0, 8), open, open.slice(3, 11)];
    await expect(Promise.all(some.map(close))).resolves.toEqual([15, 8, 15, 8, 15, 8]);
  }
});
