import { afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { cut, testBackend } from '../../../local-backend/testing';
import type { AlertButton } from '../../../platform/alert';
import { HARBOR, openRestaurants, SOUP } from '../../../supabase/functions/tests/restaurant';
import { CHECKOUT, CREATE, deleteOrders, readOrders } from '../../../supabase/functions/tests/sales';
import { DOUBLE_TAP_MS } from '../../shared/doubleTap';
import { Register } from './testing/register';

const alert = vi.hoisted(() => vi.fn());
vi.mock('../../../platform/alert', () => ({ showNativeAlert: alert }));

const BREAD = { id: HARBOR + 10, name: 'Garlic Bread', price: 6 };
const TEA = { id: HARBOR + 11, name: 'Tea', price: 2.5 };
const CAKE = { id: HARBOR + 12, name: 'Cake', price: 4 };

let one: Register;
let two: Register;

beforeAll(async () => {
  await openRestaurants();
  const { db } = await testBackend();
  for (const { id, name } of [BREAD, TEA, CAKE]) {
    await db.query('insert into items (id, business_id, name) values ($1, $2, $3)', [id, HARBOR, name]);
  }
  one = await Register.open();
  two = await Register.open();
});
beforeEach(async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  alert.mockReset();
  await deleteOrders();
  for (const register of [one, two]) register.clear();
});
afterEach(async () => {
  (await testBackend()).faults.clear();
  vi.restoreAllMocks();
});

async function readOrder() {
  const orders = await readOrders();
  expect(orders).toHaveLength(1);
  return orders[0];
}

/** An order of one bread that both registers can take back. */
async function saveBread(): Promise<number> {
  one.add(BREAD);
  await one.save();
  return (await readOrder()).id;
}

const REWRITE = 'rpc/rewrite_pos_order';
const OF_BOTH = { dishes: '1 Garlic Bread, 1 Soup, 1 Tea', total: 1431 };

it('sends a change whose answer got lost again without undoing what another register did since', async () => {
  const id = await saveBread();
  await one.takeBack(id);
  one.add(TEA);
  await cut({ kind: 'lose-answer', target: REWRITE });
  await one.save();
  expect(one.told).toMatch('sync when reconnected');

  await two.takeBack(id);
  two.add(SOUP);
  await two.save();
  await one.restart();
  expect(await one.sync()).toEqual({ syncedCount: 1, remainingCount: 0 });
  expect(await readOrder()).toMatchObject(OF_BOTH);
});

it.each([
  ['save', (register: Register) => register.save(), { status: 'abandoned' }],
  ['send to the kitchen', (register: Register) => register.payLater(), { status: 'pending' }],
])('keeps the dishes of both registers that %s one order at the same moment', async (_, act, expected) => {
  const id = await saveBread();
  await one.takeBack(id);
  await two.takeBack(id);
  one.add(TEA);
  two.add(SOUP);
  await Promise.all([act(one), act(two)]);
  expect(alert).toHaveBeenCalledOnce();
  const [late, done] = one.isCartEmpty ? [two, one] : [one, two];
  expect([late.isCartEmpty, done.isCartEmpty]).toEqual([false, true]);
  await act(late);
  expect(late.isCartEmpty).toBe(true);
  expect(await readOrder()).toMatchObject({ ...OF_BOTH, ...expected });
});

it.each([1, 2])(
  'is changed after a restart although a full device forgot %i of its tries',
  async (forgotten) => {
    const full = await Register.open();
    full.add(BREAD);
    await cut({ kind: 'refuse', target: CHECKOUT, status: 409, times: 9 });
    await full.pay();
    full.fillDisk();
    for (let count = 0; count < forgotten; count += 1) {
      full.add(TEA);
      await full.pay();
    }
    await full.restart();
    full.add(SOUP);
    await full.save();
    expect(await readOrder()).toMatchObject({ status: 'abandoned', dishes: '1 Garlic Bread, 1 Soup' });
  },
);

it('is paid with the tip that the order came with', async () => {
  const id = await saveBread();
  const { db } = await testBackend();
  await db.query('update orders set tip = 200, total = total + 200 where id = $1', [id]);
  await one.takeBack(id);
  one.add(TEA);
  await one.pay();
  expect(await readOrder()).toMatchObject({ payment_status: 'paid', tip: 200, total: 1101 });
});

