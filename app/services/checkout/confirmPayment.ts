import { savedService } from '../../../services/SavedService';
import type { Translate } from '../../i18n/translate';
import { formatCents, formatOrderCode } from '../../shared/formatters';
import { useOrderStore } from '../../store/useOrderStore';
import type { OrderRecord } from '../OrderService';
import {
  buildPosOrderPayload,
  mergeCheckoutOrderResult,
  type PosOrderPayload,
  processCheckout,
} from '../PaymentOrchestrator';
import { isNetworkError } from '../supabase/client';
import { afterwards, queueOrder, startNextOrder } from './endings';
import { tellFailure } from './failures';
import type { PaymentFlowContext } from './flow';
import { showCartAlert } from './notices';
import { OrderChangedError } from './orderErrors';
import { claimOrderKey, withOrderKey } from './orderKey';
import { toOrderInput } from './payload';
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
    tellFailure(error, t, 'pos.cart.paymentFailedTitle', 'pos.cart.paymentFailedMessage');
    if (error instanceof OrderChangedError) flow.onOrderChanged?.();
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
  const { payments, cashPayments, paymentMethod, customerServiceFeeCents, processingFeeCents } = sale;
  // Without the fees of its cards: when the payment is refused, the order doesn't owe them.
  const orderPayload = buildPosOrderPayload({ ...toOrderInput(flow), paymentMethod });
  const fees = { serviceFeeCents: customerServiceFeeCents, processingFeeCents };
  try {
    const { order } = await withOrderKey(sale, (idempotencyKey) =>
      processCheckout({ orderPayload, payments, cashPayments, ...fees, restoredOrderId, idempotencyKey }),
    );
    finishSale(flow, sale, order);
  } catch (error) {
    if (restoredOrderId || payments.length > 0 || !isNetworkError(error)) throw error;
    const idempotencyKey = await claimOrderKey(sale);
    const isQueued = await queueOrder(flow, {
      mode: 'cash_paid',
      orderPayload,
      cashPayments,
      idempotencyKey,
    });
    if (isQueued) finishSale(flow, sale, asPaid(orderPayload));
  }
}

/** A sale that still has to reach the backend, which will give it its number. */
const asPaid = (orderPayload: PosOrderPayload): OrderRecord =>
  mergeCheckoutOrderResult({ baseOrder: {}, orderPayload, checkoutResult: { payment_status: 'paid' } });

function finishSale(flow: PaymentFlowContext, sale: Sale, order: OrderRecord): void {
  const { t } = flow;
  const { totalCents, cashTender } = sale;
  const code = formatOrderCode(order);
  afterwards(
    () => flow.setFinalizingOrder(false),
    () => flow.setShowPaymentModal(false),
    () => startNextOrder(flow, true),
    () => {
      if (cashTender.changeCents > 0)
        flow.setChangeDueSummary({ orderCode: code, totalCents, ...cashTender });
    },
    () => (order.id ? tellSold(t, code, totalCents) : tellQueued(t)),
    () => showInLists(order),
    () =>
      triggerAutoPrintInBackground({
        savedOrder: order,
        activeRestaurant: flow.activeRestaurant,
        subTotal: flow.subTotal,
        tax: flow.tax,
        total: totalCents / 100,
        cashTender,
        t,
      }),
  );
}

function tellSold(t: Translate, code: string, totalCents: number): void {
  const text = t('pos.cart.paymentSuccessSummary', { code, total: formatCents(totalCents) });
  showCartAlert(t('pos.cart.paymentSuccessTitle'), text, 'success');
}

const tellQueued = (t: Translate) =>
  showCartAlert(t('pos.cart.savedOfflineTitle'), t('pos.cart.cashSavedOfflineMessage'), 'info');

function showInLists(order: OrderRecord): void {
  if (!order.id) return;
  void savedService.removeOrderLocally(order.id).catch(() => {});
  useOrderStore.getState().upsertOrder(order);
}
