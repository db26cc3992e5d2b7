import { create } from 'zustand';
import { translate } from '../i18n/translate';
import { countFailure, createEntry, findEntry, giveUp, tryAgain, withoutEntry } from './outbox/entries';
import { readStoredLists, writeLists } from './outbox/storedLists';
import type { OutboxLists, OutboxOrderData } from './outbox/types';
import { showToast } from './toasts';

export { resolveOfflineOrderMode, totalCentsOf } from './outbox/entries';
export type * from './outbox/types';

/** Refusals after which an order waits for staff. */
export const MAX_NON_NETWORK_RETRIES = 3;

interface OutboxActions {
  /** Resolves with the entry's id once the order is on disk. Rejects when it can't be stored, and then it isn't queued. */
  enqueueOrder: (data: OutboxOrderData) => Promise<string>;
  dequeueOrder: (id: string) => void;
  incrementRetry: (id: string, message?: string | null) => void;
  moveToDeadLetter: (id: string, reason?: string) => void;
  retryDeadLetter: (id: string) => void;
  dismissDeadLetter: (id: string) => void;
  clearDeadLetterQueue: () => void;
  clearQueue: () => void;
  getQueueSize: () => number;
}

export type OutboxState = OutboxLists & OutboxActions;

/** Orders taken without a network. They outlast restarts, sign-outs and changes of the location. */
export const useOfflineStore = create<OutboxState>((set, get) => {
  const change = (edit: (lists: OutboxLists) => Partial<OutboxLists>) => {
    set(edit);
    // An entry that is sent again after a failed write keeps its key, so nothing happens twice.
    inTurn(() => writeLists(get())).catch((error: unknown) =>
      console.warn('[useOfflineStore] The outbox could not be stored:', error),
    );
  };
  return {
    syncQueue: [],
    deadLetterQueue: [],

    async enqueueOrder(data) {
      const entry = createEntry(data);
      return inTurn(async () => {
        const { syncQueue, deadLetterQueue } = get();
        if (findEntry(syncQueue, entry.id)) return entry.id;
        await writeLists({ syncQueue: [...syncQueue, entry], deadLetterQueue });
        set((lists) => ({ syncQueue: [...lists.syncQueue, entry] }));
        return entry.id;
      });
    },
    dequeueOrder: (id) => change(({ syncQueue }) => ({ syncQueue: withoutEntry(syncQueue, id) })),
    incrementRetry: (id, message = null) =>
      change(({ syncQueue }) => ({ syncQueue: countFailure(syncQueue, id, message) })),
    moveToDeadLetter: (id, reason = 'Permanent sync failure') => change((lists) => giveUp(lists, id, reason)),
    retryDeadLetter: (id) => change((lists) => tryAgain(lists, id)),
    dismissDeadLetter: (id) =>
      change(({ deadLetterQueue }) => ({ deadLetterQueue: withoutEntry(deadLetterQueue, id) })),
    clearDeadLetterQueue: () => change(() => ({ deadLetterQueue: [] })),
    clearQueue: () => change(() => ({ syncQueue: [] })),
    getQueueSize: () => get().syncQueue.length,
  };
});

export default useOfflineStore;

let restoring: Promise<void> | null = null;

/** Takes up what earlier runs of the app left. Until that has worked nothing is written, since it would be lost. */
export function restoreOutbox(): Promise<void> {
  restoring ??= restore().catch((error: unknown) => {
    restoring = null;
    throw error;
  });
  return restoring;
}

async function restore(): Promise<void> {
  const { lists, isDamaged } = await readStoredLists();
  useOfflineStore.setState(lists);
  if (!isDamaged) return;
  console.warn('[useOfflineStore] Stored orders could not be read. Their text is kept.');
  showToast('error', translate('common.error'), translate('outbox.unreadable'), 5000);
}

let lastTurn: Promise<unknown> = Promise.resolve();

/** One write after the other, each of the lists as they are then. */
function inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
  const turn = lastTurn.then(restoreOutbox).then(work);
  lastTurn = turn.catch(() => {});
  return turn;
}
