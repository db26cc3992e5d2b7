import type { Location } from '../../../app/data/types';
import type { Translate } from '../../../app/i18n/translate';
import { messageOf } from '../../../app/shared/fields';
import { showToast } from '../../../app/store/toasts';
import { fetchOrderDetailForReceipt } from '../../../data/reportsRepo';
import { printService, stripMarkupToPlainText } from '../../../services/print/PrintService';
import type { RestaurantRecord } from '../../../services/print/restaurantHeader';
import { type ReceiptOrderRecord, resolveReceiptDeliveryAddress } from '../../../services/receiptRules';
import { normalizeOrderForReceipt } from '../../../services/reportDocuments';
import type { ReportDateRange } from '../../../services/reportRules';
import type { DeliveryAuditReport, DeliveryAuditRow } from '../../../services/ReportService';
import { previewSlip, printSlip, type SlipPreviewing, type SlipPrinting } from '../desk/printing';

interface ShownAudit {
  /** Null unless the deliveries are those of the chosen period. */
  auditReport: DeliveryAuditReport | null;
  restaurantInfo: RestaurantRecord;
}

export async function previewDeliveryAudit(
  record: ShownAudit & SlipPreviewing & { activeDateRange: ReportDateRange },
): Promise<void> {
  const { auditReport, restaurantInfo, activeDateRange, t } = record;
  if (!auditReport) return;
  const { key, label } = activeDateRange;
  await previewSlip(record, () => ({
    id: `preview_audit_${key}`,
    title: t('reports.toasts.previewAuditTitle', { period: label }),
    plainTextPreview: stripMarkupToPlainText(
      printService.buildDeliveryAuditMarkup(auditReport, restaurantInfo, label),
      printService.getLineWidth(),
    ),
  }));
}

export async function printDeliveryAudit80mmFlow(
  record: ShownAudit & SlipPrinting & { activeDateRangeLabel: string },
): Promise<void> {
  const { auditReport, restaurantInfo, activeDateRangeLabel, t } = record;
  if (!auditReport) return;
  await printSlip(record, {
    print: () => printService.printDeliveryAuditMarkup(auditReport, restaurantInfo, activeDateRangeLabel),
    successTitle: t('reports.toasts.deliveryAuditPrinted'),
    errorText: 'reports.toasts.printAuditErrorMsg',
  });
}

/** The whole order of a delivery, else the little that the delivery knows of it. */
export async function resolveFullAuditOrderFlow(
  { orderId, order }: DeliveryAuditRow,
  activeRestaurant: Location | null,
): Promise<ReceiptOrderRecord | null> {
  if (!orderId) return order;
  try {
    return (
      (await fetchOrderDetailForReceipt({ businessId: activeRestaurant?.business_id, orderId })) ?? order
    );
  } catch (failure) {
    console.warn('[Reports] Failed to fetch full order detail for receipt:', messageOf(failure));
    return order;
  }
}

function receiptOf(order: ReceiptOrderRecord, { assignment }: DeliveryAuditRow): ReceiptOrderRecord {
  const { transaction, transaction_id, processing_fee_cents } = order;
  return {
    ...normalizeOrderForReceipt(order, { ...assignment }),
    transaction,
    transaction_id,
    processing_fee_cents,
    deliveryAddress: resolveReceiptDeliveryAddress({ ...order, assignment }),
  };
}

interface AuditOrder {
  auditRow: DeliveryAuditRow;
  resolveFullAuditOrder: (row: DeliveryAuditRow) => Promise<ReceiptOrderRecord | null>;
  t: Translate;
}

export async function previewAuditOrderFlow({
  auditRow,
  receiptLoadingId,
  resolveFullAuditOrder,
  setReceiptLoadingId,
  setReceiptOrder,
  t,
}: AuditOrder & {
  receiptLoadingId: number | null;
  setReceiptLoadingId: (id: number | null) => void;
  setReceiptOrder: (order: ReceiptOrderRecord) => void;
}): Promise<void> {
  if (receiptLoadingId !== null) return;
  setReceiptLoadingId(auditRow.id);
  const order = await resolveFullAuditOrder(auditRow);
  setReceiptLoadingId(null);
  if (order) {
    setReceiptOrder(receiptOf(order, auditRow));
    return;
  }
  showToast('error', t('reports.toasts.previewUnavailableTitle'), t('reports.toasts.previewUnavailableMsg'));
}

export async function printAuditOrderThermalFlow(
  record: AuditOrder & SlipPrinting & { restaurantInfo: RestaurantRecord },
): Promise<void> {
  const { auditRow, resolveFullAuditOrder, restaurantInfo, t } = record;
  await printSlip(record, {
    print: async () => {
      const order = await resolveFullAuditOrder(auditRow);
      if (!order) throw new Error(t('reports.toasts.previewUnavailableMsg'));
      const options = { kickDrawer: false };
      return printService.printOrderMarkup(receiptOf(order, auditRow), restaurantInfo, options);
    },
    successTitle: t('reports.toasts.orderReceiptPrinted'),
    errorText: 'reports.toasts.printOrderReceiptErrorMsg',
  });
}
