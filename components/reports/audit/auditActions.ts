import { translate } from '../../../app/i18n/translate';
import { messageOf } from '../../../app/shared/fields';
import { openAfter } from '../../../app/store/openAfter';
import { showToast } from '../../../app/store/toasts';
import { fetchOrderDetailForReceipt } from '../../../data/reports/fullOrder';
import { stripMarkupToPlainText } from '../../../services/print/markup';
import { printService } from '../../../services/print/PrintService';
import type { ReceiptOrderRecord } from '../../../services/receiptOrder';
import { resolveReceiptDeliveryAddress } from '../../../services/receiptRules';
import type { DeliveryAuditRow } from '../../../services/reports/deliveryAudit';
import { normalizeOrderForReceipt } from '../../../services/reports/receiptOrder';
import { previewSlip, printSlip } from '../desk/printing';
import { chosenPeriod, currentRecords, setterOfVisit, useDeskState } from '../desk/state';

export async function previewDeliveryAudit(): Promise<void> {
  const audit = currentRecords('audit');
  if (!audit) return;
  const { key, label: period } = chosenPeriod();
  await previewSlip((restaurant) => ({
    id: `preview_audit_${key}`,
    title: translate('reports.toasts.previewAuditTitle', { period }),
    plainTextPreview: stripMarkupToPlainText(
      printService.buildDeliveryAuditMarkup(audit, restaurant, period),
      printService.getLineWidth(),
    ),
  }));
}

export async function printDeliveryAudit80mmFlow(): Promise<void> {
  const audit = currentRecords('audit');
  if (!audit) return;
  await printSlip(
    (restaurant) => printService.printDeliveryAuditMarkup(audit, restaurant, chosenPeriod().label),
    'reports.toasts.deliveryAuditPrinted',
    'reports.toasts.printAuditErrorMsg',
  );
}

/** The whole order of a delivery, else the little that the delivery knows of it. */
async function readOrder({ orderId, order }: DeliveryAuditRow): Promise<ReceiptOrderRecord | null> {
  if (!orderId) return order;
  try {
    return (await fetchOrderDetailForReceipt({ orderId })) ?? order;
  } catch (failure) {
    console.warn('[Reports] Failed to fetch full order detail for receipt:', messageOf(failure));
    return order;
  }
}

async function readReceipt(delivery: DeliveryAuditRow): Promise<ReceiptOrderRecord | null> {
  const order = await readOrder(delivery);
  if (!order) return null;
  const { assignment } = delivery;
  const { transaction, transaction_id, processing_fee_cents } = order;
  return {
    ...normalizeOrderForReceipt(order, { ...assignment }),
    transaction,
    transaction_id,
    processing_fee_cents,
    deliveryAddress: resolveReceiptDeliveryAddress({ ...order, assignment }),
  };
}

export async function previewAuditOrderFlow(delivery: DeliveryAuditRow): Promise<void> {
  if (useDeskState.getState().receiptLoadingId !== null) return;
  const setState = setterOfVisit();
  setState({ receiptLoadingId: delivery.id });
  await openAfter(readReceipt(delivery), (receiptOrder) => {
    setState({ receiptOrder });
    if (receiptOrder) return;
    const text = translate('reports.toasts.previewUnavailableMsg');
    showToast('error', translate('reports.toasts.previewUnavailableTitle'), text);
  });
  setState({ receiptLoadingId: null });
}

export async function printAuditOrderThermalFlow(delivery: DeliveryAuditRow): Promise<void> {
  await printSlip(
    async (restaurant) => {
      const receipt = await readReceipt(delivery);
      if (!receipt) throw new Error(translate('reports.toasts.previewUnavailableMsg'));
      return printService.printOrderMarkup(receipt, restaurant, { kickDrawer: false });
    },
    'reports.toasts.orderReceiptPrinted',
    'reports.toasts.printOrderReceiptErrorMsg',
  );
}
