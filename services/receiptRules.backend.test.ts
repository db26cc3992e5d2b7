import { randomUUID } from 'node:crypto';
import { expect, test } from 'vitest';
import { ORDER_FULL_SELECT } from '../app/data/orders/selects';
import { transformOrder } from '../app/services/orders/transformOrder';
import type { OrderRecord } from '../app/services/orders/types';
import { Cashier, HARBOR, openRestaurants } from '../supabase/functions/tests/restaurant';
import { resolveReceiptPaymentStatus } from './receiptPayment';

test('a reprint follows what was refunded since', async () => {
  await openRestaurants();
  const cashier = await Cashier.signIn(HARBOR);
  const { order, transaction } = await cashier.heldOrder(2500);
  const statusAfter = async (step: string, request: object = {}) => {
    await cashier.call(step, { order_id: order, transaction_id: transaction, ...request }, randomUUID());
    const { data } = await cashier.client
      .from('orders')
      .select<string, OrderRecord>(ORDER_FULL_SELECT)
      .eq('id', order)
      .single();
    return resolveReceiptPaymentStatus(transformOrder(data));
  };
  expect(await statusAfter('capture')).toBe('paid');
  expect(await statusAfter('refund', { amount: 500 })).toBe('paid');
  expect(await statusAfter('refund')).toBe('refunded');
});