/** A request to a procedure gets stuck on its way. It arrives when the returned function is called. */
function holdBack(procedure: string, passing = 0) {
  const send = globalThis.fetch;
  let stuck: (() => Promise<Response>) | null = null;
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (to, init) => {
    const isMeant = !stuck && typeof to === 'string' && to.endsWith(procedure);
    if (!isMeant || passing-- > 0) return send(to, init);
    stuck = () => send(to, { ...init, signal: null });
    throw new TypeError('Network request failed');
  });
  return async (status = 200) => expect(await stuck?.()).toMatchObject({ status });
}

it.each([
  ['saved', (register: Register) => register.save(), { status: 'abandoned' }],
  ['sent to the kitchen', (register: Register) => register.payLater(), { status: 'pending' }],
])('leaves an order that was %s as it is when its first request arrives late', async (_, act, expected) => {
  one.add(BREAD);
  const arrive = holdBack('create_pos_order_idempotent');
  await one.pay('card');
  one.add(SOUP);
  await act(one);
  await arrive();
  expect(await readOrder()).toMatchObject({ ...expected, dishes: '1 Garlic Bread, 1 Soup' });
});

it('keeps a cake that a stuck merge of two registers does not know', async () => {
  const id = await saveBread();
  await one.takeBack(id);
  one.add(TEA);
  await cut({ kind: 'lose-request', target: REWRITE });
  await one.save();
  const addElsewhere = async (dish: typeof BREAD) => {
    await two.takeBack(id);
    two.add(dish);
    await two.save();
  };
  await addElsewhere(SOUP);
  const arrive = holdBack('rewrite_pos_order', 1);
  await one.sync();
  await addElsewhere(CAKE);
  await one.sync();
  await arrive();
  expect(await readOrder()).toMatchObject({ dishes: '1 Cake, 1 Garlic Bread, 1 Soup, 1 Tea' });
});

it('can be paid without a dish that was added elsewhere after the payment got lost', async () => {
  const id = await saveBread();
  await one.takeBack(id);
  await cut({ kind: 'lose-request', target: CHECKOUT });
  await one.pay();
  await two.takeBack(id);
  two.add(TEA);
  await two.save();
  expect(await one.charge()).toBe(false);
  one.change(1, -1);
  expect(await one.charge()).toBe(true);
  await one.pay();
  expect(await readOrder()).toMatchObject({ payment_status: 'paid', dishes: '1 Garlic Bread' });
});

describe('a cart whose order was paid at another register', () => {
  it.each([
    ['charged', (register: Register) => register.charge()],
    ['saved', (register: Register) => register.save()],
    ['sent to the kitchen', (register: Register) => register.payLater()],
    ['paid', (register: Register) => register.pay()],
  ])('keeps what that one has not got when it is %s', async (_, act) => {
    const id = await saveBread();
    await one.takeBack(id);
    one.add(TEA, TEA);
    await two.takeBack(id);
    await two.pay();
    await act(one);
    expect(alert).toHaveBeenCalledExactlyOnceWith(
      'Order Has Changed',
      expect.stringMatching(/already paid.*in the cart/),
      expect.anything(),
    );
    expect(await one.charge()).toBe(true);
    await one.pay();
    expect(await readOrders()).toMatchObject([
      { id, dishes: '1 Garlic Bread', paid: 636 },
      { dishes: '2 Tea', paid: 530 },
    ]);
  });
});

it('does not take an added dish for paid when nobody answers whether it is', async () => {
  const id = await saveBread();
  await one.takeBack(id);
  one.add(TEA);
  await two.takeBack(id);
  await two.pay();
  await cut({ kind: 'lose-request', target: REWRITE });
  expect(await one.charge()).toBe(false);
  expect(one.told).toBe('There is no connection.');
  expect(await one.charge()).toBe(false);
  expect(one.lines).toMatchObject([{ quantity: 1 }]);
});

it('goes on whole when the order that was taken back is cancelled while its guest pays', async () => {
  const id = await saveBread();
  await one.takeBack(id);
  one.add(TEA);
  await two.deleteSaved(id);
  await one.pay();
  expect(alert).toHaveBeenCalledOnce();
  expect(await readOrders()).toMatchObject([
    { id, status: 'cancelled' },
    { dishes: '1 Garlic Bread, 1 Tea', paid: 901 },
  ]);
});

