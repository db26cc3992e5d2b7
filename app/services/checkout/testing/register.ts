import { testTablet } from '../../../../test/testTablet';
import type { CartState } from '../../../store/cart/store';
import type { CartProduct } from '../../../store/cart/types';
import type { PaymentEntry } from '../paying/entries';
import type { CartOrder } from '../placing/cartOrder';
import { takeBack } from './takeBack';

const counter = () =>
  testTablet(async () => ({
    ...(await import('../placing/cartOrder')),
    ...(await import('../changedOrder')),
    ...(await import('../paying/collectPayment')),
    ...(await import('../paying/confirmPayment')),
    ...(await import('../paying/leftCash')),
    ...(await import('../takingBack/restoreOrder')),
    ...(await import('../takingBack/resumeOrder')),
    ...(await import('../placing/saveOrder')),
    ...(await import('../../../../services/SavedService')),
    ...(await import('../../../providers/network/connection')),
    ...(await import('../../../store/cart/persistence')),
    ...(await import('../../../store/useOfflineStore')),
    ...(await import('../../../store/useOrderStore')),
  }));
type Counter = ReturnType<typeof counter>;

function takenOf(amount: number) {
  const amountCents = Math.round(amount * 100);
  return { id: 1, methodLabel: '', amount, amountCents, fee: 0, isPartial: false, timestamp: '' };
}
const inCashOf = (amount: number, received = amount) => ({
  method: 'cash' as const,
  received,
  receivedCents: Math.round(received * 100),
  change: received - amount,
  changeCents: Math.round((received - amount) * 100),
});
const onCardOf = (amount: number) => ({
  method: 'card-present' as const,
  cardType: 'credit' as const,
  cardBrand: 'visa',
  last4: '4242',
  baseAmountCents: Math.round(amount * 100),
  charged_total: amount,
  intent_id: 'pi_1',
  stripeAccountId: 'acct_1',
  serviceFeeCents: 0,
  processingFeeCents: 0,
  tipCents: 0,
  tip: 0,
});

/** A register with a disk of its own, and what staff do at its counter. */
export class Register {
  private constructor(
    private readonly tablet: Counter,
    private app: Awaited<ReturnType<Counter['startApp']>>,
  ) {}

  static async open(): Promise<Register> {
    const tablet = counter();
    return new Register(tablet, await tablet.startApp());
  }

  async restart(): Promise<void> {
    await this.app.flushAllCartPersistence();
    this.app = await this.tablet.startApp();
  }

  /** The device is full from now on: after the next start everything is as it was. */
  fillDisk(): void {
    this.tablet.disk.set = () => {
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

  get lines(): { note: string; quantity: number }[] {
    return this.cart.cartItems.map(({ instructions: note, quantity }) => ({ note, quantity }));
  }

  /** The cart as one text: "2 no. 7, 1 no. 9" */
  get content(): string {
    return this.lines.map(({ note, quantity }) => `${quantity} ${note}`).join(', ');
  }

  get totalCents(): number {
    return this.order().totalCents;
  }

  /** Orders in the outbox. */
  get waiting(): number {
    return this.app.useOfflineStore.getState().syncQueue.length;
  }

  /** Orders that it has given up. */
  get failed(): number {
    return this.app.useOfflineStore.getState().deadLetterQueue.length;
  }

  readonly add = (...dishes: CartProduct[]): void => dishes.forEach((dish) => this.cart.addToCart(dish));
  readonly addNoted = (dish: CartProduct, note: string): void => this.cart.addToCart(dish, [], note);
  /** Whom the order is for, where and when. */
  readonly arrange = (settings: Partial<CartState>) => this.app.useCartStore.setState(settings);
  readonly change = (position: number, by: 1 | -1): void => {
    const { id } = this.cart.cartItems[position];
    this.cart[by > 0 ? 'increaseQuantity' : 'decreaseQuantity'](id);
  };
  readonly emptyLines = (): void => this.cart.cartItems.forEach(({ id }) => this.cart.removeItem(id));
  readonly clear = (): void => this.cart.clearCart();
  /** Whatever waits at this register is gone. */
  forget(): void {
    this.clear();
    this.app.useOfflineStore.getState().clearQueue();
    this.app.useOfflineStore.getState().clearDeadLetterQueue();
  }

  readonly takeBack = (orderId: number): Promise<void> => takeBack(this.app, orderId);

  readonly save = (): Promise<boolean> => this.app.executeSaveOrder(this.order());
  readonly payLater = (): Promise<boolean> => this.app.executePayLaterOrder(this.order());
  readonly sync = () => this.app.triggerSync();

  /** Whether the payment dialog opens. */
  readonly charge = (): Promise<boolean> => this.app.reviewCartOrder(this.order());

  readonly deleteSaved = (orderId: number): Promise<boolean> =>
    this.app.savedService.deleteSavedOrder(orderId);

  /** Takes cash for an order of the list. False when nothing is to be collected any more. */
  async collect(orderId: number, received?: number): Promise<boolean> {
    const known = await this.app.readPresentOrder(orderId).catch(() => null);
    if (!known) return false;
    const opened: (typeof known)[] = [];
    await this.app.openPayment(known, (present) => void opened.push(present));
    if (opened.length === 0) return false;
    const [order] = opened;
    const owed = this.app.owedCentsOf(order) / 100;
    let isPaid = false;
    await this.app.executeOrderScreenPayment({
      order,
      payments: [{ ...takenOf(owed), ...inCashOf(owed, received) }],
      onPaid: () => (isPaid = true),
    });
    return isPaid;
  }

  /** Closes the payment dialog, or hears of what was left there since. */
  async leavePayment(): Promise<void> {
    this.app.endCashSale();
    await this.app.tellLeftCash();
  }

  /** Presses "Process Payment" after the guest has paid all of it. */
  pay(method: 'cash' | 'card' = 'cash', received?: number): Promise<void> {
    const order = this.order();
    const taken = takenOf(order.total);
    const payment: PaymentEntry =
      method === 'cash'
        ? { ...taken, ...inCashOf(order.total, received) }
        : { ...taken, ...onCardOf(order.total) };
    const nothing = () => {};
    return this.app.executeConfirmPayment({
      order,
      payments: [payment],
      onPaid: nothing,
      onOrderChanged: nothing,
    });
  }

  private order(): CartOrder {
    return this.app.takeOrder(() => null);
  }
}
