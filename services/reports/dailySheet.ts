import { translate } from '../../app/i18n/translate';
import type { UnifiedSalesReport } from '../../app/shared/salesReport/types';
import { resolveBusinessWindowDate } from '../../app/utils/businessDay';
import { getActiveStoreTimeZone } from '../../app/utils/storeTimeZone';
import type { TranslationKey } from '../../locales/types';
import { metricRow, sectionRow, shareSheet, spacerRow } from './sheet';
import {
  fulfillmentRows,
  headRows,
  itemRows,
  lackingRows,
  moneyRow,
  moneyTotalRow,
  type SheetRestaurant,
} from './sheetSections';

const moneyRows = ({ summary, payment }: UnifiedSalesReport) => [
  sectionRow(translate('reports.dailyModal.financialSummary')),
  moneyRow('reports.sales.netRevenue', summary.netRevenue),
  ...lackingRows(summary),
  spacerRow(),
  sectionRow(translate('reports.sales.paymentBreakdown')),
  moneyRow('common.paymentMethods.cash', payment.cash),
  moneyRow('reports.dailyModal.cardTerminal', payment.terminal),
  moneyRow('reports.dailyModal.cardManualKeyed', payment.manualKeyedIn),
  moneyRow('reports.dailyModal.cardInApp', payment.cardUi),
  moneyRow('reports.sales.pendingPayments', summary.totalPending),
  moneyTotalRow('reports.dailyModal.grossPayments', payment.total),
];

function statisticRows({ statistics }: UnifiedSalesReport): string[] {
  const counts: [TranslationKey, number][] = [
    ['reports.dailyModal.totalOrders', statistics.totalOrders],
    ['common.statuses.completed', statistics.completed],
    ['common.statuses.pending', statistics.pending],
    ['common.statuses.inProcess', statistics.inProcess],
    ['common.statuses.ready', statistics.ready],
    ['common.statuses.cancelled', statistics.cancelled],
    ['common.statuses.refunded', statistics.refunded],
  ];
  return [
    spacerRow(),
    sectionRow(translate('reports.dailyModal.orderStatistics')),
    ...counts.map(([label, count]) => metricRow(translate(label), count)),
  ];
}

/** Shares a day's sales as a spreadsheet; false when this device cannot share. */
export function shareDailySheet(
  report: UnifiedSalesReport,
  restaurant: SheetRestaurant,
  date: string,
): Promise<boolean> {
  const rows = [
    ...headRows(
      translate('reports.dailyModal.title'),
      restaurant,
      translate('reports.dailyModal.datePrefix', { date }),
      [report.notice ?? ''],
    ),
    ...moneyRows(report),
    ...fulfillmentRows(report),
    ...statisticRows(report),
    ...itemRows(report),
  ];
  const day = resolveBusinessWindowDate(null, getActiveStoreTimeZone());
  return shareSheet(`daily-report-${day}`, rows, translate('reports.dailyModal.exportDialogTitle'));
}