it.each([
  [
    'changed',
    async (register: Register, id: number) => {
      await register.takeBack(id);
      register.add(SOUP);
      await register.save();
    },
    { status: 'abandoned', dishes: '1 Garlic Bread, 1 Soup', paid: null },
  ],
  [
    'changed for the same money',
    async (register: Register, id: number) => {
      await register.takeBack(id);
      register.emptyLines();
      register.addNoted(BREAD, 'no garlic');
      await register.save();
    },
    { status: 'abandoned', dishes: '1 Garlic Bread', paid: null },
  ],
  ['collected', (register: Register, id: number) => register.collect(id), { paid: 636 }],
])(
  'books cash that was taken without a network after another register has %s the order',
  async (_, act, left) => {
    one.add(BREAD);
    await one.pay('card');
    const [{ id }] = await readOrders();
    const arrive = holdBack('functions/v1/checkout');
    await one.pay();
    await act(two, id);
    expect(await one.sync()).toEqual({ syncedCount: 1, remainingCount: 0 });
    expect(alert).toHaveBeenCalledOnce();
    const books = [
      { id, ...left },
      { dishes: '1 Garlic Bread', paid: 636, charges: 1 },
    ];
    expect(await readOrders()).toMatchObject(books);
    await arrive(400);
    expect(await readOrders()).toMatchObject(books);
  },
);

it('books cash that was taken without a network after the parked order was deleted', async () => {
  one.add(BREAD);
  await one.pay('card');
  await two.deleteSaved((await readOrder()).id);
  await cut({ kind: 'lose-request', target: CREATE });
  await one.pay();
  expect(await one.sync()).toEqual({ syncedCount: 1, remainingCount: 0 });
  expect(await readOrders()).toMatchObject([
    { status: 'cancelled', paid: null },
    { dishes: '1 Garlic Bread', paid: 636 },
  ]);
});

describe('an order that a refused payment has parked and another register has taken up', () => {
  beforeEach(async () => {
    one.add(BREAD, TEA);
    await cut({ kind: 'refuse', target: CHECKOUT, status: 409 });
    await one.pay();
    await two.takeBack((await readOrder()).id);
    two.add(SOUP);
    await two.save();
  });

  it.each([
    ['saved', (register: Register) => register.save(), { status: 'abandoned' }],
    ['paid', (register: Register) => register.pay(), { status: 'pending', payment_status: 'paid' }],
  ])('is %s with the dishes of both', async (_, act, expected) => {
    await act(one);
    expect(alert).toHaveBeenCalledOnce();
    expect(await readOrder()).toMatchObject({ ...OF_BOTH, status: 'abandoned' });
    await act(one);
    expect(one.isCartEmpty).toBe(true);
    expect(await readOrder()).toMatchObject({ ...OF_BOTH, ...expected });
  });

  it('stays as it is when its guest has paid in cash without a network', async () => {
    await cut({ kind: 'lose-request', target: CREATE });
    await one.pay();
    expect(one.isCartEmpty).toBe(true);
    for (let time = 0; time < 2; time += 1) await one.sync();
    expect(alert).toHaveBeenCalledOnce();
    expect(await readOrders()).toMatchObject([
      { ...OF_BOTH, status: 'abandoned' },
      { dishes: '1 Garlic Bread, 1 Tea', total: 901, payment_status: 'paid' },
    ]);
  });

  it('is charged for the dishes of both', async () => {
    expect(await one.charge()).toBe(false);
    expect(await one.charge()).toBe(true);
    await one.pay();
    expect(await readOrder()).toMatchObject({ ...OF_BOTH, payment_status: 'paid' });
    expect(alert).toHaveBeenCalledOnce();
  });
});

it.each([
  ['paid', (register: Register) => register.pay(), { payment_status: 'paid' }],
  ['saved', (register: Register) => register.save(), { status: 'abandoned' }],
])('can be %s when its only dish was replaced after a refused payment', async (_, act, expected) => {
  await one.takeBack(await saveBread());
  await cut({ kind: 'refuse', target: CHECKOUT, status: 409 });
  await one.pay();
  one.emptyLines();
  one.add(SOUP);
  expect(await one.charge()).toBe(true);
  await act(one);
  expect(alert).not.toHaveBeenCalled();
  expect(await readOrder()).toMatchObject({ ...expected, dishes: '1 Soup' });
});

