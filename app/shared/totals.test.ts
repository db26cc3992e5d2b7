import { describe, expect, it } from 'vitest';
import { computeOrderTotals, lineTotalCents, type PricedLine } from './totals';

describe('a line', () => {
  it.each<[string, PricedLine | null, number]>([
    [
      'counts modifiers for each unit',
      { quantity: 2, price_cents: 250, modifiers: [{ price_cents: 50 }] },
      600,
    ],
    [
      'ignores negative prices and unreadable modifiers',
      {
        quantity: 3,
        price: 250,
        toppings: [{ price: 50, quantity: 2 }, { price_cents: -20 }, 'Ketchup', null],
      },
      1050,
    ],
    ['prefers the price in cents, even 0', { price_cents: 0, price: 500 }, 0],
    ['rounds its quantity', { quantity: 2.5, price: '100' }, 300],
    ['has at least one unit', { quantity: -3, price: 100 }, 100],
    ['costs nothing when missing', null, 0],
  ])('%s', (_, line, cents) => {
    expect(lineTotalCents(line)).toBe(cents);
  });

  it('takes other modifiers in place of its own', () => {
    const line = { price_cents: 100, modifiers: [{ price_cents: 50 }] };
    expect(lineTotalCents(line, [{ price_cents: 7 }])).toBe(107);
    expect(lineTotalCents(line, [])).toBe(100);
  });
});

describe('an order', () => {
  it('adds tax on the discounted subtotal, then fees and tip', () => {
    const input = {
      items: [{ price_cents: 1000, quantity: 2 }],
      taxRatePercent: 10,
      discountCents: 500,
      deliveryFeeCents: 300,
      serviceFeeCents: 20,
      processingFeeCents: 41,
      tipCents: '200',
    };
    expect(computeOrderTotals(input)).toEqual({
      subTotalCents: 2000,
      discountCents: 500,
      taxableCents: 1500,
      salesTaxCents: 150,
      deliveryFeeCents: 300,
      serviceFeeCents: 20,
      processingFeeCents: 41,
      tipCents: 200,
      totalCents: 2211,
    });
  });

  it.each([
    [1999, 6.625, 132],
    [400, 8.875, 36],
    [1000, 'none', 0],
  ])('of %d cents at %s %% is taxed %d', (price_cents, taxRatePercent, tax) => {
    expect(computeOrderTotals({ items: [{ price_cents }], taxRatePercent }).salesTaxCents).toBe(tax);
  });

  it('is never discounted below zero nor raised by a negative discount', () => {
    const order = { items: [{ price_cents: 500 }], taxRatePercent: 10, tipCents: 100 };
    expect(computeOrderTotals({ ...order, discountCents: 900 }).totalCents).toBe(100);
    expect(computeOrderTotals({ ...order, discountCents: -900 }).totalCents).toBe(650);
    expect(computeOrderTotals().totalCents).toBe(0);
  });
});
