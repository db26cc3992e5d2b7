import { cancelSavedOrder, cancelSavedOrdersBefore } from '../app/data/orders/cancellation';
import { fetchOrderById } from '../app/data/orders/reads';
import { createOrderIdempotent, replaceOrderItems } from '../app/data/orders/writes';
import { fetchBusinessPaymentConfig, setBusinessPaymentMode } from '../app/data/paymentsRepo';
import type { Id, Order, OrderItem } from '../app/data/types';
import { claimActionKey } from '../app/services/checkout/actionKeys';
import { buildPosOrderPayload, type PosOrderInput } from '../app/services/checkout/payload';
import { getCurrentTenantScope, registerResetOnScopeChange } from '../app/utils/authStorage';
import { getBusinessDayBounds } from '../app/utils/businessDay';
import { SavedOrdersCache } from './savedOrders/cache';
import { readPayload, rewriteSavedOrder } from './savedOrders/payload';
import { transformOrder } from './savedOrders/savedOrder';
import type { SavedOrder, SavedOrderPayload } from './savedOrders/types';

export type * from './savedOrders/types';

const DAY_MS = 86_400_000;

/** Carts parked for later, and orders that are paid later. */
export class SavedService extends SavedOrdersCache {
  async saveOrder(payload: SavedOrderPayload): Promise<SavedOrder> {
    const scope = await this.requireScope('Active business and location required to save an order.');
    const paymentMethod = payload.paymentMethod || 'cash';
    const input = { ...readPayload(payload), ...scope, paymentMethod, status: 'abandoned' };
    const key = payload.idempotencyKey || (await claimActionKey('save'));
    const order = transformOrder(await createOrder(input, key));
    await this.changeList((orders) => [order, ...orders.filter(({ id }) => id !== order.id)]);
    return order;
  }

  /** Parks an order again that was taken back into the cart. */
  async updateSavedOrder(orderId: Id, payload: SavedOrderPayload): Promise<SavedOrder | null> {
    const businessId = await this.getBusinessId();
    if (!businessId) throw new Error('Missing active business_id');
    const locationId = await this.getActiveRestaurantId();
    await rewriteSavedOrder(orderId, { ...readPayload(payload), businessId, locationId });
    const order = transformOrder(await fetchOrderById(orderId, businessId));
    if (order) await this.changeList((orders) => orders.map((old) => (old.id === order.id ? order : old)));
    return order;
  }

  /** Gives the order as the order book takes it. */
  async savePayLaterOrder(payload: SavedOrderPayload): Promise<Order> {
    const scope = await this.requireScope('Active business and location required for Pay Later order.');
    const input = { ...readPayload(payload), ...scope, paymentMethod: 'cash', status: 'pending' };
    const key = payload.idempotencyKey || (await claimActionKey('payLater'));
    const order = await createOrder(input, key);
    const { restoredOrderId } = payload;
    if (restoredOrderId && Number(restoredOrderId) !== order.id) {
      await this.deleteSavedOrder(restoredOrderId).catch(() => {});
    }
    await this.removeOrderLocally(order.id);
    return order;
  }

  /** False when another register has resumed the order meanwhile: then it stays. */
  async deleteSavedOrder(orderId: Id): Promise<boolean> {
    const businessId = await this.getBusinessId();
    await this.removeOrderLocally(orderId);
    return cancelSavedOrder({ orderId, businessId });
  }

  /** Removes what was saved before the last business days; 1 keeps those of today. */
  async deleteOldOrders(days = 1): Promise<void> {
    const [businessId, locationId] = [await this.getBusinessId(), await this.getActiveRestaurantId()];
    if (businessId && locationId) {
      const lastDay = new Date(Date.now() - (days - 1) * DAY_MS);
      const { startIso } = getBusinessDayBounds(getCurrentTenantScope().activeRestaurant, lastDay);
      await cancelSavedOrdersBefore({ businessId, locationId, createdBeforeIso: startIso });
    }
    await this.refreshCache();
  }

  deleteOrderItems(orderId: Id): Promise<OrderItem[]> {
    return replaceOrderItems(orderId, []);
  }

  async getStripeTestMode(): Promise<boolean> {
    const { business, stripeTestMode } = getCurrentTenantScope();
    if (business?.stripe_test_mode != null) return business.stripe_test_mode;
    const businessId = await this.getBusinessId();
    if (!businessId) return false;
    const config = await fetchBusinessPaymentConfig(businessId).catch(() => null);
    return config ? Boolean(config.stripe_test_mode) : stripeTestMode;
  }

  async setStripeTestMode(testMode: boolean): Promise<boolean> {
    const businessId = await this.getBusinessId();
    if (!businessId) throw new Error('Missing active business_id to update Stripe test mode.');
    const answer = await setBusinessPaymentMode({ businessId, testMode });
    return answer?.stripe_test_mode ?? testMode;
  }

  private async requireScope(refusal: string): Promise<{ businessId: number; locationId: number }> {
    const [businessId, locationId] = [await this.getBusinessId(), await this.getActiveRestaurantId()];
    if (!businessId || !locationId) throw new Error(refusal);
    return { businessId, locationId };
  }
}

async function createOrder(input: PosOrderInput, key: string): Promise<Order> {
  const answer = await createOrderIdempotent(buildPosOrderPayload(input), key);
  const created = answer.order ?? answer;
  if (!isOrder(created)) throw new Error('Order creation RPC did not return an order ID.');
  // The order stands, whether it can be read again or not.
  return (await fetchOrderById(created.id, input.businessId).catch(() => null)) ?? created;
}

const isOrder = (record: Partial<Order>): record is Order => Boolean(record.id);

export const savedService = new SavedService();
export default savedService;

registerResetOnScopeChange(() => savedService.clearCache());
