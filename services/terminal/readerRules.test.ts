import { expect, it } from 'vitest';
import { buildReaderDisplayCart, type ReaderCart, type ReaderCartLine } from './displayCart';
import {
  buildCollectPaymentMethodParams,
  extractTerminalTipCents,
  isSmartScreenReader,
  supportsOnReaderTipping,
} from './readerRules';

it.each([
  ['stripeS710', true, true],
  ['wisePad3', false, true],
  ['stripeM2', false, false],
  [undefined, false, false],
])('a reader of the model %s has a screen: %s, asks for tips: %s', (deviceType, hasScreen, hasTips) => {
  expect(isSmartScreenReader({ deviceType })).toBe(hasScreen);
  expect(supportsOnReaderTipping({ deviceType })).toBe(hasTips);
});

it.each<[string, ReaderCartLine, Partial<ReaderCart>, number]>([
  ['of the cart', { itemTotal: 12.5 }, {}, 1250],
  ['marked as cents', { itemTotal: 1250, _amountsInCents: true }, {}, 1250],
  ['of an order', { productId: 4, total: 1250 }, {}, 1250],
  ['of an order without its tax', { productId: 4, price: 500, quantity: 2, total: 1100 }, {}, 1000],
  ['whose dish has left the menu', { productId: null, total: 1250 }, {}, 1250],
  ['with dollars only', { total: 12.5 }, {}, 1250],
  ['with options', { price: 4, quantity: 2, toppings: [{ price_cents: 50, quantity: 2 }] }, {}, 1000],
  [
    'with an option by id',
    { product: { price: 4 }, modifiers: ['dip_Aioli'] },
    { getToppingById: () => ({ price: 0.75 }) },
    475,
  ],
  ['priced by its host', { itemTotal: 1 }, { getLineTotal: () => 9.99 }, 999],
  ['whose host gives up', { itemTotal: 1 }, { getLineTotal: () => Number.NaN }, 100],
  ['below nothing', { itemTotal: -3 }, {}, 0],
])('shows the amount of a line %s', (_, line, cart, amount) => {
  expect(buildReaderDisplayCart({ ...cart, items: [line] }).lineItems[0]?.amount).toBe(amount);
});

it('shows the customer lines, fees, tax and the total that is charged', () => {
  const cart = buildReaderDisplayCart({
    items: [
      { product: { name: 'P'.repeat(70) }, itemTotal: 20, quantity: 2 },
      { name: '  ', itemTotal: 1 },
      { name: 'Broken', quantity: 'two' },
    ],
    deliveryFeeCents: 300,
    serviceFeeCents: 100,
    processingFeeCents: 30,
    taxCents: 120,
    currency: 'USD',
  });
  expect(cart).toEqual({
    currency: 'usd',
    tax: 120,
    total: 2650,
    lineItems: [
      { displayName: 'P'.repeat(60), quantity: 2, amount: 2000 },
      { displayName: 'Item', quantity: 1, amount: 100 },
      { displayName: 'Delivery Fee', quantity: 1, amount: 300 },
      { displayName: 'Service & Card Fee', quantity: 1, amount: 130 },
    ],
  });
});

it.each([
  [{ totalCents: 2500, taxCents: 200 }, 2500, ['Order Payment', 2300]],
  [{ totalCents: 2500, processingFeeCents: 30 }, 2500, ['Card Processing Fee', 30]],
  [{ totalCents: 1999, items: [{ name: 'Pizza', itemTotal: 24 }] }, 1999, ['Pizza', 2400]],
])('shows the given total of %o', (input, total, [displayName, amount]) => {
  expect(buildReaderDisplayCart(input)).toMatchObject({
    total,
    lineItems: [{ displayName, quantity: 1, amount }],
  });
});

const paymentIntent = { id: 'pi_1', amount: 3000 };

it.each([
  ['stripeM2', {}, {}],
  ['wisePosE', { skipTipping: true, tipEligibleAmountCents: 2500 }, { skipTipping: true }],
  ['wisePosE', { tipEligibleAmountCents: 2500 }, { skipTipping: false, tipEligibleAmount: 2500 }],
  ['wisePosE', { tipEligibleAmountCents: 3000 }, { skipTipping: false }],
  ['wisePosE', { tipEligibleAmountCents: null }, { skipTipping: false }],
])('asks on a %s with %o for a tip as %o', (deviceType, options, expected) => {
  const params = { paymentIntent, connectedReader: { deviceType }, totalChargeCents: 3000, ...options };
  expect(buildCollectPaymentMethodParams(params)).toEqual({ paymentIntent, ...expected });
});

it.each([
  ['in the details', { amountCapturable: 3300, amountDetails: { tip: { amount: 300 } } }, 300, 3300],
  ['in no field', { amountCapturable: 3500 }, 500, 3500],
  ['in a field of its own', { amountTip: 200, amountReceived: 3200 }, 200, 3200],
  ['that is none', { amount: 2900 }, 0, 3000],
])('reads a tip %s', (_, fields, tipCents, finalChargedCents) => {
  const processedIntent = { ...paymentIntent, ...fields };
  expect(extractTerminalTipCents({ processedIntent, preTipChargeCents: 3000 })).toEqual({
    tipCents,
    finalChargedCents,
  });
});
