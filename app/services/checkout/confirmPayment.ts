import { savedService } from '../../../services/SavedService';
import { formatCents, formatOrderCode } from '../../shared/formatters';
import { useOrderStore } from '../../store/useOrderStore';
import type { OrderRecord } from '../OrderService';
import { buildPosOrderPayload, processCheckout } from '../PaymentOrchestrator';
import { isNetworkError } from '../supabase/client';
import { claimActionKey } from './actionKeys';
import { afterwards, queueOrder, startNextOrder } from './endings';
import type { PaymentFlowContext } from './flow';
import { reasonOf, showCartAlert } from './notices';
import { toOrderInput } from './payload';
import { payRestoredOrder } from './payRestoredOrder';
import { triggerAutoPrintInBackground } from './receipt';
import { type Sale, sumUpSale } from './tenders';

/** Records the order with the tenders that were taken for it. Whatever fails, the dialog keeps them for another try. */
export async function executeConfirmPayment(flow: PaymentFlowContext): Promise<void> {
  const { t } = flow;
  flow.setIsSaving(true);
  flow.setFinalizingOrder(true);
  try {
    await confirm(flow, sumUpSale(flow, flow.paymentData.payments));
  } catch (error) {
    const text = t('pos.cart.paymentFailedMessage', { error: reasonOf(error, t) });
    showCartAlert(t('pos.cart.paymentFailedTitle'), text);
  } finally {
    flow.setFinalizingOrder(false);
    flow.setIsSaving(false);
  }
}

async function confirm(flow: PaymentFlowContext, sale: Sale): Promise<void> {
  const { t, restoredOrderId } = flow;
  if (!flow.getActiveRestaurantId() || !flow.activeRestaurant?.business_id) {
    throw new Error(t('pos.cart.missingBusinessOrLocation'));
  }
  const idempotencyKey = await claimActionKey('charge', sale);
  let order: OrderRecord;
  try {
    order = restoredOrderId
      ? await payRestoredOrder(restoredOrderId, flow, sale, idempotencyKey)
      : await payNewOrder(flow, sale, idempotencyKey);
  } catch (error) {
    if (restoredOrderId || sale.payments.length > 0 || !isNetworkError(error)) throw error;
    const { cashPayments } = sale;
    const text = t('pos.cart.cashSavedOfflineMessage');
    await queueOrder(flow, { mode: 'cash_paid', idempotencyKey, cashPayments, text });
    return;
  }
  finishSale(flow, sale, order);
}

async function payNewOrder(flow: PaymentFlowContext, sale: Sale, idempotencyKey: string) {
  const { payments, cashPayments, paymentMethod, customerServiceFeeCents, totalCents } = sale;
  const orderPayload = buildPosOrderPayload({
    ...toOrderInput(flow),
    paymentMethod,
    serviceFeeCents: customerServiceFeeCents,
    customerServiceFeeCents,
    processingFeeCents: sale.processingFeeCents,
    tipCents: sale.tipCents,
    totalCents,
  });
  return (await processCheckout({ orderPayload, payments, cashPayments, idempotencyKey })).order;
}

function finishSale(flow: PaymentFlowContext, sale: Sale, order: OrderRecord): void {
  const { t } = flow;
  const { totalCents, cashTender } = sale;
  const code = formatOrderCode(order);
  afterwards(
    () => flow.setFinalizingOrder(false),
    () => flow.setShowPaymentModal(false),
    () => flow.onOrderComplete?.(),
    () => startNextOrder(flow),
    () => {
      if (cashTender.changeCents > 0)
        flow.setChangeDueSummary({ orderCode: code, totalCents, ...cashTender });
    },
    () => {
      const total = formatCents(totalCents);
      const text = t('pos.cart.paymentSuccessSummary', { code, total });
      showCartAlert(t('pos.cart.paymentSuccessTitle'), text, 'success');
    },
    () => useOrderStore.getState().upsertOrder(order),
    () => void savedService.removeOrderLocally(order.id).catch(() => {}),
    () =>
      triggerAutoPrintInBackground({
        savedOrder: order,
        activeRestaurant: flow.activeRestaurant,
        subTotal: flow.subTotal,
        tax: flow.tax,
        total: totalCents / 100,
        cashTender: cashTender.receivedCents > 0 ? cashTender : null,
        t,
      }),
  );
}
