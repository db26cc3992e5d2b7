import { translate } from '../../i18n/translate';
import { endSilence } from '../../services/checkout/placing/sendOrQueue';
import { supabase } from '../../services/supabase/client';
import { messageOf } from '../../shared/fields';
import type { OutboxEntry } from '../../store/outbox/types';
import { showToast } from '../../store/toasts';
import { restoreOutbox, useOfflineStore } from '../../store/useOfflineStore';
import type { RetryTimer } from '../../utils/retryTimer';
import { tryToSend } from './attempt';

export interface DrainInput {
  checkConnection: () => Promise<boolean>;
  setIsSyncing: (isSyncing: boolean) => void;
  retryTimer: RetryTimer;
}

export interface DrainResult {
  syncedCount: number;
  remainingCount: number;
}

/** What the passes of one run needn't ask again. */
interface Run {
  triedIds: Set<string>;
  /** They would keep each other waiting half a minute. Unpaid orders go past them. */
  arePaymentsDown: boolean;
}

let running: Promise<number> | null = null;
let isWantedAgain = false;

/** When payments last got no answer. They go last then: one that never gets any must not hold up the others for good. */
const unpayableAt = new Map<string, number>();
const lastTryOf = ({ id }: OutboxEntry) => unpayableAt.get(id) ?? 0;

/** Sends the waiting orders, oldest first. Asked for while it runs, it goes over them once more. */
export async function drainOfflineOutbox(input: DrainInput): Promise<DrainResult> {
  isWantedAgain = true;
  const syncedCount = running ? 0 : await (running = runPasses(input));
  return { syncedCount, remainingCount: useOfflineStore.getState().getQueueSize() };
}

/** Resolves when no order is being sent any more. */
export async function drainIsOver(): Promise<void> {
  await running;
}

async function runPasses(input: DrainInput): Promise<number> {
  const run: Run = { triedIds: new Set(), arePaymentsDown: false };
  let syncedCount = 0;
  try {
    while (isWantedAgain) {
      isWantedAgain = false;
      syncedCount += await runPass(input, run);
    }
  } finally {
    running = null;
  }
  return syncedCount;
}

async function runPass(input: DrainInput, run: Run): Promise<number> {
  const { setIsSyncing, retryTimer } = input;
  const pass = { syncedCount: 0, isOutage: run.arePaymentsDown };
  try {
    const entries = await findSendable(input, run);
    if (!entries.length) return 0;
    setIsSyncing(true);
    await sendAll(entries, pass, run);
    if (pass.syncedCount) {
      retryTimer.resetDelay();
      reportSynced(pass.syncedCount);
      // While orders wait, new ones join them, and the next try may be a minute away.
      isWantedAgain ||= !pass.isOutage;
    }
  } catch (error) {
    console.warn('[NetworkProvider] Outbox sync error:', messageOf(error) || error);
  }
  setIsSyncing(false);
  if (!useOfflineStore.getState().getQueueSize()) return pass.syncedCount;
  if (pass.isOutage) retryTimer.startAfterOutage();
  else retryTimer.startAfterRefusal();
  return pass.syncedCount;
}

/** The orders that can go out now. Without a signed-in person the backend would refuse them all. */
async function findSendable({ checkConnection }: DrainInput, run: Run) {
  await restoreOutbox();
  const { syncQueue } = useOfflineStore.getState();
  const entries = syncQueue
    .filter((entry) => isDue(entry, run))
    .toSorted((one, other) => lastTryOf(one) - lastTryOf(other));
  if (!entries.length) return [];
  const { data } = await supabase.auth.getSession();
  return data.session && (await checkConnection()) ? entries : [];
}

/** Triggers come in bursts, and three of them must not use up an order's three attempts. */
const isDue = ({ id, mode }: OutboxEntry, { triedIds, arePaymentsDown }: Run) =>
  !triedIds.has(id) && !(arePaymentsDown && mode === 'cash_paid');

async function sendAll(
  entries: readonly OutboxEntry[],
  pass: { syncedCount: number; isOutage: boolean },
  run: Run,
): Promise<void> {
  for (const entry of entries) {
    if (!isDue(entry, run)) continue;
    const outcome = await tryToSend(entry);
    if (outcome === 'sent') pass.syncedCount += 1;
    if (outcome === 'sent' || outcome === 'refused') endSilence(entry.mode);
    else pass.isOutage = true;
    if (outcome === 'cutOff') return;
    if (outcome === 'unpayable') {
      run.arePaymentsDown = true;
      unpayableAt.set(entry.id, performance.now());
    }
    run.triedIds.add(entry.id);
  }
}

function reportSynced(count: number): void {
  const text = translate('common.offline.ordersSyncedMessage', { count });
  showToast('success', translate('common.offline.ordersSyncedTitle'), text);
}
