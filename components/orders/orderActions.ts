import { createStore } from 'zustand/vanilla';
import { translate } from '../../app/i18n/translate';
import { readPresentOrder, tellOrderChanged } from '../../app/services/checkout/changedOrder';
import {
  executeOrderScreenPayment,
  openPayment,
  tellNotPayable,
} from '../../app/services/checkout/paying/collectPayment';
import type { ChangeDueSummary, PaymentEntry } from '../../app/services/checkout/paying/entries';
import { restoreOrder } from '../../app/services/checkout/takingBack/restoreOrder';
import { tellFailure } from '../../app/services/failure';
import { isPayable } from '../../app/services/orders/statusRules';
import type { OrderView } from '../../app/services/orders/types';
import { isUnanswered } from '../../app/services/supabase/errors';
import { ORDER_STATUSES } from '../../app/shared/vocab';
import { openAfter } from '../../app/store/openAfter';
import { shieldLastTap } from '../ui/TapGuard';
import { awaitsTip, mayBeRestored, mustBePaidFirst } from './orderRules';
import { confirmTip, executeOrderStatusUpdate } from './statusChange';

/** What stands above the list, one at a time; a question about a tip also above an order's details. */
type OpenDialog =
  | { kind: 'payment' | 'tip' | 'receipt'; order: OrderView }
  | { kind: 'changeDue'; summary: ChangeDueSummary };

interface OrderActionsState {
  /** The order whose details are open. */
  selectedId: number | null;
  dialog: OpenDialog | null;
  /** Orders with which something is being done: a second press must not do it again. */
  busyIds: readonly number[];
}

/** What staff do with the orders of the list. Each function stays the same, so that no row is drawn anew for it. */
export class OrderActions {
  readonly store = createStore<OrderActionsState>(() => ({ selectedId: null, dialog: null, busyIds: [] }));

  constructor(private readonly openCounter: () => void) {}

  readonly open = ({ id }: OrderView): void => this.store.setState({ selectedId: id });
  readonly close = (): void => this.store.setState({ selectedId: null });
  readonly closeDialog = (): void => this.store.setState({ dialog: null });

  /** Takes over what another register has made of the order that a dialog is about. */
  readonly follow = (order: OrderView): void => {
    const { dialog } = this.store.getState();
    if (dialog?.kind === 'payment' && isPayable(order)) {
      this.store.setState({ dialog: { ...dialog, order } });
    } else if (dialog?.kind === 'tip' && !awaitsTip(order)) {
      this.closeDialog();
      tellOrderChanged(order);
    }
  };

  readonly callOffPayment = (order: OrderView): void => {
    this.closeDialog();
    tellNotPayable(order);
  };

  readonly changeStatus = (order: OrderView, status: string): Promise<void> =>
    this.alone(order, async () => {
      if (status === ORDER_STATUSES.DONE && mustBePaidFirst(order)) {
        await this.beginPayment(order);
        return;
      }
      const askForTip = () => this.store.setState({ dialog: { kind: 'tip', order } });
      await this.closeAfter(order, executeOrderStatusUpdate(order, status, askForTip));
    });

  readonly confirmTip = (order: OrderView, tip: number): Promise<void> => {
    this.closeDialog();
    return this.alone(order, () => this.closeAfter(order, confirmTip(order, tip)));
  };

  readonly collectPayment = (order: OrderView): Promise<void> =>
    this.alone(order, () => this.beginPayment(order));

  readonly pay = (order: OrderView, payments: readonly PaymentEntry[]): Promise<void> =>
    executeOrderScreenPayment({
      order,
      payments,
      onPaid: (summary) => this.store.setState({ dialog: summary && { kind: 'changeDue', summary } }),
    });

  readonly printReceipt = (order: OrderView): Promise<void> =>
    this.alone(order, async () => {
      try {
        const present = readPresentOrder(order.id).catch((error: unknown) => {
          // The printer is in the house, so a guest gets a receipt also when nobody answers.
          if (isUnanswered(error)) return order;
          throw error;
        });
        await openAfter(present, (shown) =>
          this.store.setState({ dialog: { kind: 'receipt', order: shown } }),
        );
      } catch (error) {
        tellFailure(translate('orders.toasts.loadOrderErrorTitle'), error);
      }
    });

  readonly restore = async ({ id: orderId }: OrderView): Promise<void> => {
    this.close();
    const { openCounter } = this;
    await restoreOrder({ orderId, mayBeRestored, openCounter, failure: 'orders.toasts.restoreFailed' });
  };

  private beginPayment(asked: OrderView): Promise<void> {
    return openPayment(asked, (order) =>
      this.store.setState({ selectedId: null, dialog: { kind: 'payment', order } }),
    );
  }

  /** Closes an order's details once a step that was taken there is done, unless staff have left them since. */
  private async closeAfter({ id }: OrderView, step: Promise<boolean>): Promise<void> {
    let areStillOpen = this.store.getState().selectedId === id;
    const stop = this.store.subscribe(({ selectedId }) => {
      areStillOpen &&= selectedId === id;
    });
    if ((await step) && areStillOpen) this.close();
    stop();
  }

  private async alone({ id }: OrderView, work: () => Promise<unknown>): Promise<void> {
    if (this.store.getState().busyIds.includes(id)) return;
    this.store.setState(({ busyIds }) => ({ busyIds: [...busyIds, id] }));
    try {
      await work();
    } finally {
      // "Complete Order" comes to the place of "Start Preparing", where a double tap would press it, too.
      shieldLastTap();
      this.store.setState(({ busyIds }) => ({ busyIds: busyIds.filter((busy) => busy !== id) }));
    }
  }
}
