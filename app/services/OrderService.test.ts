import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { storage } from '../../platform/storage';
import { answerWith, refusal, sentTo } from '../data/testing';
import type { CartLine } from '../store/cart/types';
import { resetCurrentTenantScope, setCurrentTenantScope } from '../utils/authStorage';
import type { RestoredOrderOptions } from './orders/rewriteOrder';
import { orderService } from './OrderService';

vi.mock('./supabase/client', async () => (await import('../data/testing')).recordingClient);
const { capture } = vi.hoisted(() => ({ capture: vi.fn() }));
vi.mock('./checkout/paying/capture', () => ({ captureOrderPayment: capture }));

const line = (changes: object = {}): CartLine => ({
  id: 'a',
  product: { id: '7', name: 'Pizza', price: 12.5 },
  toppings: [],
  quantity: 1,
  instructions: '',
  specialInstructions: '',
  ...changes,
});
const orderRow = { id: 5, business_id: 1, location_id: 3, status: 'pending' };

beforeEach(() => {
  setCurrentTenantScope({ businessId: 1, locationId: 3 });
  answerWith(() => [orderRow]);
});
afterEach(resetCurrentTenantScope);

describe('the rows of cart lines', () => {
  const findOption = (id: string) => (id === '8_Large' ? { name: 'Large', price: 1.5 } : null);
  it.each<[string, object, object]>([
    ['dollars', {}, { item_id: 7, name: 'Pizza', price: 1250, total: 1250, modifiers: null }],
    ['cents', { _amountsInCents: true, price: 1250.4 }, { price: 1250 }],
    ['no quantity', { quantity: 0 }, { quantity: 1 }],
    [
      'an option taken twice',
      { quantity: 2, toppings: [{ name: 'Cheese', price_cents: 75, quantity: 2, modifier_id: 8 }] },
      { price: 1400, subTotal: 2800, modifiers: [{ price: 75, price_cents: 75, quantity: 2, group_id: 8 }] },
    ],
    [
      "a menu option's id",
      { toppings: ['8_Large', '8_Gone'] },
      {
        price: 1400,
        modifiers: [
          { id: '8_Large', name: 'Large', price: 150, group_id: '8' },
          { id: '8_Gone', name: 'Gone', price: 0 },
        ],
      },
    ],
    [
      'a typed option',
      { toppings: ['2* Olives'] },
      { price: 1250, modifiers: [{ id: null, name: 'Olives' }] },
    ],
  ])('with %s', (_what, changes, row) => {
    expect(orderService.buildOrderItemsRows(5, [line(changes)], null, findOption)).toMatchObject([row]);
  });

  it('take the amount that the cashier saw', () => {
    const rows = orderService.buildOrderItemsRows('5', [line()], () => 9.99);
    expect(rows).toMatchObject([{ order_id: 5, price: 1250, subTotal: 999, total: 999 }]);
  });
});

describe('a parked order that is paid', () => {
  const finalize = (options: RestoredOrderOptions = {}, table: string | null = null, lines = [line()]) =>
    orderService.finalizeRestoredOrderBeforePayment(
      5,
      lines,
      { subTotal: 12.5, tax: 0.75, total: 13.25 },
      null,
      null,
      table,
      options,
    );

  const sentContent = () => sentTo('rpc/rewrite_pos_order').map(({ body }) => body);

  it('is left alone when the cart is empty', async () => {
    await expect(finalize({}, null, [])).rejects.toThrow('Cannot finalize order with an empty cart.');
    expect(sentContent()).toEqual([]);
  });

  it('changes in one request, and only in what the cart says', async () => {
    expect(await finalize()).toMatchObject({ id: 5, _amountsInCents: true });
    const items = [expect.objectContaining({ price: 1250 })];
    expect(sentContent()).toEqual([
      {
        p_order_id: 5,
        p_payload: { business_id: 1, location_id: 3, salesTax: 75, items },
        p_idempotency_key: expect.any(String),
      },
    ]);
  });

  it('takes over fees, customer, place and time', async () => {
    const scheduledTime = '2027-03-02T19:00:00Z';
    await finalize(
      {
        serviceFee: 0.5,
        processingFeeCents: 29.6,
        fulfillmentType: 'Delivery',
        instructions: '',
        customer: { id: 4, name: 'Ann', phone: '' },
        deliveryAddress: '1 Pier Rd',
        deliveryFeeCents: 300,
        scheduledTime,
        targetStatus: 'pending',
      },
      'terrace',
    );
    expect(sentContent()[0]).toMatchObject({
      p_payload: {
        serviceFee: 50,
        processing_fee_cents: 30,
        fulfillment_type: 'delivery',
        instructions: null,
        customer_id: 4,
        customer: { name: 'Ann', email: null, phone: null },
        delivery_address: '1 Pier Rd',
        delivery_fee: 300,
        scheduled_time: scheduledTime,
        status: 'pending',
        table_number: null,
      },
    });
  });
});

