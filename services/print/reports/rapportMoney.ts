/*
 * Reduces a driver's record to one set of amounts in cents and decides who pays at the end of the
 * shift. Fields of the shift's row come first and older dollar fields fill the gaps. settlementOf
 * needs the result of rapportMoney for the same record.
 */
import { type NumberLike, readNumber } from '../../../app/shared/numbers';
import type { RapportRecord } from './rapportRecord';

type Direction = 'DRIVER_PAYS_RESTAURANT' | 'RESTAURANT_PAYS_DRIVER' | 'EVEN_SETTLEMENT';

/**
 * Null, undefined and NaN all end up as 0, so the sums below stay numeric.
 */
const numberOf = (value: NumberLike) => readNumber(value ?? 0) || 0;

/** The shift's own cents, else an older record's dollars. */
const centsOf = (cents: NumberLike, dollars: NumberLike) =>
  cents == null ? numberOf(dollars) * 100 : numberOf(cents);

/** All amounts are cents. */
export function rapportMoney(record: RapportRecord) {
  // The nested summary replaces the outer one as a whole.
  const sums = record.report?.summary ?? record.summary;
  const mileage = centsOf(record.total_mileage_pay_cents, record.mileagePay);
  const fixed = centsOf(record.total_fixed_pay_cents, record.fixedPay);
  const commission = centsOf(record.total_commission_pay_cents, record.commissionPay);
  const tips = centsOf(record.total_driver_tips_cents, record.tips);
  const hourly = centsOf(record.base_hourly_pay_cents, record.baseHourlyPay);
  const float = centsOf(record.starting_cash_float_cents, record.startingFloat);
  const collected = centsOf(
    record.total_cash_orders_collected_cents,
    record.cashOrdersCollected ?? sums?.cash,
  );
  const drops = centsOf(record.cash_dropped_during_shift_cents, record.cashDrops);
  // A recorded total is used even if the parts differ from it. Without one, 1200 + 500 + 0 + 300 +
  // 0 gives 2000.
  const earnings =
    record.total_gross_earnings_cents === undefined
      ? mileage + fixed + commission + tips + hourly
      : numberOf(record.total_gross_earnings_cents);
  // Never negative when computed: float 5000 plus collected 2000 less drops 8000 gives 0, not
  // -1000.
  const held =
    record.total_cash_held_cents === undefined
      ? Math.max(0, float + collected - drops)
      : numberOf(record.total_cash_held_cents);
  // No cents field is read for cards, hence the null: 84.5 dollars become 8450.
  const card = centsOf(null, record.cardOrdersTotal ?? sums?.card);
  return { mileage, fixed, commission, tips, hourly, earnings, float, collected, drops, held, card };
}

export type RapportMoney = ReturnType<typeof rapportMoney>;

function directionOf(difference: number): Direction {
  // Less than a cent either way is nobody's debt.
  if (Math.abs(difference) <= 0.9) return 'EVEN_SETTLEMENT';
  // Holding 13000 against earnings of 2000 leaves 11000, which the driver hands over.
  return difference > 0 ? 'DRIVER_PAYS_RESTAURANT' : 'RESTAURANT_PAYS_DRIVER';
}

/** Who owes whom at the end of the shift. What the shift was settled at outranks the sums. */
export function settlementOf(record: RapportRecord, { held, earnings }: RapportMoney) {
  // A recorded settlement of -1500 gives 1500 cents; its direction comes from the record, not from
  // the sign.
  const settled = record.net_settlement_cents;
  return settled == null
    ? { cents: Math.abs(held - earnings), direction: directionOf(held - earnings) }
    : { cents: Math.abs(settled), direction: record.settlement_direction };
}
