import { beforeEach, describe, expect, it, vi } from 'vitest';
import { answerWith, refusal } from '../data/testing';
import { paymentService } from './PaymentService';

vi.mock('./supabase/client', async () => (await import('../data/testing')).recordingClient);

beforeEach(() => {
  answerWith(() => []);
});

describe('calculateBackendCompatibleTotal', () => {
  it.each([0.1, 10, '10'])('takes the tax rate %s for ten percent', (taxRate) => {
    const items = [{ price: 4, quantity: 2 }];
    expect(paymentService.calculateBackendCompatibleTotal(items, taxRate, 2, 0.5, 1, 1, 0.3)).toMatchObject({
      subTotalCents: 800,
      discountCents: 100,
      taxableCents: 700,
      salesTaxCents: 70,
      totalCents: 1150,
      total: 11.5,
    });
  });

  it.each([
    ['a cart line', { product: { price: 4 }, quantity: 2, toppings: [{ price: 0.5, quantity: 2 }] }, 1000],
    ['an order line in cents', { _amountsInCents: true, price: 400, modifiers: [{ price_cents: 50 }] }, 450],
    ['a modifier given by name', { price: 4, modifiers: ['No onions'] }, 400],
  ])('prices %s', (_, item, subTotalCents) => {
    expect(paymentService.calculateBackendCompatibleTotal([item])).toMatchObject({ subTotalCents });
  });

  it('never lets a discount exceed the subtotal', () => {
    const totals = paymentService.calculateBackendCompatibleTotal([{ price: 4 }], 1, 0, 0, 9);
    expect(totals).toMatchObject({ discountCents: 400, taxableCents: 0, totalCents: 0 });
  });
});

it('raises a failed read of charges, which would otherwise count as none', async () => {
  answerWith(() => refusal('42501', 403));
  await expect(paymentService.getChargesForTransactions([5])).rejects.toMatchObject({ code: '42501' });
  await expect(paymentService.getChargesForOrder(5)).rejects.toMatchObject({ code: '42501' });
  expect(await paymentService.getPaymentMethodsForTransactions([5])).toEqual(new Map());
  expect(await paymentService.getTransactionSummary(5)).toBeNull();
});

it('groups charges by transaction and names the method that still stands', async () => {
  const charge = (id: number, transaction_id: number, status = 'succeeded') => ({
    id,
    transaction_id,
    status,
    amount: '1250',
    payment_method: `method-${id}`,
    processor_merchant_id: '',
  });
  answerWith(() => [charge(1, 5), charge(2, 6), charge(3, 5, 'voided')]);
  const charges = await paymentService.getChargesForTransactions([5, 6]);
  expect([5, 6].map((id) => charges.get(id)?.map((each) => each.id))).toEqual([[1, 3], [2]]);
  expect(charges.get(5)?.[0]).toMatchObject({
    amount: 1250,
    amountDollars: 12.5,
    formattedAmount: '$12.50',
    refunded: 0,
    livemode: false,
    processor_merchant_id: null,
  });
  expect(await paymentService.getPaymentMethodsForTransactions([5, 6])).toEqual(
    new Map([
      [5, 'method-1'],
      [6, 'method-2'],
    ]),
  );
});