describe('a status change', () => {
  it('ends the delivery of a cancelled order, and stands when the order can’t be read again', async () => {
    answerWith(({ target, method }) => {
      if (target === 'orders' && method === 'GET') return refusal('57014', 500);
      return target === 'orders' ? [{ ...orderRow, status: 'cancelled' }] : [];
    });
    expect(await orderService.updateOrderStatus(5, 'cancelled')).toMatchObject({ status: 'cancelled' });
    expect(sentTo('orders', 'PATCH')[0].body).toEqual({ status: 'cancelled' });
    expect(sentTo('delivery_assignments')).not.toEqual([]);

    await orderService.updateOrderStatus(5, 'ready');
    expect(sentTo('delivery_assignments')).toHaveLength(1);
  });
});

describe('the capture of a completed order', () => {
  it.each<[string, Parameters<typeof orderService.finalizeOrderPayment>[2], object]>([
    ['a tip', { tip: 2.5 }, { tipCents: 250, previousStatus: 'ready' }],
    ['a bare tip', '2.5', { tipCents: 250 }],
    ['a negative tip', { tip: -1, previousStatus: 'pending' }, { tipCents: 0, previousStatus: 'pending' }],
  ])('takes %s', async (_what, options, sent) => {
    await orderService.finalizeOrderPayment(5, 9, options);
    expect(capture).toHaveBeenCalledWith(expect.objectContaining({ orderId: 5, transactionId: 9, ...sent }));
  });

  it('sends no tip when none was asked for, and passes a failure on', async () => {
    await orderService.finalizeOrderPayment(5, 9);
    expect(capture.mock.calls[0][0]).not.toHaveProperty('tipCents');
    capture.mockRejectedValueOnce(new Error('Declined'));
    await expect(orderService.finalizeOrderPayment(5, 9)).rejects.toThrow('Declined');
  });
});

describe('a driver', () => {
  it.each([
    ['an order of another location', [], 'Order not found in the active location.'],
    ['a draft', [{ ...orderRow, status: 'draft' }], 'Cannot assign driver to order in "Draft" status.'],
  ])('gets no %s', async (_what, rows, message) => {
    answerWith(() => rows);
    await expect(orderService.assignDriverToOrder(5, 2)).rejects.toThrow(message);
    expect(sentTo('rpc/assign_delivery_driver')).toEqual([]);
  });

  it('shows in the stored delivery list, which nobody else starts', async () => {
    const key = 'deliveryOrders:1:3';
    await orderService.assignDriverToOrder(5, 2);
    expect(await storage.getItem(key)).toBeNull();
    await storage.setItem(key, JSON.stringify([{ id: 5 }, { id: 6 }]));
    await orderService.unassignDriverFromOrder(5);
    await orderService.removeFromDeliveryCache(6);
    expect(await orderService.loadDeliveryOrdersFromCache()).toMatchObject([{ id: 5, status: 'pending' }]);
  });
});
