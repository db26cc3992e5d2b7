/*
 * Builds one driver's statement from a record that may hold a shift's own row, older dollar
 * fields, or no shift at all. The head with driver and shift details is laid out in each case;
 * hasShift then decides between the full body with earnings, cash and settlement and a short
 * notice. The full body computes the money once through rapportMoney and passes that result to its
 * sections, which keeps their figures consistent. The name that was settled on is returned beside
 * the markup, for use in job titles and previews.
 */
import { translate } from '../../../app/i18n/translate';
import { comparable } from '../../../app/shared/fields';
import { formatUsPhone } from '../../../app/shared/formatters';
import { readNumber } from '../../../app/shared/numbers';
import { DRIVER_POOL_TYPES } from '../../../app/shared/vocab';
import { formatUsDateTime } from '../../../app/utils/money';
import { bold, leftLine, thickRule, thinRule } from '../markup';
import { contactLines, formatRestaurantHeader, type RestaurantRecord } from '../restaurantHeader';
import {
  boldBig,
  boldTall,
  centerText,
  entry,
  leftText,
  moneyOfCents,
  slipText,
  strongEntry,
} from '../slipLines';
import type { PrintMarkup } from '../types';
import { rapportMoney, type RapportMoney, settlementOf } from './rapportMoney';
import { rapportOrderLines } from './rapportOrders';
import type { RapportRecord } from './rapportRecord';

export interface DriverRapport {
  markup: PrintMarkup;
  driverName: string;
}

/**
 * An explicit true or false wins over everything else in the record. Null or undefined falls
 * through to guessing from the fields of a shift's row.
 */
function hasShift(record: RapportRecord): boolean {
  if (typeof record.hasShift === 'boolean') return record.hasShift;
  const isStarted = [record.id, record.started_at, record.startedAt].some((value) => value != null);
  // These three are tested against undefined only, so a row that carries the field counts as a
  // shift even when its value is 0 or null.
  return (
    isStarted ||
    record.starting_cash_float_cents !== undefined ||
    record.total_gross_earnings_cents !== undefined ||
    record.net_settlement_cents !== undefined
  );
}

function driverLines(record: RapportRecord, driverName: string): PrintMarkup[] {
  const { driver } = record;
  // `||` rather than `??`, so an empty string also moves on to the next source.
  const pool = record.poolType || driver?.driver_pool_type || record.driverPoolType;
  // Anything but the pooled type, a missing one included, gets the internal badge.
  const isPooled = comparable(pool) === DRIVER_POOL_TYPES.POOLED;
  const badge = translate(isPooled ? 'reports.drivers.pooledBadge' : 'reports.drivers.internalBadge');
  const kind = record.vehicleType || driver?.vehicle_type || 'car';
  // The key is lower-cased for the lookup. A kind without a translation is printed as it was
  // given, in capitals.
  const vehicle = translate(`vehicles.${kind.toLowerCase()}`, { defaultValue: kind }).toUpperCase();
  const phone = formatUsPhone(record.phone || driver?.phone);
  return [
    entry(slipText('driverLabel'), `${driverName} (${badge.toUpperCase()})`, bold),
    entry(slipText('vehicleLabel'), phone ? `${vehicle} | ${phone}` : vehicle),
  ];
}

function shiftLines(record: RapportRecord): PrintMarkup[] {
  // Taken once, so that the start line and the printed line agree when the start falls back on it.
  const now = formatUsDateTime(new Date());
  const startedAt = record.started_at ?? record.startedAt;
  const noShift = slipText('noDriverShiftBadge');
  // Stands in for a missing start time: the time of printing if there is a shift, the badge text
  // if there is none.
  const whenMissing = hasShift(record) ? now : noShift;
  // The shift's own number is preferred to the row's id, and '--' is shown when both are empty.
  return [
    entry(slipText('shiftIdLabel'), hasShift(record) ? `#${record.shiftId || record.id || '--'}` : noShift),
    entry(slipText('shiftStartLabel'), startedAt ? formatUsDateTime(startedAt) : whenMissing),
    entry(slipText('printedAtLabel'), now),
  ];
}

function runLines(record: RapportRecord, money: RapportMoney): PrintMarkup[] {
  // `??` keeps a count of 0 from the row instead of moving on to the older names.
  const deliveries = record.total_deliveries ?? record.totalDeliveries ?? record.orderCount ?? 0;
  // The trailing `|| 0` turns NaN or null into a number, which toFixed needs. 12.34 miles prints
  // as 12.3.
  const miles = readNumber(record.total_miles ?? record.totalMiles ?? 0) || 0;
  return [
    leftText(slipText('deliveryRunSummary'), bold),
    entry(slipText('totalDeliveriesLabel'), deliveries, bold),
    entry(
      slipText('totalDistanceLabel'),
      translate('reports.drivers.milesShort', { miles: miles.toFixed(1) }),
    ),
    entry(slipText('cardOnlineOrdersLabel'), moneyOfCents(money.card)),
    entry(slipText('cashCodCollectedLabel'), moneyOfCents(money.collected)),
  ];
}

