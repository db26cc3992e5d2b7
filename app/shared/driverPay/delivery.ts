/*
 * Computes a driver's pay for one delivery from mileage, a fixed fee and a commission, then adds
 * the tip. The compensation type selects which of the three parts count, and each is rounded to
 * cents on its own before they are summed. The cash to collect is reported beside the earnings and
 * not set off against them.
 */
import { type NumberLike, readCents, readNumber } from '../numbers';
import { DRIVER_COMPENSATION_TYPES, PAYMENT_METHODS } from '../vocab';

const { PER_MILE, FIXED_FEE, PERCENTAGE_COMMISSION, HYBRID } = DRIVER_COMPENSATION_TYPES;

export interface DriverDelivery {
  compensationType?: string;
  distanceMiles?: NumberLike;
  ratePerMileCents?: NumberLike;
  fixedFeeCents?: NumberLike;
  commissionBps?: NumberLike;
  orderSubtotalCents?: NumberLike;
  orderTotalCents?: NumberLike;
  driverTipCents?: NumberLike;
  paymentMethod?: string | null;
}

/**
 * What a driver earns for one delivery, and the cash to collect at the door.
 *
 * @public For other programs; nothing here uses it.
 */
export function calculateDriverDeliveryEarning({
  compensationType = HYBRID,
  distanceMiles = 0,
  ratePerMileCents = 150,
  fixedFeeCents = 400,
  commissionBps = 1000,
  orderSubtotalCents = 0,
  orderTotalCents = 0,
  driverTipCents = 0,
  paymentMethod = PAYMENT_METHODS.CARD,
}: DriverDelivery) {
  // Hybrid pays all three parts. A type that matches no scheme pays none of them, which leaves
  // just the tip.
  const paidBy = (scheme: string) => compensationType === scheme || compensationType === HYBRID;
  const distance = readNumber(distanceMiles);
  // Negative or unreadable distances count as 0, so they can't lower the pay or turn it into NaN.
  const miles = Number.isFinite(distance) ? Math.max(0, distance) : 0;

  // Uses the unrounded miles: 3.456 at 150 cents is 518.4, so 518, while the reported 3.46 would
  // give 519.
  const mileagePayCents = paidBy(PER_MILE) ? Math.round(miles * readCents(ratePerMileCents)) : 0;
  const fixedPayCents = paidBy(FIXED_FEE) ? readCents(fixedFeeCents) : 0;
  // Basis points, so 10,000 is the whole subtotal: 2000 cents at 1000 points earn 200.
  const commissionPayCents = paidBy(PERCENTAGE_COMMISSION)
    ? Math.round((readCents(orderSubtotalCents) * readCents(commissionBps)) / 10_000)
    : 0;
  const tipCents = readCents(driverTipCents);
  const baseCompensationCents = mileagePayCents + fixedPayCents + commissionPayCents;

  return {
    distanceMiles: Math.round(miles * 100) / 100,
    mileagePayCents,
    fixedPayCents,
    commissionPayCents,
    driverTipCents: tipCents,
    baseCompensationCents,
    totalDriverEarningCents: baseCompensationCents + tipCents,
    cashToCollectCents:
      paymentMethod?.toLowerCase() === PAYMENT_METHODS.CASH ? readCents(orderTotalCents) : 0,
  };
}
