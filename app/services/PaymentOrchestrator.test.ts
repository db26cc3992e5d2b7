import { afterAll, beforeEach, describe, expect, it, vi } from 'vitest';
import * as reads from '../data/orders/reads';
import * as writes from '../data/orders/writes';
import * as payments from '../data/payments/functions';
import { setCurrentTenantScope } from '../utils/authStorage';
import type { OrderableLine } from './orders/lines';
import {
  buildPosOrderPayload,
  cancelOrRefund,
  mergeCheckoutOrderResult,
  payExistingOrder,
  processCheckout,
  serializeOrderItemsCents,
} from './PaymentOrchestrator';

vi.mock('../data/orders/reads', () => ({ fetchOrderById: vi.fn() }));
vi.mock('../data/orders/writes');
vi.mock('../data/payments/functions');

const checkout = vi.mocked(payments.invokeCheckout);
const lastRequest = () => checkout.mock.lastCall?.[0];

beforeEach(() => {
  vi.resetAllMocks();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.mocked(reads.fetchOrderById).mockResolvedValue(null);
  setCurrentTenantScope({ businessId: 1, locationId: 2, stripeTestMode: true });
});

afterAll(() => {
  vi.restoreAllMocks();
});

describe('the lines of an order', () => {
  const cheese = { id: 1, name: 'Cheese', price: 0.75, price_cents: 75, quantity: 2 };
  const AMOUNTS = { item_id: 12, quantity: 2, price: 600, subTotal: 1200, salesTax: 72, total: 1272 };

  it.each<[string, OrderableLine]>([
    ['the cart', { product: { id: 12, name: 'Soup', price: 4.5 }, toppings: [cheese], quantity: 2 }],
    ['a serialised cart', { productId: 12, name: 'Soup', price: 4.5, toppings: [cheese], quantity: 2 }],
    [
      'a parked order',
      {
        _amountsInCents: true,
        price: 600,
        total: 1272,
        quantity: 2,
        product: { id: 12, name: 'Soup', price: 4.5 },
        toppings: [cheese],
      },
    ],
    [
      'an order on screen',
      {
        // Its own row id, which is no dish. Written plainly, no type would let it in.
        ...{ id: 90001 },
        productId: 12,
        name: 'Soup',
        price: 600,
        total: 1272,
        quantity: 2,
        modifiers: [{ ...cheese, price: 75 }],
      },
    ],
  ])('are the same from %s', (_, line) => {
    expect(serializeOrderItemsCents([line], 0.06)).toMatchObject([
      { ...AMOUNTS, name: 'Soup', modifiers: [{ price: 75, price_cents: 75, quantity: 2 }] },
    ]);
  });

  it('name an option that came as its id', () => {
    const [{ modifiers, price }] = serializeOrderItemsCents([
      { product: { id: 12, price: '4.50' }, toppings: ['7_Extra_hot', 'Mild', '_x'] },
    ]);
    expect(price).toBe(450);
    expect(modifiers).toMatchObject([
      { id: '7_Extra_hot', name: 'Extra_hot', group_id: '7', price: 0 },
      { id: 'Mild', name: 'Mild' },
      { name: '_x' },
    ]);
  });
});

describe('the payload of a new order', () => {
  it.each([
    ['7', 7],
    ['0', 0],
    ['A12', null],
    ['7.5', null],
    ['', null],
  ])('reads the table %o as %o', (tableNumber, expected) => {
    expect(buildPosOrderPayload({ tableNumber })).toMatchObject({ table_number: expected, location_id: 2 });
  });

  it('needs a business and a location', () => {
    setCurrentTenantScope({ locationId: null });
    expect(() => buildPosOrderPayload({})).toThrow('Active business_id and location_id are required');
  });
});