it('says nothing when another register has sent the order again as it was', async () => {
  const id = await saveBread();
  await one.takeBack(id);
  await two.takeBack(id);
  await two.save();
  expect(await one.charge()).toBe(true);
  one.add(TEA);
  await one.pay();
  expect(alert).not.toHaveBeenCalled();
  expect(await readOrder()).toMatchObject({ payment_status: 'paid', dishes: '1 Garlic Bread, 1 Tea' });
});

describe('an order whose way to the guest both registers know', () => {
  const guest = (id: number, address: string) => ({ selectedCustomer: { id: HARBOR + id, address } });
  const ANN = { orderType: 'delivery', ...guest(1, '1 Oak St') };
  const BOB = { orderType: 'delivery', ...guest(2, '5 Bay Rd') };
  const AT_SEVEN = { orderTiming: 'later', fulfillmentTime: '2031-05-06T19:00:00.000Z' } as const;

  const readHandover = async () => {
    const { db } = await testBackend();
    const { rows } = await db.query(
      `select o.fulfillment_type as type, o.customer_id - $1 as guest, f.address, o.table_number as "table",
         o.scheduled_time as time, f.instructions as note
       from orders o join "orderFulfillment" f on f.order_id = o.id where o.business_id = $1 order by o.id`,
      [HARBOR],
    );
    return rows[0];
  };

  beforeAll(async () => {
    const { db } = await testBackend();
    for (const [id, name] of ['Ann', 'Bob'].entries()) {
      await db.query('insert into customers (id, business_id, name, phone) values ($1, $2, $3, $4)', [
        HARBOR + id + 1,
        HARBOR,
        name,
        '555-0100',
      ]);
    }
  });

  it.each([
    ['the other street', ANN, guest(1, '2 Elm St'), {}, { guest: 1, address: '2 Elm St' }],
    ['the other table', { orderType: 'dine-in', tableNumber: '4' }, { tableNumber: '7' }, {}, { table: 7 }],
    ['the other time', ANN, AT_SEVEN, {}, { time: new Date(AT_SEVEN.fulfillmentTime) }],
    ['no time, if it is in haste now', { ...ANN, ...AT_SEVEN }, { orderTiming: 'asap' }, {}, { time: null }],
    ['the other note', ANN, { deliveryInstructions: 'Ring twice' }, {}, { note: 'Ring twice' }],
    ['the other kind', { orderType: 'Pickup' }, BOB, {}, { type: 'delivery', guest: 2, address: '5 Bay Rd' }],
    [
      'the other guest, though the former one moved here',
      ANN,
      BOB,
      guest(1, '3 Low St'),
      { guest: 2, address: '5 Bay Rd' },
    ],
    [
      'the other street, beside a note from here',
      ANN,
      guest(1, '2 Elm St'),
      { deliveryInstructions: 'Ring twice' },
      { address: '2 Elm St', note: 'Ring twice' },
    ],
    [
      'the other note, beside a guest from here',
      {},
      { deliveryInstructions: 'Nut allergy' },
      guest(1, '1 Oak St'),
      { guest: 1, note: 'Nut allergy' },
    ],
    [
      'the other guest, beside a note from here',
      {},
      guest(1, '1 Oak St'),
      { deliveryInstructions: 'Nut allergy' },
      { guest: 1, note: 'Nut allergy' },
    ],
    [
      'its own street where both have changed it',
      ANN,
      guest(1, '2 Elm St'),
      guest(1, '3 Low St'),
      { address: '3 Low St' },
    ],
  ] as const)('is paid with %s', async (_, before, theirs, mine, expected) => {
    one.add(BREAD);
    one.arrange(before);
    await one.save();
    const { id } = await readOrder();
    for (const register of [one, two]) await register.takeBack(id);
    await two.save();
    expect(await one.charge()).toBe(true);
    expect(alert).not.toHaveBeenCalled();

    one.arrange(mine);
    await two.takeBack(id);
    two.arrange(theirs);
    await two.save();
    expect(await one.charge()).toBe(false);
    expect(alert).toHaveBeenCalledOnce();
    expect(await one.charge()).toBe(true);
    await one.pay();
    expect(await readHandover()).toMatchObject(expected);
  });

  /** Both registers have taken back an order for a guest. */
  async function saveForGuest(settings: Parameters<Register['arrange']>[0] = ANN) {
    one.add(BREAD);
    one.arrange(settings);
    await one.save();
    const { id } = await readOrder();
    for (const register of [one, two]) await register.takeBack(id);
    await one.restart();
  }
  async function sendToElmSt() {
    two.arrange(guest(1, '2 Elm St'));
    await two.save();
  }

  it.each([
    [
      'without a look at it',
      async () => {
        await sendToElmSt();
        await one.payLater();
        expect(alert).toHaveBeenCalledExactlyOnceWith(
          'Order Has Changed',
          expect.stringMatching(/: Address\./),
          expect.anything(),
        );
        await one.payLater();
      },
    ],
    [
      'after it had waited for the network',
      async () => {
        await cut({ kind: 'lose-request', target: REWRITE });
        await one.payLater();
        await sendToElmSt();
        await one.sync();
      },
    ],
    [
      'after a payment was refused',
      async () => {
        one.arrange(guest(1, '3 Low St'));
        await cut({ kind: 'refuse', target: CHECKOUT, status: 409 });
        await one.pay('card');
        await two.takeBack((await readOrder()).id);
        await sendToElmSt();
        expect(await one.charge()).toBe(false);
        await one.payLater();
      },
    ],
    [
      'after an answer got lost',
      async () => {
        one.arrange(guest(1, '3 Low St'));
        await cut({ kind: 'lose-answer', target: REWRITE });
        await one.pay('card');
        await two.takeBack((await readOrder()).id);
        await sendToElmSt();
        await one.pay('card');
        await one.payLater();
      },
    ],
  ])('is sent to the newest street %s', async (_, act) => {
    await saveForGuest();
    await act();
    expect(one.isCartEmpty).toBe(true);
    expect(await readHandover()).toMatchObject({ type: 'delivery', guest: 1, address: '2 Elm St' });
  });

  it.each([
    ['names a street', ANN, () => one.arrange(guest(1, '2 Elm St')), [/too late: Address\./]],
    [
      'names a street beside a new dish',
      ANN,
      () => {
        one.arrange(guest(1, '2 Elm St'));
        one.add(TEA);
      },
      [/are order/, /too late: Address\./],
    ],
    ['says nothing of a street that is the same', ANN, () => one.arrange(guest(1, '1 Oak St')), []],
    [
      'says nothing of a guest without a name',
      { ...ANN, selectedCustomer: { address: '1 Oak St' } },
      () => {},
      [],
    ],
  ])('%s that reaches a paid order only after an outage', async (_, before, change, told) => {
    await saveForGuest(before);
    change();
    await cut({ kind: 'lose-request', target: REWRITE });
    await one.payLater();
    await two.pay();
    await one.sync();
    expect(alert.mock.calls.map(([, text]) => text)).toEqual(told.map((text) => expect.stringMatching(text)));
    expect(await readHandover()).toMatchObject({ address: '1 Oak St' });
  });
});

