import { createStore } from 'zustand/vanilla';
import { translate } from '../../../app/i18n/translate';
import { onReconnect } from '../../../app/providers/network/connection';
import { readPresentOrder, tellOrderChanged } from '../../../app/services/checkout/changedOrder';
import { showCartAlert } from '../../../app/services/checkout/notices';
import { restoreOrder } from '../../../app/services/checkout/takingBack/restoreOrder';
import { messageOf } from '../../../app/shared/fields';
import { ORDER_STATUSES } from '../../../app/shared/vocab';
import { useOfflineStore } from '../../../app/store/useOfflineStore';
import { getScopeVersion } from '../../../app/utils/authStorage';
import type { SavedOrder } from '../../../services/savedOrders/types';
import { savedService } from '../../../services/SavedService';

const { ABANDONED, CANCELLED } = ORDER_STATUSES;

interface SavedOrdersState {
  orders: readonly SavedOrder[];
  /** Nothing is known yet; or nothing could be learned. */
  state: 'loading' | 'failed' | 'known';
  isRefreshing: boolean;
  /** The order whose details are open. */
  shown: SavedOrder | null;
  /** What is to be deleted once that is confirmed. */
  asked: SavedOrder | 'old' | null;
}

/** The saved orders of the location, and what staff do with them. */
export class SavedOrderActions {
  readonly store = createStore<SavedOrdersState>(() => ({
    orders: [],
    state: 'loading',
    isRefreshing: false,
    shown: null,
    asked: null,
  }));

  constructor(private readonly openCounter: () => void) {}

  /** Shows at once what the device knows, then what the backend has by now. */
  readonly fetchSavedOrdersFlow = async (): Promise<void> => {
    const version = getScopeVersion();
    const known = await savedService.getKnownOrders();
    if (savedService.isKnown) this.store.setState({ orders: known, state: 'known' });
    await savedService.refreshCache();
    const orders = await savedService.getKnownOrders();
    // Another location's tab shows its own.
    if (getScopeVersion() !== version) return;
    this.store.setState({ orders, state: savedService.isKnown ? 'known' : 'failed' });
  };

  readonly refresh = async (): Promise<void> => {
    this.store.setState({ isRefreshing: true });
    await this.fetchSavedOrdersFlow();
    this.store.setState({ isRefreshing: false });
  };

  /** After a change. A read that began before it would show the list as it was. */
  private async readAnew(): Promise<void> {
    await savedService.fetchPromise;
    await this.fetchSavedOrdersFlow();
  }

  /** Learns what an outage kept from the list, and what it kept on this device, until the returned function is called. */
  readonly followNetwork = (): (() => void) => {
    const stopConnection = onReconnect(() => this.readAnew());
    const stopOutbox = useOfflineStore.subscribe(({ syncQueue }, before) => {
      if (syncQueue.length < before.syncQueue.length) void this.readAnew();
    });
    return () => {
      stopConnection();
      stopOutbox();
    };
  };

  readonly show = (order: SavedOrder): void => this.store.setState({ shown: order });
  readonly closeDetails = (): void => this.store.setState({ shown: null });
  readonly ask = (asked: SavedOrder | 'old'): void => this.store.setState({ asked });
  readonly cancelAsking = (): void => this.store.setState({ asked: null });

  readonly resumeSavedOrderFlow = async ({ id: orderId }: SavedOrder): Promise<void> => {
    this.closeDetails();
    const isResumed = await restoreOrder({
      orderId,
      mayBeRestored: ({ status, closed }) => status === ABANDONED && !closed,
      openCounter: this.openCounter,
      failure: 'orders.saved.resumeFailed',
    });
    if (!isResumed) await this.readAnew();
  };

  /** Does what was asked about. */
  readonly confirm = async (): Promise<void> => {
    const { asked } = this.store.getState();
    this.cancelAsking();
    if (asked === 'old') await this.handleDeleteOldOrders();
    else if (asked) await this.deleteOrder(asked);
  };

  private async deleteOrder({ id }: SavedOrder): Promise<void> {
    try {
      const isDeleted = (await savedService.deleteSavedOrder(id)) || (await this.wasDeleted(id));
      if (isDeleted)
        showCartAlert(translate('common.success'), translate('orders.saved.deleteSuccess'), 'success');
    } catch (error) {
      tellFailure('orders.saved.deleteFailed', error);
    }
    await this.readAnew();
  }

  /** Whether it is gone all the same; else staff learn what has become of it. */
  private async wasDeleted(orderId: number): Promise<boolean> {
    const present = await readPresentOrder(orderId);
    if (present.status !== CANCELLED) tellOrderChanged(present);
    return present.status === CANCELLED;
  }

  private async handleDeleteOldOrders(): Promise<void> {
    try {
      await savedService.deleteOldOrders(1);
      showCartAlert(translate('common.success'), translate('orders.saved.deleteOldSuccess'), 'success');
    } catch (error) {
      tellFailure('orders.saved.deleteOldFailed', error);
    }
    await this.readAnew();
  }
}

function tellFailure(
  text: 'orders.saved.deleteFailed' | 'orders.saved.deleteOldFailed',
  error: unknown,
): void {
  console.warn('[SavedOrders] Deleting failed:', messageOf(error) || error);
  showCartAlert(translate('common.error'), translate(text));
}
