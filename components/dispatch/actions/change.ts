import { create } from 'zustand';
import type { Id } from '../../../app/data/types';
import { labelled } from '../../../app/i18n/labelled';
import { translate } from '../../../app/i18n/translate';
import { sentenceOf } from '../../../app/services/failure';
import { reloadFleet } from '../../../app/store/drivers/follower';
import {
  hideToast,
  showNextToast,
  showToast,
  type Toast,
  type ToastKind,
  useToastStore,
} from '../../../app/store/toasts';
import { useOrderStore } from '../../../app/store/useOrderStore';
import { getScopeVersion, registerResetOnScopeChange } from '../../../app/utils/authStorage';
import { readInTurn } from '../../../app/utils/readTurns';
import type { TranslationKey } from '../../../locales/types';

export type ChangeKind =
  | 'assign'
  | 'deliver'
  | 'undispatch'
  | 'return'
  | 'settle'
  | 'recalculate'
  | 'saveLedger'
  | 'printRapport'
  | 'printReceipts';

const keyOf = (kind: ChangeKind, subject?: Id) => `${kind} ${subject}`;

/** Each order, driver and shift for itself: a driver is back with four orders, and the first answer takes its time. */
export const useRunningChanges = create<Readonly<Record<string, true>>>(() => ({}));
registerResetOnScopeChange(() => useRunningChanges.setState({}, true));

export const isRunning = (kind: ChangeKind, subject: Id): boolean =>
  keyOf(kind, subject) in useRunningChanges.getState();

export const useIsRunning = (kind: ChangeKind, subject?: Id): boolean =>
  useRunningChanges((running) => keyOf(kind, subject) in running);

interface Failed {
  name: string;
  title: TranslationKey;
  text: string;
}

/** `left` is what failed of something that went well otherwise: nothing that is told next must hide that either. */
export type Tell = (kind: ToastKind, title: TranslationKey, text: string, left?: Failed) => void;

/** What came of something that the dispatcher did: never a mere remark, which would wait for its turn. */
export const tell: Tell = (kind, title, text) => {
  if (kind === 'info') hideToast();
  showToast(kind, translate(title), text);
};

const shownToast = () => useToastStore.getState().toast;

/** Whoever taps sooner after a failure has not read of it yet. */
const READING_MS = 1000;

/** What failed last, whose change that was, when, and the toast that says so. */
let failure = { key: '', names: [''], reason: '', time: -Infinity, toast: null as Toast | null };

/**
 * Of four orders that are ticked off quickly one may fail: the success of the next one must not hide that, and `name` tells
 * which it was. Several that fail alike, as without a network, are named together.
 */
function outcomeTeller(key: string, name = ''): Tell {
  const readUntil = performance.now() - READING_MS;
  return (kind, title, text, left) => {
    const isUnread = failure.key !== key && failure.time > readUntil && failure.toast === shownToast();
    if (kind !== 'error' && isUnread) {
      showNextToast(kind, translate(title), text);
      return;
    }
    const failed = left ?? { name, title, text };
    const reason = `${failed.title} ${failed.text}`;
    const others = isUnread && failure.reason === reason ? failure.names : [];
    const names = [...new Set([...others, failed.name])];
    tell(kind, title, kind === 'error' && name ? labelled(names.join(', '), text) : text);
    if (kind === 'error' || left)
      failure = { key, names, reason, time: performance.now(), toast: shownToast() };
  };
}

/** `isHere` tells whether the device still works for the same location; if not, nothing of the change is shown any more. */
export type Work = (isHere: () => boolean, tellOutcome: Tell) => Promise<unknown>;

/** Changes the same thing once, although somebody pressed twice. */
export async function runChange(
  kind: ChangeKind,
  subject: Id,
  work: Work,
  [title, text]: readonly [TranslationKey, TranslationKey],
  name?: string,
): Promise<void> {
  if (isRunning(kind, subject)) return;
  const version = getScopeVersion();
  const isHere = () => getScopeVersion() === version;
  const key = keyOf(kind, subject);
  const tellOutcome = outcomeTeller(key, name);
  useRunningChanges.setState({ [key]: true });
  try {
    await work(isHere, tellOutcome);
  } catch (error) {
    if (isHere()) tellOutcome('error', title, sentenceOf(error, translate, text));
    // The request may have arrived all the same, or somebody else was faster.
    void reloadBoard();
  } finally {
    if (isHere()) useRunningChanges.setState(({ [key]: _ended, ...others }) => others, true);
  }
}

const reloadOrders = readInTurn(() => useOrderStore.getState().reconcileOnForeground());

/** Reads what may have changed, also while the change feeds are down. */
export async function reloadBoard(): Promise<void> {
  await Promise.all([reloadOrders(), reloadFleet()]);
}
