import { cancelSavedOrder, cancelSavedOrdersBefore } from '../app/data/orders/cancellation';
import { fetchOrderById } from '../app/data/orders/reads';
import { replaceOrderItems } from '../app/data/orders/writes';
import { fetchBusinessPaymentConfig, setBusinessPaymentMode } from '../app/data/payments/businessConfig';
import type { Id, Order, OrderItem } from '../app/data/types';
import { OrderChangedError } from '../app/services/checkout/placing/orderErrors';
import { claimOrderKey } from '../app/services/checkout/placing/orderKey';
import { buildPosOrderPayload } from '../app/services/checkout/placing/payload';
import { placeOrder } from '../app/services/checkout/placing/placeOrder';
import { getCurrentTenantScope, registerResetOnScopeChange } from '../app/utils/authStorage';
import { getBusinessDayBounds } from '../app/utils/businessDay';
import { SavedOrdersCache } from './savedOrders/cache';
import { readPayload } from './savedOrders/payload';
import { transformOrder } from './savedOrders/savedOrder';
import type { SavedOrder, SavedOrderPayload } from './savedOrders/types';

export type * from './savedOrders/types';

const DAY_MS = 86_400_000;

const REFUSALS = {
  abandoned: 'Active business and location required to save an order.',
  pending: 'Active business and location required for Pay Later order.',
};

/** Carts parked for later, and orders that are paid later. */
export class SavedService extends SavedOrdersCache {
  async saveOrder(payload: SavedOrderPayload): Promise<SavedOrder> {
    const order = transformOrder(await this.place(payload, 'abandoned'));
    await this.changeList((orders) => [order, ...orders.filter(({ id }) => id !== order.id)], order);
    return order;
  }

  /** Gives an order that was taken back into the cart the cart's content. One that the kitchen has got stays there. */
  async updateSavedOrder(orderId: Id, payload: SavedOrderPayload): Promise<SavedOrder> {
    const order = transformOrder(await this.place(payload, 'abandoned', orderId));
    await this.changeList((orders) => orders.map((old) => (old.id === order.id ? order : old)), order);
    return order;
  }

  /** Gives the order as the order book takes it. */
  async savePayLaterOrder(payload: SavedOrderPayload): Promise<Order> {
    const order = await this.place(payload, 'pending', payload.restoredOrderId);
    const isOther = ({ id }: SavedOrder) => id !== order.id;
    await this.changeList((orders) => orders.filter(isOther), transformOrder(order));
    return order;
  }

  /** False when another register has resumed the order meanwhile: then it stays. */
  async deleteSavedOrder(orderId: Id): Promise<boolean> {
    const isDeleted = await cancelSavedOrder({ orderId, businessId: await this.getBusinessId() });
    await this.removeOrderLocally(orderId);
    return isDeleted;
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

  private async place(
    payload: SavedOrderPayload,
    status: 'abandoned' | 'pending',
    restoredOrderId?: Id | null,
  ): Promise<Order> {
    const [businessId, locationId] = [await this.getBusinessId(), await this.getActiveRestaurantId()];
    if (!businessId || !locationId) throw new Error(REFUSALS[status]);
    const key = payload.idempotencyKey || (await claimOrderKey());
    const content = buildPosOrderPayload({
      ...readPayload(payload),
      paymentMethod: status === 'abandoned' ? payload.paymentMethod : null,
      status,
      businessId,
      locationId,
    });
    const placed = await placeOrder({ content, key, restoredOrderId }).catch((error: unknown) => {
      // A repeated request: the order had taken it before others went on with it.
      if (error instanceof OrderChangedError && error.isTaken) return error.order;
      throw error;
    });
    // The order stands, whether it can be read again or not.
    return (await fetchOrderById(placed.id, businessId, locationId).catch(() => null)) ?? placed;
  }
}

export const savedService = new SavedService();
export default savedService;

registerResetOnScopeChange(() => savedService.clearCache());
