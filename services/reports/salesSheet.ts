import type { DriverShift } from '../../app/data/types';
import { translate } from '../../app/i18n/translate';
import { formatCents, formatOrderCode } from '../../app/shared/formatters';
import { readWhole } from '../../app/shared/numbers';
import type { UnifiedSalesReport } from '../../app/shared/salesReport/types';
import { getWallClock } from '../../app/shared/zones';
import { formatUsDateTime } from '../../app/utils/money';
import { getActiveStoreTimeZone } from '../../app/utils/storeTimeZone';
import { canWriteFiles } from '../../platform/documents';
import { getCompletionSourceLabel } from '../reportRules';
import type { DeliveryAuditRow } from './deliveryAudit';
import { dataRow, sectionRow, shareSheet, spacerRow } from './sheet';
import {
  fulfillmentRows,
  headRows,
  itemRows,
  lackingRows,
  listRows,
  moneyRow,
  moneyTotalRow,
  type SheetRestaurant,
} from './sheetSections';
import { formatDirectionLabel, formatShiftStatusLabel, isPooled, shiftDriverName } from './shiftLabels';

const moneyRows = ({ summary, payment }: UnifiedSalesReport) => [
  sectionRow(translate('reports.dailyModal.financialSummary')),
  moneyRow('reports.sales.netRevenue', summary.netRevenue),
  moneyRow('reports.sales.grossOrderValue', summary.grossOrderValue),
  moneyRow('reports.exportDoc.salesTax', summary.salesTax),
  moneyRow('reports.exportDoc.tips', summary.tips),
  ...lackingRows(summary),
  spacerRow(),
  sectionRow(translate('reports.sales.paymentBreakdown')),
  moneyRow('reports.sales.cashCount', payment.cash, { count: payment.counts.cash }),
  moneyRow('reports.exportDoc.cardTerminalCount', payment.terminal, { count: payment.counts.terminal }),
  moneyRow('reports.exportDoc.cardManualKeyedCount', payment.manualKeyedIn, {
    count: payment.counts.manualKeyedIn,
  }),
  moneyRow('reports.exportDoc.cardInAppCount', payment.cardUi, { count: payment.counts.cardUi }),
  moneyTotalRow('reports.sales.totalSettledCount', payment.total, { count: payment.counts.total }),
];

function shiftRow(shift: DriverShift): string {
  const pool = translate(isPooled(shift) ? 'reports.drivers.pooledBadge' : 'reports.drivers.internalBadge');
  const deliveries = translate('reports.drivers.deliveriesCount', { count: shift.total_deliveries ?? 0 });
  const settlement = formatCents(Math.abs(readWhole(shift.net_settlement_cents)));
  return dataRow(
    `${shiftDriverName(shift)} (${pool})`,
    `${formatShiftStatusLabel(shift)} - ${deliveries}`,
    `${settlement} (${formatDirectionLabel(shift)})`,
  );
}

const deliveryRow = (row: DeliveryAuditRow) =>
  dataRow(
    `${formatOrderCode(row.orderNumber ?? row.orderId)} (${formatUsDateTime(row.deliveredAt ?? row.assignedAt)})`,
    `${row.driverName} - ${getCompletionSourceLabel(row.completionSource)}`,
    formatCents(row.orderTotalCents),
  );

interface SalesSheetLists {
  shifts?: readonly DriverShift[] | null;
  auditRows?: readonly DeliveryAuditRow[] | null;
  /** What the lists lack. */
  notices?: readonly string[];
}

function salesSheet(report: UnifiedSalesReport, { shifts, auditRows }: SalesSheetLists): string[] {
  return [
    ...moneyRows(report),
    ...fulfillmentRows(report),
    ...itemRows(report),
    ...(shifts?.length
      ? listRows(
          [
            'reports.exportDoc.driverShiftCol',
            'reports.exportDoc.statusDeliveriesCol',
            'reports.exportDoc.netSettlementCol',
          ],
          shifts.map(shiftRow),
        )
      : []),
    ...(auditRows?.length
      ? listRows(
          [
            'reports.exportDoc.deliveryOrderCol',
            'reports.exportDoc.driverCompletionCol',
            'reports.exportDoc.orderTotalCol',
          ],
          auditRows.map(deliveryRow),
        )
      : []),
  ];
}

/** Shares a period's sales, with its driver shifts and deliveries, as a spreadsheet. */
export async function exportSalesReportXls(
  report: UnifiedSalesReport | null | undefined,
  restaurant?: SheetRestaurant,
  periodLabel?: string | null,
  lists: SalesSheetLists = {},
): Promise<void> {
  if (!report) throw new Error(translate('reports.exportDoc.noExportData'));
  if (!canWriteFiles()) throw new Error(translate('reports.dailyModal.fsUnavailable'));
  const period = periodLabel || translate('reports.datePresets.today');
  const head = headRows(
    translate('reports.exportDoc.salesOpsReport'),
    restaurant,
    translate('reports.dailyModal.periodPrefix', { period }),
    [report.notice ?? '', ...(lists.notices ?? [])],
  );
  const today = getWallClock(Date.now(), getActiveStoreTimeZone()).toISOString().slice(0, 10);
  const isShared = await shareSheet(
    `zorvanik-report-${today}`,
    [...head, ...salesSheet(report, lists)],
    translate('reports.exportDoc.exportDialogTitle'),
  );
  if (!isShared) throw new Error(translate('reports.dailyModal.shareUnavailableMsg'));
}