describe('an order that is to take the place of the one in the cart', () => {
  let others: number[];
  beforeEach(async () => {
    for (const dish of [BREAD, CAKE]) {
      two.add(dish);
      await two.save();
    }
    others = (await readOrders()).map(({ id }) => id);
  });
  /** Once they have read the question. */
  const answerWith = (position: number) =>
    alert.mockImplementationOnce((_title, _text, buttons: AlertButton[]) => {
      setTimeout(() => buttons[position].onPress?.(), DOUBLE_TAP_MS + 50);
    });

  it.each([
    ['new dishes', async () => one.add(TEA)],
    [
      'dishes that were added to one that was taken back',
      async () => {
        await one.takeBack(others[0]);
        one.add(TEA);
      },
    ],
    [
      'dishes whose payment got no answer',
      async () => {
        one.add(TEA);
        await cut({ kind: 'lose-request', target: CHECKOUT });
        await one.pay('card');
      },
    ],
  ])('replaces %s only once staff agree', async (_, fill) => {
    await fill();
    const { totalCents } = one;
    answerWith(0);
    await expect(one.takeBack(others[1])).rejects.toThrow('not taken back');
    expect(one.totalCents).toBe(totalCents);
    answerWith(1);
    await one.takeBack(others[1]);
    expect(one.totalCents).toBe(424);
  });

  it('does so at once when the cart has nothing that is not saved', async () => {
    await one.takeBack(others[0]);
    await one.takeBack(others[1]);
    one.emptyLines();
    await one.takeBack(others[0]);
    expect(alert).not.toHaveBeenCalled();
  });
});
