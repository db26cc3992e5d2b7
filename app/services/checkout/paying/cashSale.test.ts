import { expect, it } from 'vitest';
import { storage } from '../../../../platform/storage';
import { findLeftCashSales, forgetCashSale, sendPayment } from './cashSale';

it('drops the record of an older app with its own payment only', async () => {
  const older = { orderId: 5, orderKey: 'first', receivedCents: 2000, changeCents: 460 };
  await storage.setItem('unread-cash-sale:last', JSON.stringify(older));
  const pay = async (key: string) => {
    await sendPayment({ orderId: 5, key, cashPayments: [{ amount: 1540 }] }, async () => {});
    await forgetCashSale();
  };
  await pay('second');
  expect(await findLeftCashSales()).toEqual([older]);
  await pay('first');
  expect(await findLeftCashSales()).toEqual([]);
});
