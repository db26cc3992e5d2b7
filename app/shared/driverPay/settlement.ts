/*
 * Settles a driver's shift by setting the cash still in the driver's hands against everything
 * earned, tips included. All amounts are read as cents first, then the two sums and their
 * difference follow. The sign of that difference decides who pays, and the amount due is given
 * without a sign, so it must be read together with the direction.
 */
import { type NumberLike, readCents } from '../numbers';

export type SettlementDirection = 'DRIVER_PAYS_RESTAURANT' | 'RESTAURANT_PAYS_DRIVER' | 'EVEN_SETTLEMENT';

/**
 * Any amount may be missing. The float and the collected orders raise the cash held, drops lower
 * it, and the remaining fields are earnings.
 */
export interface DriverShiftMoney {
  startingCashFloatCents?: NumberLike;
  totalCashOrdersCollectedCents?: NumberLike;
  cashDroppedDuringShiftCents?: NumberLike;
  totalMileagePayCents?: NumberLike;
  totalFixedPayCents?: NumberLike;
  totalCommissionPayCents?: NumberLike;
  totalDriverTipsCents?: NumberLike;
  baseHourlyPayCents?: NumberLike;
}

/**
 * Positive means that the driver holds more than was earned and hands over the rest. Exactly 0 is
 * the even case, which is reliable for whole cents.
 */
function directionOf(netSettlementCents: number): SettlementDirection {
  if (netSettlementCents > 0) return 'DRIVER_PAYS_RESTAURANT';
  return netSettlementCents < 0 ? 'RESTAURANT_PAYS_DRIVER' : 'EVEN_SETTLEMENT';
}

/**
 * Who owes whom at the end of a driver's shift: the cash held against the pay earned.
 *
 * @public For other programs; nothing here uses it.
 */
export function calculateDriverShiftSettlement(shift: DriverShiftMoney) {
  const startingCashFloatCents = readCents(shift.startingCashFloatCents);
  const totalCashOrdersCollectedCents = readCents(shift.totalCashOrdersCollectedCents);
  const cashDroppedDuringShiftCents = readCents(shift.cashDroppedDuringShiftCents);
  const totalMileagePayCents = readCents(shift.totalMileagePayCents);
  const totalFixedPayCents = readCents(shift.totalFixedPayCents);
  const totalCommissionPayCents = readCents(shift.totalCommissionPayCents);
  const totalDriverTipsCents = readCents(shift.totalDriverTipsCents);
  const baseHourlyPayCents = readCents(shift.baseHourlyPayCents);

  // Goes below 0 when the driver dropped more than the float and the collected cash: 2000 + 5000 -
  // 8000 = -1000. That is kept, because the restaurant then owes the difference on top of the pay.
  const totalCashHeldByDriverCents =
    startingCashFloatCents + totalCashOrdersCollectedCents - cashDroppedDuringShiftCents;
  const totalGrossDriverEarningsCents =
    totalMileagePayCents +
    totalFixedPayCents +
    totalCommissionPayCents +
    totalDriverTipsCents +
    baseHourlyPayCents;
  // With 3000 in hand and 1500 earned the result is 1500, which the driver pays. With 4000 earned
  // it is -1000, so the restaurant pays 1000.
  const netSettlementCents = totalCashHeldByDriverCents - totalGrossDriverEarningsCents;

  return {
    startingCashFloatCents,
    totalCashOrdersCollectedCents,
    cashDroppedDuringShiftCents,
    totalCashHeldByDriverCents,
    totalMileagePayCents,
    totalFixedPayCents,
    totalCommissionPayCents,
    totalDriverTipsCents,
    baseHourlyPayCents,
    totalGrossDriverEarningsCents,
    netSettlementCents,
    settlementDirection: directionOf(netSettlementCents),
    amountDueCents: Math.abs(netSettlementCents),
  };
}
