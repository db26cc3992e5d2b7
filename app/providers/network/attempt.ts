import { translate } from '../../i18n/translate';
import { EdgeFunctionError, isNetworkError } from '../../services/supabase/errors';
import { at, messageOf, textField } from '../../shared/fields';
import type { OutboxEntry } from '../../store/outbox/types';
import { showToast } from '../../store/toasts';
import { MAX_NON_NETWORK_RETRIES, useOfflineStore } from '../../store/useOfflineStore';
import { sendEntry } from './sendEntry';

/**
 * `unanswered`: nobody has looked at this order. `cutOff`: the next one would fail as well. `unpayable`: the next payment
 * would.
 */
export type Outcome = 'sent' | 'refused' | 'unanswered' | 'unpayable' | 'cutOff';

/** Sends one order and notes in the outbox how that went. */
export async function tryToSend(entry: OutboxEntry): Promise<Outcome> {
  try {
    await sendEntry(entry);
    useOfflineStore.getState().dequeueOrder(entry.id);
    return 'sent';
  } catch (error) {
    if (textField(error, 'code') === 'AUTH_REQUIRED') return 'cutOff';
    // The database has taken the order before its payment is asked for.
    if (isNetworkError(error)) return error instanceof EdgeFunctionError ? 'unpayable' : 'cutOff';
    if (BUSY.includes(Number(at(error, 'status')))) return 'unanswered';
    if (!isMissingRight(error)) countRefusal(entry, messageOf(error) || 'Checkout rejected');
    return 'refused';
  }
}

/** A backend or something before it that is down or has too much to do. */
const BUSY = [408, 429, 502, 503, 504];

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
