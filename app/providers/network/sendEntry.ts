import { savedService } from '../../../services/SavedService';
import { placeOrder } from '../../services/checkout/placeOrder';
import { processCheckout } from '../../services/checkout/processCheckout';
import type { PosOrderPayload, TenderInputs } from '../../services/checkout/types';
import type { OrderRecord } from '../../services/orders/types';
import type { OutboxEntry } from '../../store/useOfflineStore';
import { useOrderStore } from '../../store/useOrderStore';

/** Does in the backend what the counter did without it. Repeated, it finishes what is left to do. */
export async function sendEntry({ id, mode, orderData, createdAt }: OutboxEntry): Promise<void> {
  if (!orderData.orderPayload) throw new Error('The queued order has no content.');
  // It counts for the day on which it was taken.
  const content = { ...orderData.orderPayload, taken_at: createdAt };
  if (mode === 'cash_paid') {
    await showOrder(await payOrder(content, orderData, id));
    return;
  }
  const status = mode === 'save_only' ? 'abandoned' : 'pending';
  const { restoredOrderId, restoredLineIds } = orderData;
  const known = restoredLineIds && { known_line_ids: restoredLineIds };
  await showOrder(await placeOrder({ ...content, ...known, status }, id, restoredOrderId));
}

async function payOrder(
  orderPayload: PosOrderPayload,
  { payments, ...tenders }: TenderInputs,
  idempotencyKey: string,
): Promise<OrderRecord> {
  const cashPayments = tenders.cashPayments?.filter(({ amount }) => Number(amount) > 0) ?? [];
  if (!payments?.length && !cashPayments.length) {
    throw new Error('Queued paid order is missing explicit cash or card tender details.');
  }
  const sale = { orderPayload, payments, cashPayments, idempotencyKey, isFromOutbox: true };
  return (await processCheckout(sale)).order;
}

/** The backend has the order by now, so a failure here must not count as one of the order. */
async function showOrder(order: OrderRecord): Promise<void> {
  try {
    useOrderStore.getState().upsertOrder(order);
    await savedService.expireCache();
  } catch (error) {
    console.warn('[NetworkProvider] A sent order could not be shown:', error);
  }
}