describe('a new order', () => {
  const orderPayload = buildPosOrderPayload({ businessId: 1, locationId: 5 });

  it('is parked in its own location when the checkout is refused', async () => {
    vi.mocked(writes.createOrderIdempotent).mockResolvedValue({ id: 41 });
    checkout.mockRejectedValue(new Error('declined'));
    await expect(processCheckout({ orderPayload, idempotencyKey: 'k' })).rejects.toThrow('declined');
    expect(writes.abandonOrder).toHaveBeenCalledWith({ orderId: 41, businessId: 1, locationId: 5 });
  });

  it('counts as paid whatever the answer of its checkout looks like', async () => {
    const created = { id: 41, number: 7 };
    vi.mocked(writes.createOrderIdempotent).mockResolvedValue({ order: created });
    const broken = JSON.parse('{"transaction_id": 3}');
    Object.defineProperty(broken, 'charges', {
      get() {
        throw new Error('unreadable');
      },
    });
    checkout.mockResolvedValue(broken);
    expect(await processCheckout({ orderPayload })).toMatchObject({ transactionId: 3, order: created });
    expect(writes.abandonOrder).not.toHaveBeenCalled();
  });
});

describe('paying an order that exists', () => {
  it.each([
    [{ id: 41, status: 'pending', transaction_id: 3 }, 'update_payment'],
    [{ id: 41, status: 'abandoned', transaction_id: 3 }, 'checkout'],
    [{ id: 41, status: 'pending' }, 'checkout'],
  ])('%o is a %s', async (order, action) => {
    const items = [{ product: { id: 12, price: 5 }, quantity: 1 }];
    await payExistingOrder({ order, items });
    expect(lastRequest()).toMatchObject({ action, order: { items: [{ salesTax: 0, total: 500 }] } });
    await payExistingOrder({ order });
    expect(lastRequest()).not.toHaveProperty('order');
  });

  it('keeps its key until an answer comes, and takes no failed read for a failed payment', async () => {
    const payment = { order: { id: 41 }, cashPayments: [{ amount: 500 }] };
    checkout.mockRejectedValueOnce(new Error('timeout')).mockResolvedValue({ payment_status: 'paid' });
    vi.mocked(reads.fetchOrderById).mockRejectedValue(new Error('timeout'));
    await expect(payExistingOrder(payment)).rejects.toThrow('timeout');
    expect(await payExistingOrder(payment)).toMatchObject({ order: { id: 41, payment_status: 'paid' } });
    await payExistingOrder(payment);
    const [first, second, third] = checkout.mock.calls.map(([, key]) => key);
    expect(first).toMatch(/^pay_order_41_/);
    expect(second).toBe(first);
    expect(third).not.toBe(first);
  });
});

it.each([
  [
    { status: 'draft', total: 900 },
    { status: 'succeeded' },
    { status: 'pending', payment_status: 'paid', transaction: { charged: 900, status: 'succeeded' } },
  ],
  [{ status: 'ready' }, {}, { status: 'ready', payment_status: 'authorized', transaction: { charged: 0 } }],
  [
    {
      id: 41,
      _amountsInCents: true as const,
      totalAmount: 900,
      tableNumber: 7,
      orderNumber: 3,
      status: 'pending',
    },
    { payment_status: 'paid', transaction_id: 8 },
    { number: 3, total: 900, table_number: 7, transaction_id: 8, transaction: { id: 8, charged: 900 } },
  ],
])('the order %o answered with %o', (baseOrder, checkoutResult, expected) => {
  const merged = mergeCheckoutOrderResult({ baseOrder, checkoutResult });
  expect(merged).toMatchObject(expected);
  expect(merged).not.toHaveProperty('_amountsInCents');
});

it('gives a card payment up in the mode that it was taken in', async () => {
  await cancelOrRefund({ intentId: 'pi_1' });
  expect(payments.invokeCancel).toHaveBeenCalledWith(
    expect.objectContaining({ intent_id: 'pi_1', test_mode: true }),
    undefined,
  );
  await cancelOrRefund({ orderId: '41', amountCents: 250, actionType: 'refund' });
  expect(payments.invokeRefund).toHaveBeenCalledWith(expect.objectContaining({ order_id: 41, amount: 250 }));
});
