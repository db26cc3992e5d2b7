import { translate } from '../../app/i18n/translate';
import type { UnifiedSalesReport } from '../../app/shared/salesReport/types';
import { formatMoney } from '../../app/utils/money';
import { printHtml } from '../../platform/documents';
import { formatRestaurantAddress, type RestaurantRecord } from '../print/restaurantHeader';
import { fulfillmentFigures, paymentFigures, pendingFigures } from './figures';
import { renderReportPage, type ReportPage } from './page';
import { PRODUCT_NAME } from './sheetSections';

type Restaurant = RestaurantRecord | null | undefined;

function keyFigures({ summary }: UnifiedSalesReport, hint?: string): ReportPage['keyFigures'] {
  const figure = (label: string, dollars: number) => ({ label, value: formatMoney(dollars) });
  return [
    { ...figure(translate('reports.sales.netRevenue'), summary.netRevenue), tone: 'accent', hint },
    { ...figure(translate('reports.dailyModal.refundsCard'), summary.totalRefunds), tone: 'red' },
    { ...figure(translate('reports.dailyModal.returnsCash'), summary.totalReturns), tone: 'amber' },
    { ...figure(translate('reports.dailyModal.totalCancelled'), summary.totalCancelled), tone: 'grey' },
  ];
}

const statisticFigures = (
  { statistics }: UnifiedSalesReport,
  open: ReportPage['keyFigures'][number],
): ReportPage['keyFigures'] => [
  { label: translate('common.total'), value: statistics.totalOrders },
  { label: translate('common.statuses.completed'), value: statistics.completed, tone: 'green' },
  { ...open, tone: 'amber' },
  { label: translate('common.statuses.cancelled'), value: statistics.cancelled, tone: 'red' },
  { label: translate('common.statuses.refunded'), value: statistics.refunded, tone: 'red' },
];

export function buildSalesReportHtml(
  report: UnifiedSalesReport | null | undefined,
  restaurant?: Restaurant,
  periodLabel?: string | null,
): string {
  if (!report) return '';
  const { summary, statistics, items, notice } = report;
  const hint = translate('reports.sales.taxAndTips', {
    tax: formatMoney(summary.salesTax),
    tips: formatMoney(summary.tips),
  });
  return renderReportPage({
    restaurantName: restaurant?.name || PRODUCT_NAME,
    restaurantAddress:
      formatRestaurantAddress(restaurant?.address) || translate('reports.dailyModal.posSystem'),
    title: translate('reports.exportDoc.salesShiftReport'),
    period: periodLabel || translate('reports.datePresets.today'),
    notice,
    keyFigures: keyFigures(report, hint),
    boxes: [
      { title: translate('reports.sales.paymentBreakdown'), figures: paymentFigures(report) },
      { title: translate('reports.sales.fulfillmentBreakdown'), figures: fulfillmentFigures(report) },
    ],
    statistics: statisticFigures(report, {
      label: translate('common.statuses.open'),
      value: statistics.open,
    }),
    items,
    noItems: translate('reports.dailyModal.noItemsPeriod'),
  });
}

/** Hands the report of a period to the system's print dialog. */
export async function printSalesReportPdf(
  report: UnifiedSalesReport | null | undefined,
  restaurant?: Restaurant,
  periodLabel?: string | null,
): Promise<void> {
  const page = buildSalesReportHtml(report, restaurant, periodLabel);
  if (!page) throw new Error(translate('reports.exportDoc.noPrintData'));
  await printHtml(page);
}

interface DailyPage {
  restaurantName?: string | null;
  restaurantAddress: string;
  dateLabel: string;
}

export function buildDailyReportHtml(
  report: UnifiedSalesReport,
  { restaurantName, restaurantAddress, dateLabel }: DailyPage,
): string {
  const { payment, summary, statistics, items, notice } = report;
  const paid = (label: string, dollars: number) => ({ label, value: formatMoney(dollars) });
  return renderReportPage({
    restaurantName: restaurantName || PRODUCT_NAME,
    restaurantAddress,
    title: translate('reports.dailyModal.title'),
    period: dateLabel,
    notice,
    keyFigures: keyFigures(report),
    boxes: [
      {
        title: translate('reports.sales.paymentBreakdown'),
        figures: [
          paid(translate('reports.dailyModal.cashPayments'), payment.cash),
          paid(translate('reports.dailyModal.terminalCardPresent'), payment.terminal),
          paid(translate('reports.dailyModal.manualKeyedIn'), payment.manual),
          ...pendingFigures(summary),
          paid(translate('reports.dailyModal.totalPayments'), payment.total),
        ],
      },
      {
        title: translate('reports.sales.fulfillmentBreakdown'),
        figures: fulfillmentFigures(report, translate('reports.dailyModal.totalRevenue')),
      },
    ],
    statistics: statisticFigures(report, {
      label: translate('common.statuses.pending'),
      value: statistics.pending,
    }),
    items,
    noItems: translate('reports.dailyModal.noItemsToday'),
  });
}
