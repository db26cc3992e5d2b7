/*
 * Lays out the sales report slip from a report in dollars of which any part may be missing. The
 * statistics, payments and summary each go to a function that returns its section's lines, and
 * salesSummaryMarkup puts them in order with rules between. Missing parts are replaced by empty
 * objects, so the sections still print, with zeros for their counts; some lines appear only when
 * there is something to show.
 */
import { labelled } from '../../../app/i18n/labelled';
import { translate } from '../../../app/i18n/translate';
import { type NumberLike, readNumber } from '../../../app/shared/numbers';
import type { UnifiedSalesReport } from '../../../app/shared/salesReport/types';
import { formatUsDateTime } from '../../../app/utils/money';
import { bold, thickRule, thinRule } from '../markup';
import { formatRestaurantHeader, type RestaurantRecord } from '../restaurantHeader';
import { boldBig, centerText, entry, leftText, moneyOfDollars, slipText, strongEntry } from '../slipLines';
import type { PrintMarkup } from '../types';

/**
 * Makes every property optional and nullable at each depth, which is why the code below reads with
 * `?.` and `??` throughout.
 */
type Loose<Value> = Value extends object ? { [Name in keyof Value]?: Loose<Value[Name]> | null } : Value;

/** A sales report, any number of which may be missing. */
export type SalesSlipReport = Loose<UnifiedSalesReport>;

/**
 * Null, undefined and NaN become 0, which makes the comparisons and sums below reliable.
 */
const numberOf = (value: NumberLike) => readNumber(value ?? 0) || 0;

/**
 * Values are converted before they are added, so a missing one counts as 0.
 */
const sumOf = (...values: NumberLike[]) => values.map(numberOf).reduce((sum, value) => sum + value, 0);

function orderLines(statistics: NonNullable<SalesSlipReport['statistics']>): PrintMarkup[] {
  const { completed, totalOrders, cancelled, refunded, pending, inProcess, ready } = statistics;
  // A given open count wins, even 0. Otherwise pending 2, in process 3 and ready 1 make 6.
  const open = statistics.open ?? sumOf(pending, inProcess, ready);
  return [
    leftText(slipText('ordersSection'), bold),
    entry(slipText('completedTotalLabel'), `${completed ?? 0} / ${totalOrders ?? 0}`),
    entry(slipText('openOrdersLabel'), open),
    entry(slipText('cancelledRefundedLabel'), `${cancelled ?? 0} / ${refunded ?? 0}`),
  ];
}

function financialLines(summary: NonNullable<SalesSlipReport['summary']>): PrintMarkup[] {
  // Refunds and returns share one line: 25 and 10 print as a single 35 with a minus sign, and
  // nothing is printed when the sum is 0.
  const refunds = sumOf(summary.totalRefunds, summary.totalReturns);
  // Yields an empty string for zero or less, which disappears when the slip is joined.
  const whenAny = (label: 'cancelledValueLabel' | 'pendingPaymentsLabel', dollars: NumberLike) =>
    numberOf(dollars) > 0 ? entry(slipText(label), moneyOfDollars(dollars)) : '';
  return [
    leftText(slipText('financialsSection'), bold),
    entry(slipText('grossOrderValueLabel'), moneyOfDollars(summary.grossOrderValue)),
    entry(slipText('salesTaxLabel'), moneyOfDollars(summary.salesTax)),
    entry(slipText('tipsLabel'), moneyOfDollars(summary.tips)),
    refunds > 0 ? entry(slipText('refundsReturnsLabel'), `-${moneyOfDollars(refunds)}`) : '',
    whenAny('cancelledValueLabel', summary.totalCancelled),
    whenAny('pendingPaymentsLabel', summary.totalPending),
  ];
}

function paymentLines(payment: NonNullable<SalesSlipReport['payment']>): PrintMarkup[] {
  const counts = payment.counts ?? {};
  // Works on counts and on amounts alike, as both use the same field names. Manual payments are
  // taken to include the in-app cards, so without a ready figure manual 10 and cardUi 4 give 6.
  // The floor at 0 keeps a larger cardUi from printing a negative.
  const keyedIn = ({ manualKeyedIn, manual, cardUi }: typeof counts) =>
    manualKeyedIn ?? Math.max(0, numberOf(manual) - numberOf(cardUi));
  // Either an amount or a count is enough, so in-app payments that add up to 0 still show their
  // line.
  const hasInAppCards = numberOf(payment.cardUi) > 0 || numberOf(counts.cardUi) > 0;
  const label = (name: Parameters<typeof slipText>[0], count: NumberLike) =>
    labelled(`${slipText(name)} (${numberOf(count)})`);
  return [
    leftText(slipText('settledPaymentsSection'), bold),
    entry(label('cashUpper', counts.cash), moneyOfDollars(payment.cash)),
    entry(label('terminalUpper', counts.terminal), moneyOfDollars(payment.terminal)),
    entry(label('keyedInUpper', keyedIn(counts)), moneyOfDollars(keyedIn(payment))),
    hasInAppCards ? entry(label('inAppCardUpper', counts.cardUi), moneyOfDollars(payment.cardUi)) : '',
    strongEntry(label('totalSettledUpper', counts.total), moneyOfDollars(payment.total)),
  ];
}

function fulfillmentLines(fulfillment: SalesSlipReport['fulfillment']): PrintMarkup[] {
  // All three kinds print even without any fulfillment data, each with a count of 0. The count is
  // part of the translated label, not a separate column.
  const kinds = [
    ['reports.sales.dineInCount', fulfillment?.['dine-in']],
    ['reports.sales.pickupCount', fulfillment?.pickup],
    ['reports.sales.deliveryCount', fulfillment?.delivery],
  ] as const;
  return [
    leftText(slipText('fulfillmentSection'), bold),
    ...kinds.map(([label, kind]) =>
      entry(labelled(translate(label, { count: numberOf(kind?.count) })), moneyOfDollars(kind?.revenue)),
    ),
  ];
}

export function salesSummaryMarkup(
  report: SalesSlipReport,
  restaurant: RestaurantRecord | null | undefined,
  lineWidth: number,
): PrintMarkup {
  // Any of these may be null. The first three get an empty object where they are passed on, while
  // fulfillment is passed as it is and handled with `?.`.
  const { summary, payment, statistics, fulfillment, periodLabel } = report;
  const rule = thinRule(lineWidth);
  // The report's own time of creation is preferred to the time of printing, so a reprint keeps its
  // original stamp. An empty period label falls back on the word for today.
  return [
    centerText(formatRestaurantHeader(restaurant).name, boldBig),
    centerText(slipText('salesShiftSummaryHeader'), bold),
    thickRule(lineWidth),
    entry(slipText('generatedLabel'), formatUsDateTime(report.generatedAt ?? new Date())),
    entry(slipText('periodLabel'), periodLabel || translate('reports.datePresets.today')),
    report.notice ? leftText(report.notice) : '',
    rule,
    ...orderLines(statistics ?? {}),
    rule,
    ...financialLines(summary ?? {}),
    rule,
    strongEntry(slipText('netRevenueLabel'), moneyOfDollars(summary?.netRevenue)),
    rule,
    ...paymentLines(payment ?? {}),
    rule,
    ...fulfillmentLines(fulfillment),
    thickRule(lineWidth),
    centerText(slipText('endOfShiftReport')),
  ].join('');
}
