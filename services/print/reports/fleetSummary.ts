/*
 * Lays out a summary of several drivers: a block for each row, then totals over the same rows.
 * Amounts are dollars throughout, unlike the cents used in a single driver's statement. The totals
 * are added up here from the rows, so rows that are left out of the list are left out of the
 * totals too.
 */
import { translate } from '../../../app/i18n/translate';
import { type NumberLike, readNumber } from '../../../app/shared/numbers';
import { formatUsDateTime } from '../../../app/utils/money';
import { bold, thickRule, thinRule } from '../markup';
import { formatRestaurantHeader, type RestaurantRecord } from '../restaurantHeader';
import { boldBig, centerText, entry, leftText, moneyOfDollars, slipText, strongEntry } from '../slipLines';
import type { PrintMarkup } from '../types';
import type { RapportRecord } from './rapportRecord';

/** One driver of the fleet, in dollars; also the shift's own fields, for a statement of that driver alone. */
export interface FleetRow extends RapportRecord {
  /**
   * This and deliveryFees are read by the fleet layout only; a single driver's statement takes its
   * amounts from the inherited fields.
   */
  totalAmount?: NumberLike;
  deliveryFees?: NumberLike;
}

/**
 * Each block ends in its own rule, which also separates the last driver from the totals.
 */
const rowLines = (row: FleetRow, lineWidth: number): PrintMarkup[] => [
  leftText(row.name || translate('common.roles.driver'), bold),
  entry(slipText('ordersDeliveredLabel'), row.orderCount ?? 0),
  entry(slipText('totalOrderValueLabel'), moneyOfDollars(row.totalAmount)),
  entry(slipText('deliveryFeeLabel'), moneyOfDollars(row.deliveryFees)),
  entry(slipText('driverTipsLabel'), moneyOfDollars(row.tips)),
  thinRule(lineWidth),
];

export interface FleetDetails {
  /** The days that the shifts are of. */
  period?: string;
  /** What the list of shifts lacks. */
  notice?: string;
}

/**
 * The details default to {}, so callers with neither period nor notice can leave the argument out.
 */
export function fleetSummaryMarkup(
  rows: readonly FleetRow[],
  restaurant: RestaurantRecord | null | undefined,
  lineWidth: number,
  { period, notice }: FleetDetails = {},
): PrintMarkup {
  // Null and unreadable values add 0 instead of spoiling the sum: order counts of 4, null and 3
  // give 7.
  const sumOf = (field: 'orderCount' | 'totalAmount' | 'deliveryFees' | 'tips') =>
    rows.reduce((sum, row) => sum + (readNumber(row[field] ?? 0) || 0), 0);
  // The period and notice turn into empty strings when absent and leave no blank line behind.
  return [
    centerText(formatRestaurantHeader(restaurant).name, boldBig),
    centerText(slipText('fleetSummaryHeader'), bold),
    thickRule(lineWidth),
    entry(slipText('dateLabel'), formatUsDateTime(new Date())),
    period ? entry(slipText('periodLabel'), period) : '',
    notice ? leftText(notice) : '',
    thinRule(lineWidth),
    ...rows.flatMap((row) => rowLines(row, lineWidth)),
    leftText(slipText('fleetSummarySection'), bold),
    entry(slipText('totalDeliveriesLabel'), sumOf('orderCount')),
    entry(slipText('totalDeliveryFeesLabel'), moneyOfDollars(sumOf('deliveryFees'))),
    entry(slipText('totalDriverTipsLabel'), moneyOfDollars(sumOf('tips'))),
    strongEntry(slipText('totalOrderValueUpper'), moneyOfDollars(sumOf('totalAmount'))),
    thickRule(lineWidth),
    centerText(slipText('endOfDriverRapport')),
  ].join('');
}
