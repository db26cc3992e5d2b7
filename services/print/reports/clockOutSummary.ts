/*
 * Turns a shift's plain figures, in dollars, into the clock-out slip. The figures may sit at one
 * of three depths in the report and under several field names, so the layout first picks one
 * object and then, for each amount, the first name that holds a value. Payment lines come from a
 * per-method table, or from one built out of the flat cash and card amounts.
 */
import { formatPaymentMethodStatic } from '../../../app/i18n/formatters';
import { labelled } from '../../../app/i18n/labelled';
import { translate } from '../../../app/i18n/translate';
import type { NumberLike } from '../../../app/shared/numbers';
import { formatUsDateTime } from '../../../app/utils/money';
import { bold, thinRule } from '../markup';
import { formatRestaurantHeader, type RestaurantRecord } from '../restaurantHeader';
import { boldBig, centerText, entry, leftText, moneyOfDollars, slipText, strongEntry } from '../slipLines';
import type { PrintMarkup } from '../types';

/** A shift's figures in dollars, under the names of the versions that wrote them. */
interface ShiftFigures {
  netRevenue?: NumberLike;
  totalSales?: NumberLike;
  net?: NumberLike;
  grossSales?: NumberLike;
  totalTax?: NumberLike;
  salesTax?: NumberLike;
  sales_tax?: NumberLike;
  totalTips?: NumberLike;
  tips?: NumberLike;
  tip?: NumberLike;
  orderCount?: NumberLike;
  totalOrders?: NumberLike;
  nbroforders?: NumberLike;
  cash?: NumberLike;
  cashSales?: NumberLike;
  card?: NumberLike;
  cardSales?: NumberLike;
  /**
   * Keyed by payment method. Without it the slip falls back on the flat cash and card fields.
   */
  paymentTypes?: Record<string, { count?: NumberLike; amount?: NumberLike } | null> | null;
}

export interface ShiftSlipReport extends ShiftFigures {
  period?: string | null;
  summary?: ShiftFigures | null;
  report?: { summary?: ShiftFigures | null } | null;
}

/** Cards come once, as a sum, and below it how they were read. */
function paymentLines({ cash, card, ...others }: NonNullable<ShiftFigures['paymentTypes']>): PrintMarkup[] {
  // A null type still prints its line, with a count of 0.
  const line = (method: string, type: typeof cash, indent = '') =>
    entry(
      labelled(`${indent}${formatPaymentMethodStatic(method).toUpperCase()} (${type?.count ?? 0})`),
      moneyOfDollars(type?.amount),
    );
  // Only undefined leaves out the cash or card line. The remaining methods are indented by two
  // spaces when a card line stands above them, and start at the margin otherwise.
  return [
    cash === undefined ? '' : line('cash', cash),
    card === undefined ? '' : line('card', card),
    ...Object.entries(others).map(([method, type]) => line(method, type, card === undefined ? '' : '  ')),
  ];
}

export function clockOutSummaryMarkup(
  report: ShiftSlipReport,
  restaurant: RestaurantRecord | null | undefined,
  lineWidth: number,
): PrintMarkup {
  // One whole object is chosen, never a mix: once report.summary exists, figures at the outer
  // levels are ignored even if it lacks a field.
  const figures = report.report?.summary ?? report.summary ?? report;
  // `??` lets a 0 win, so netRevenue 0 with totalSales 480 prints a net of 0.
  const net = figures.netRevenue ?? figures.totalSales ?? figures.net;
  // Flat figures carry no counts, so both lines show 0 beside their amount.
  const paymentTypes = figures.paymentTypes ?? {
    cash: { count: 0, amount: figures.cash ?? figures.cashSales },
    card: { count: 0, amount: figures.card ?? figures.cardSales },
  };
  const rule = thinRule(lineWidth);
  // Gross falls back on net: with net 480 and no grossSales, both lines show 480. The period uses
  // `||`, so an empty string also becomes the word for today.
  return [
    centerText(formatRestaurantHeader(restaurant).name, boldBig),
    centerText(slipText('shiftSummaryHeader'), bold),
    rule,
    entry(slipText('generatedLabel'), formatUsDateTime(new Date())),
    entry(slipText('periodLabel'), (report.period || translate('reports.datePresets.today')).toUpperCase()),
    rule,
    leftText(slipText('financialsSection'), bold),
    entry(
      slipText('totalOrdersLabel'),
      figures.orderCount ?? figures.totalOrders ?? figures.nbroforders ?? 0,
    ),
    entry(slipText('grossOrdersLabel'), moneyOfDollars(figures.grossSales ?? net)),
    entry(slipText('taxesLabel'), moneyOfDollars(figures.totalTax ?? figures.salesTax ?? figures.sales_tax)),
    entry(slipText('tipsLabel'), moneyOfDollars(figures.totalTips ?? figures.tips ?? figures.tip)),
    rule,
    strongEntry(slipText('netRevenueLabel'), moneyOfDollars(net)),
    rule,
    leftText(slipText('paymentMethodsSection'), bold),
    ...paymentLines(paymentTypes),
    rule,
    centerText(slipText('endOfShiftReport')),
  ].join('');
}
