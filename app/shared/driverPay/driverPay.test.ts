/*
 * Pins down the money rules of the driver pay modules with small hand-checkable amounts: pay per
 * delivery, settlement of a shift, card money on a statement and the fees of one payment. Most
 * cases are table rows that change one or two inputs of a shared example. Several tables compare
 * just the listed fields with toMatchObject, so a field that is not named there is not checked.
 */
import { describe, expect, it } from 'vitest';
import { calculateDriverDeliveryEarning } from './delivery';
import { sumCardOrdersCents } from './doorCash';
import { calculateTransactionFeeBreakdown } from './feeBreakdown';
import { calculateDriverShiftSettlement } from './settlement';

describe('pay for one delivery', () => {
  // The third decimal of the distance tells apart pay from exact miles (518) and pay from the
  // rounded 3.46 (519). The rates are left out, so the defaults of the function are tested too.
  const delivery = { distanceMiles: 3.456, orderSubtotalCents: 2000, driverTipCents: 300 };

  // The columns are mileage, fixed and commission pay. "barter" stands for any unknown type: no
  // part is paid, yet the tip of 300 still has to come out.
  it.each([
    ['hybrid', 518, 400, 200],
    ['per_mile', 518, 0, 0],
    ['fixed_fee', 0, 400, 0],
    ['percentage_commission', 0, 0, 200],
    ['barter', 0, 0, 0],
  ])('%s', (compensationType, mileagePayCents, fixedPayCents, commissionPayCents) => {
    const base = mileagePayCents + fixedPayCents + commissionPayCents;
    expect(calculateDriverDeliveryEarning({ ...delivery, compensationType })).toEqual({
      distanceMiles: 3.46,
      mileagePayCents,
      fixedPayCents,
      commissionPayCents,
      driverTipCents: 300,
      baseCompensationCents: base,
      totalDriverEarningCents: base + 300,
      cashToCollectCents: 0,
    });
  });

  // A default replaces undefined but not null, so a rate of null must give 0 instead of the usual
  // 150 cents a mile.
  it('pays nothing for a rate that is set to nothing', () => {
    expect(calculateDriverDeliveryEarning({ ...delivery, ratePerMileCents: null }).mileagePayCents).toBe(0);
  });

  // The capital in "Cash" is deliberate: the payment method is compared without regard to case.
  it('has the driver collect cash orders only', () => {
    const collect = (paymentMethod: string) =>
      calculateDriverDeliveryEarning({ orderTotalCents: 2599, paymentMethod }).cashToCollectCents;
    expect([collect('Cash'), collect('card')]).toEqual([2599, 0]);
  });
});

describe('settlement of a driver shift', () => {
  // With a float of 2000 and 5000 collected, dropping 4000 leaves 3000 in hand. Earnings of 1500,
  // 3000 and 4000 then give the three directions. In the last row more was dropped than the driver
  // held, so the restaurant owes 1000 even without any pay.
  it.each([
    [4000, 1500, 1500, 'DRIVER_PAYS_RESTAURANT'],
    [4000, 3000, 0, 'EVEN_SETTLEMENT'],
    [4000, 4000, -1000, 'RESTAURANT_PAYS_DRIVER'],
    [8000, 0, -1000, 'RESTAURANT_PAYS_DRIVER'],
  ])('dropped %i, earned %i', (cashDroppedDuringShiftCents, totalMileagePayCents, net, direction) => {
    const settlement = calculateDriverShiftSettlement({
      startingCashFloatCents: 2000,
      totalCashOrdersCollectedCents: 5000,
      cashDroppedDuringShiftCents,
      totalMileagePayCents,
    });
    expect(settlement).toMatchObject({
      netSettlementCents: net,
      settlementDirection: direction,
      amountDueCents: Math.abs(net),
    });
  });
});

// The two rows of paid cash differ in the assignment alone: cash taken at the counter counts, cash
// from the door stays out even after it is booked as paid.
it.each([
  ['paid by card', { paymentStatus: 'paid', paymentMethod: 'card-present' }, 2500],
  ['paid in cash at the counter', { paymentStatus: 'paid', paymentMethod: 'cash' }, 2500],
  ['cash at the door', { paymentStatus: 'pending', paymentMethod: 'Cash' }, 0],
  [
    'cash from the door, booked by now',
    { paymentStatus: 'paid', paymentMethod: 'cash', assignment: { is_cash_order: true } },
    0,
  ],
  ['to be paid later', { paymentStatus: 'pending', paymentMethod: 'card', payLater: true }, 0],
  ['in dollars, of no known method', { _amountsInCents: false, totalAmount: '25' }, 2500],
])('card money on a driver’s statement: %s', (_case, order, expected) => {
  // The row is spread after the default amount, so the one in dollars can replace 2500 with the
  // text "25" and still come to 2500 cents.
  expect(sumCardOrdersCents([{ totalAmount: 2500, ...order }])).toBe(expected);
});

describe('fees of one payment', () => {
  const web = { amountCents: 2000 };
  const counter = { amountCents: 2000, source: 'pos' };

  // For 2000 cents on the web, 88 + 20 = 108 in fees leave 1892. A reported fee of 120 is 32 above
  // that ordinary 88, which is then the foreign part. A surcharge of 7 is cut to 3%, so 60 is
  // added and 148 results. Cash keeps a reported platform fee of 50 but splits it into no
  // portions.
  it.each([
    [
      'web card',
      web,
      {
        ourFeeCents: 20,
        stripeFeeCents: 88,
        totalFeeCents: 108,
        netAmountCents: 1892,
        restaurantFeePortionCents: 0,
        customerServiceFeePortionCents: 20,
        isEstimatedStripeFee: true,
      },
    ],
    ['card reader', counter, { ourFeeCents: 0, stripeFeeCents: 64, netAmountCents: 1936 }],
    [
      'foreign card keyed in',
      { ...counter, paymentMethod: 'keyed-in', cardCountry: 'ca' },
      { stripeFeeCents: 130, estimatedForeignFeeCents: 30, isInternationalCard: true, ourFeeCents: 0 },
    ],
    [
      'foreign card with its fee reported',
      { ...web, isInternationalCard: true, stripeFeeCents: 120 },
      { stripeFeeCents: 120, estimatedForeignFeeCents: 32, isEstimatedStripeFee: false },
    ],
    [
      'surcharge above the limit',
      { ...web, cardCountry: 'FR', foreignSurchargePercent: 7 },
      { stripeFeeCents: 148, estimatedForeignFeeCents: 60 },
    ],
    [
      'cash with a platform fee',
      { ...counter, paymentMethod: 'cash', cardCountry: 'FR', platformFeeCents: 50 },
      {
        stripeFeeCents: 0,
        ourFeeCents: 50,
        restaurantFeePortionCents: 0,
        customerServiceFeePortionCents: 0,
        isEstimatedStripeFee: false,
        isInternationalCard: false,
      },
    ],
    ['nothing paid', {}, { totalFeeCents: 0, netAmountCents: 0, estimatedForeignFeeCents: 0 }],
    [
      'a restaurant fee within the system fee',
      { ...web, restaurantFeeCents: 15 },
      { ourFeeCents: 35, restaurantFeePortionCents: 15, customerServiceFeePortionCents: 20 },
    ],
  ])('%s', (_case, payment, expected) => {
    expect(calculateTransactionFeeBreakdown(payment)).toMatchObject(expected);
  });
});
