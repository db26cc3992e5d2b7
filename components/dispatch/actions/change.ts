import { create } from 'zustand';
import type { Id } from '../../../app/data/types';
import { translate } from '../../../app/i18n/translate';
import { sentenceOf } from '../../../app/services/failure';
import { reloadFleet } from '../../../app/store/drivers/follower';
import { hideToast, showToast, type ToastKind } from '../../../app/store/toasts';
import { useOrderStore } from '../../../app/store/useOrderStore';
import { getScopeVersion, registerResetOnScopeChange } from '../../../app/utils/authStorage';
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

/** The order, driver or shift that each kind of change is busy with. */
export const useRunningChanges = create<{ [Kind in ChangeKind]?: Id }>(() => ({}));
registerResetOnScopeChange(() => useRunningChanges.setState({}, true));

/** What came of something that the dispatcher did: never a mere remark, which would wait for its turn. */
export function tell(kind: ToastKind, title: TranslationKey, text: string): void {
  if (kind === 'info') hideToast();
  showToast(kind, translate(title), text);
}

/**
 * Runs one change of its kind at a time: pressed twice, it happens once. `isHere` tells whether the device still works for
 * the same location; if not, nothing of the change is shown any more.
 */
export async function runChange(
  kind: ChangeKind,
  subject: Id,
  work: (isHere: () => boolean) => Promise<unknown>,
  [title, text]: readonly [TranslationKey, TranslationKey],
): Promise<void> {
  if (useRunningChanges.getState()[kind] !== undefined) return;
  const version = getScopeVersion();
  const isHere = () => getScopeVersion() === version;
  useRunningChanges.setState({ [kind]: subject });
  try {
    await work(isHere);
  } catch (error) {
    if (isHere()) tell('error', title, sentenceOf(error, translate, text));
    // The request may have arrived all the same, or somebody else was faster.
    void reloadBoard();
  } finally {
    if (isHere()) useRunningChanges.setState({ [kind]: undefined });
  }
}

/** Reads what may have changed, also while the change feeds are down. */
export async function reloadBoard(): Promise<void> {
  await Promise.all([useOrderStore.getState().reconcileOnForeground(), reloadFleet()]);
}
