import { expect, vi } from 'vitest';
import { signInTo, testBackend } from '../../../../local-backend/testing';
import { HARBOR } from '../../../../supabase/functions/tests/restaurant';
import { deviceStorage } from '../../../../test/deviceStorage';
import type { CartProduct } from '../../../store/cart/types';
import type { PaymentEntry } from '../entries';
import type { PaymentFlowContext } from '../flow';

async function startApp({ open }: ReturnType<typeof deviceStorage>) {
  vi.resetModules();
  vi.doMock('../../../../platform/storage', () => ({ storage: open() }));
  vi.doMock('../../../../platform/network', () => ({
    getNetworkState: async () => ({ isConnected: true }),
    getDeviceAddress: async () => '',
  }));
  vi.doMock('../../../utils/retryTimer');
  const app = {
    ...(await import('../cartOrder')),
    ...(await import('../confirmPayment')),
    ...(await import('../payLater')),
    ...(await import('../restoreOrder')),
    ...(await import('../resumeOrder')),
    ...(await import('../saveOrder')),
    ...(await import('../../supabase/client')),
    ...(await import('../../../i18n/translate')),
    ...(await import('../../../providers/network/connection')),
    ...(await import('../../../store/toasts')),
    ...(await import('../../../store/useCartStore')),
    ...(await import('../../../store/useOfflineStore')),
    ...(await import('../../../store/useOrderStore')),
    ...(await import('../../../utils/authStorage')),
  };
  await vi.waitFor(() => expect(app.useCartStore.persist.hasHydrated()).toBe(true));
  app.setCurrentTenantScope({ businessId: HARBOR, locationId: HARBOR });
  return app;
}

const TAX_RATE = 0.06;

function takenOf(amount: number) {
  const amountCents = Math.round(amount * 100);
  return { id: 1, methodLabel: '', amount, amountCents, fee: 0, isPartial: false, timestamp: '' };
}
const inCashOf = (received: number) => ({
  ...{ method: 'cash' as const, received, receivedCents: Math.round(received * 100) },
  ...{ change: 0, changeCents: 0 },
});
const onCardOf = (amount: number) => ({
  ...{ method: 'card-present' as const, cardType: 'credit' as const, cardBrand: 'visa', last4: '4242' },
  ...{
    baseAmountCents: Math.round(amount * 100),
    charged_total: amount,
    intent_id: 'pi_1',
    stripeAccountId: 'acct_1',
  },
  ...{ serviceFeeCents: 0, processingFeeCents: 0, tipCents: 0, tip: 0 },
});

/** A register with a disk of its own, and what staff do at its counter. */
export class Register {
  private constructor(
    private readonly disk: ReturnType<typeof deviceStorage>,
    private app: Awaited<ReturnType<typeof startApp>>,
  ) {}

  static async open(): Promise<Register> {
    vi.stubEnv('EXPO_PUBLIC_SUPABASE_URL', (await testBackend()).url);
    const disk = deviceStorage();
    const app = await startApp(disk);
    await signInTo(app.supabase, 'cashier@harbor.test');
    return new Register(disk, app);
  }

  async restart(): Promise<void> {
    this.app = await startApp(this.disk);
  }

  /** The device is full from now on: after the next start everything is as it was. */
  fillDisk(): void {
    this.disk.disk.set = () => {
      throw new Error('Disk full');
    };
  }

  private get cart() {
    return this.app.useCartStore.getState();
  }

  /** What staff read last. */
  get told(): string {
    return this.app.useToastStore.getState().toast?.text ?? '';
  }

  get isCartEmpty(): boolean {
    return this.cart.cartItems.length === 0;
  }

  readonly add = (...dishes: CartProduct[]): void => dishes.forEach((dish) => this.cart.addToCart(dish));
  readonly emptyLines = (): void => this.cart.cartItems.forEach(({ id }) => this.cart.removeItem(id));
  readonly clear = (): void => this.cart.clearCart();

  async takeBack(orderId: number): Promise<void> {
    const isRestored = await this.app.restoreOrder({
      orderId,
      mayBeRestored: () => true,
      openCounter: () => {},
      failure: 'common.error',
    });
    if (!isRestored) throw new Error(`Order ${orderId} was not taken back: ${this.told}`);
    await this.app.resumeSavedOrderFromStorage();
  }

  readonly save = (): Promise<void> => this.app.executeSaveOrder(this.flow());
  readonly payLater = (): Promise<void> => this.app.executePayLaterOrder(this.flow());
  readonly sync = () => this.app.triggerSync();

  /** Whether the payment dialog opens. */
  readonly charge = (): Promise<boolean> => this.app.isCartOrderOpen(this.flow());

  /** Presses "Process Payment" after the guest has paid all of it. */
  pay(method: 'cash' | 'card' = 'cash'): Promise<void> {
    const flow = this.flow();
    const taken = takenOf(flow.total);
    const payment: PaymentEntry =
      method === 'cash' ? { ...taken, ...inCashOf(flow.total) } : { ...taken, ...onCardOf(flow.total) };
    return this.app.executeConfirmPayment({ ...flow, paymentData: { payments: [payment] } });
  }

  private flow(): PaymentFlowContext {
    const { cartItems, tipCents, clearCart } = this.cart;
    return {
      ...this.app.calculateCartTotals(cartItems, null, TAX_RATE, 0, tipCents),
      cartItems,
      getActiveRestaurantId: () => HARBOR,
      activeRestaurant: { id: HARBOR, business_id: HARBOR, name: 'Harbor' },
      selectedCustomer: null,
      getFulfillmentData: () => ({
        ...{ source: 'pos', fulfillment_type: 'pickup', table_number: null, orderTiming: 'asap' },
        ...{ fulfillmentTime: null, deliveryInstructions: null, instructions: null, customerData: null },
        ...{ address: null, delivery_address: null, delivery_fee: 0, delivery_fee_cents: 0 },
      }),
      getToppingById: () => null,
      getLineTotal: ({ product, quantity }) => Number(product.price) * quantity,
      taxRate: TAX_RATE,
      ...{ orderType: 'Pickup', tableNumber: '', fulfillmentTime: null, feeConfig: null },
      restoredOrderId: this.app.useOrderStore.getState().restoredOrderId,
      t: this.app.translate,
      enqueueOrder: this.app.useOfflineStore.getState().enqueueOrder,
      setFinalizingOrder: () => {},
      setIsSaving: () => {},
      setShowPaymentModal: () => {},
      setChangeDueSummary: () => {},
      onClearCart: clearCart,
      resetCustomerSearch: () => {},
      paymentData: { payments: [] },
    };
  }
}