/**
 * The hourly line appears only when there is such pay; the other kinds print even at zero. Total
 * earnings come from rapportMoney and are not added up again here.
 */
const earningLines = (money: RapportMoney): PrintMarkup[] => [
  leftText(slipText('driverEarningsBreakdown'), bold),
  entry(slipText('mileagePayLabel'), moneyOfCents(money.mileage)),
  entry(slipText('fixedDeliveryFeesLabel'), moneyOfCents(money.fixed)),
  entry(slipText('commissionPayLabel'), moneyOfCents(money.commission)),
  money.hourly > 0 ? entry(slipText('baseHourlyPayLabel'), moneyOfCents(money.hourly)) : '',
  entry(slipText('driverTipsLabel'), moneyOfCents(money.tips)),
  strongEntry(slipText('totalDriverEarningsLabel'), moneyOfCents(money.earnings)),
];

/**
 * Drops are held as a positive amount and the minus sign is added as text. For example, float
 * 5000, collected 12000 and drops 4000 cents leave 13000 held, unless the shift recorded its own
 * total.
 */
const cashLines = (money: RapportMoney): PrintMarkup[] => [
  leftText(slipText('cashDrawerReconciliation'), bold),
  entry(slipText('startingCashFloatLabel'), moneyOfCents(money.float)),
  entry(slipText('codCashCollectedLabel'), moneyOfCents(money.collected)),
  entry(slipText('midShiftSafeDropsLabel'), `-${moneyOfCents(money.drops)}`),
  strongEntry(slipText('totalCashHeldLabel'), moneyOfCents(money.held)),
];

function settlementLine(record: RapportRecord, money: RapportMoney): PrintMarkup {
  // The cents carry no sign, so the direction alone decides the wording.
  const { cents, direction } = settlementOf(record, money);
  if (direction === 'DRIVER_PAYS_RESTAURANT') {
    return strongEntry(slipText('driverOwesHouseUpper'), moneyOfCents(cents), boldTall);
  }
  if (direction === 'RESTAURANT_PAYS_DRIVER') {
    return strongEntry(slipText('housePaysDriverUpper'), moneyOfCents(cents), boldTall);
  }
  // Prints a fixed 0, so a leftover fraction of a cent in the difference does not reach the slip.
  return strongEntry(slipText('settledEvenUpper'), moneyOfCents(0), boldTall);
}

function shiftBody(record: RapportRecord, lineWidth: number): PrintMarkup[] {
  const money = rapportMoney(record);
  const rule = thinRule(lineWidth);
  // No rule follows the order lines because they bring their own, and bring nothing when there are
  // no orders.
  return [
    ...runLines(record, money),
    rule,
    ...rapportOrderLines(record.orders, lineWidth),
    ...earningLines(money),
    rule,
    ...cashLines(money),
    thickRule(lineWidth),
    settlementLine(record, money),
    thickRule(lineWidth),
  ];
}

/**
 * Orders are still listed, but no money is worked out, since earnings and cash are figures of a
 * shift.
 */
const bodyWithoutShift = (record: RapportRecord, lineWidth: number): PrintMarkup[] => [
  ...rapportOrderLines(record.orders, lineWidth),
  centerText(slipText('noDriverShiftBadge'), bold),
  centerText(slipText('noDriverShiftNotice')),
  thickRule(lineWidth),
];

/** One driver's statement: what was earned, what cash is held, and who owes whom. */
export function driverRapport(
  record: RapportRecord,
  restaurant: RestaurantRecord | null | undefined,
  lineWidth: number,
): DriverRapport {
  // Spreading a null restaurant gives an empty object, so the record's location name can still
  // head the slip.
  const header = formatRestaurantHeader({ ...restaurant, name: restaurant?.name || record.locationName });
  // Empty strings are skipped too, and the translated role name comes last, so a print job's title
  // has something to show.
  const driverName =
    record.driverName ||
    record.driver?.name ||
    record.drivername ||
    record.name ||
    translate('common.roles.driver');
  // The signature texts are cut to the paper's width so that they do not wrap, and the empty line
  // between them leaves room to sign.
  const markup = [
    centerText(header.name, boldBig),
    ...contactLines(header),
    thickRule(lineWidth),
    centerText(slipText('driverRapportHeader'), boldTall),
    centerText(slipText('driverRapportSubheader'), bold),
    thickRule(lineWidth),
    ...driverLines(record, driverName),
    ...shiftLines(record),
    thinRule(lineWidth),
    ...(hasShift(record) ? shiftBody(record, lineWidth) : bodyWithoutShift(record, lineWidth)),
    leftText(slipText('driverSign').slice(0, lineWidth)),
    leftLine(''),
    leftText(slipText('managerSign').slice(0, lineWidth)),
    thinRule(lineWidth),
  ].join('');
  return { markup, driverName };
}
