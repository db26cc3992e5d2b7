import { translate } from '../../i18n/translate';
import { isNetworkError } from '../../services/supabase/client';
import { at, messageOf, textField } from '../../shared/fields';
import { showToast } from '../../store/toasts';
import { MAX_NON_NETWORK_RETRIES, type OutboxEntry, useOfflineStore } from '../../store/useOfflineStore';
import { sendEntry } from './sendEntry';

/** `cutOff`: the next order would fail as well. */
export type Outcome = 'sent' | 'refused' | 'cutOff';

/** Sends one order and notes in the outbox how that went. */
export async function tryToSend(entry: OutboxEntry): Promise<Outcome> {
  const { dequeueOrder, incrementRetry } = useOfflineStore.getState();
  try {
    await sendEntry(entry);
    dequeueOrder(entry.id);
    return 'sent';
  } catch (error) {
    const reason = messageOf(error);
    if (isNetworkError(error) || textField(error, 'code') === 'AUTH_REQUIRED') {
      incrementRetry(entry.id, reason || 'Network unavailable');
      return 'cutOff';
    }
    if (!isMissingRight(error)) countRefusal(entry, reason || 'Checkout rejected');
    return 'refused';
  }
}

/** Codes of the database's API for a missing right and for tokens that it doesn't accept. */
const RIGHTS_CODES = ['42501', 'PGRST301', 'PGRST302', 'PGRST303'];

/** The order is good, but belongs to a business whose staff aren't signed in now. */
function isMissingRight(error: unknown): boolean {
  const status = at(error, 'status');
  return status === 401 || status === 403 || RIGHTS_CODES.includes(textField(error, 'code'));
}

function countRefusal({ id, mode, retryCount }: OutboxEntry, reason: string): void {
  const { incrementRetry, moveToDeadLetter } = useOfflineStore.getState();
  if (retryCount + 1 < MAX_NON_NETWORK_RETRIES) {
    incrementRetry(id, reason);
    return;
  }
  moveToDeadLetter(id, reason);
  if (mode === 'cash_paid') showToast('error', translate('nav.header.deadLetterCashTitle'), reason, 5000);
}
