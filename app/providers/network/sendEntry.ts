import { savedService } from '../../../services/SavedService';
import { cancelUnpaidOrder } from '../../data/orders/cancellation';
import { createOrderIdempotent } from '../../data/orders/writes';
import { processCheckout } from '../../services/checkout/processCheckout';
import type { PosOrderPayload, TenderInputs } from '../../services/checkout/types';
import type { OrderRecord } from '../../services/orders/types';
import type { OutboxEntry } from '../../store/useOfflineStore';
import { useOrderStore } from '../../store/useOrderStore';

/** Does in the backend what the counter did without it. Repeated, it finishes what is left to do. */
export async function sendEntry({ id, mode, orderData }: OutboxEntry): Promise<void> {
  const { orderPayload, restoredOrderId } = orderData;
  if (!orderPayload) throw new Error('The queued order has no content.');
  const order =
    mode === 'cash_paid'
      ? await payOrder(orderPayload, orderData, id)
      : await createOrder({ ...orderPayload, status: mode === 'save_only' ? 'abandoned' : 'pending' }, id);

  if (restoredOrderId && Number(restoredOrderId) !== order.id) {
    const { business_id: businessId, location_id: locationId } = orderPayload;
    await cancelUnpaidOrder({ orderId: restoredOrderId, businessId, locationId });
  }
  await showOrder(order);
}

async function createOrder(payload: PosOrderPayload, key: string): Promise<OrderRecord> {
  const answer = await createOrderIdempotent(payload, key);
  return answer.order ?? answer;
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
