import { create } from 'zustand';
import { persist } from 'zustand/middleware';
import { registerResetOnScopeChange } from '../utils/authStorage';
import { IDLE, liveBook } from './orderBook/live';
import { NO_RESTORED_ORDERS, persistence, restoredOrderOperations } from './orderBook/restoredOrderId';
import type { OrderStore } from './orderBook/types';

export { makeOrderScopeKey } from './orderBook/restoredOrderId';
export type * from './orderBook/types';

/** The live orders of the active location. */
export const useOrderStore = create<OrderStore>()(
  persist((setState, getState) => {
    const store = { setState, getState };
    return {
      ...IDLE,
      realtimeUnsubscribe: null,
      restoredOrderByScope: NO_RESTORED_ORDERS,
      isFinalizingOrder: false,
      setFinalizingOrder: (isFinalizingOrder) => setState({ isFinalizingOrder }),
      ...restoredOrderOperations(store),
      ...liveBook(store),
    };
  }, persistence),
);
export default useOrderStore;

registerResetOnScopeChange(() => useOrderStore.getState().cleanup());
