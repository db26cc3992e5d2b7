import { formatPaymentMethodStatic } from '../../app/i18n/formatters';
import { translate } from '../../app/i18n/translate';
import { sendWaitingNow } from '../../app/providers/network/connection';
import { countPendingCaptures } from '../../app/services/checkout/paying/capture';
import { findRecords as findOpenIntents } from '../../app/services/payments/openIntentRecords';
import { formatMoneyCents } from '../../app/shared/formatters';
import { totalCentsOf } from '../../app/store/outbox/entries';
import type { OutboxEntry } from '../../app/store/outbox/types';
import { useOfflineStore } from '../../app/store/useOfflineStore';
import { formatUsTime } from '../../app/utils/money';
import { inTime } from '../../platform/timeLimit';

/** Nobody who goes home waits longer for a network that hangs. */
const SENDING_MS = 8000;
const MOST_NAMED = 6;

/**
 * Sends what waits on this device. What is left after that, in words, would stay here until somebody of the same business
 * signs in again; null when nothing is.
 */
export async function sendWaitingWork(): Promise<string | null> {
  if ((await describeWaitingWork()) === null) return null;
  await inTime(sendWaitingNow(), SENDING_MS).catch(() => {});
  return describeWaitingWork();
}

async function describeWaitingWork(): Promise<string | null> {
  const { syncQueue: orders } = useOfflineStore.getState();
  const [captures, intents] = await Promise.all([countPendingCaptures(), findOpenIntents()]);
  const cards = captures + intents.length;
  if (orders.length + cards === 0) return null;
  const unnamed = orders.length - MOST_NAMED;
  const lines = [
    ...orders.slice(0, MOST_NAMED).map(describeOrder),
    ...(unnamed > 0 ? [translate('signOut.moreOrders', { count: unnamed })] : []),
    ...(cards > 0 ? [translate('signOut.cards', { count: cards })] : []),
  ];
  return translate('signOut.waiting', { list: lines.join('\n') });
}

const PAYMENTS = {
  cash_paid: () => formatPaymentMethodStatic('cash'),
  pay_later: () => translate('common.statuses.unpaid'),
  save_only: () => translate('signOut.savedOrder'),
};

const describeOrder = (order: OutboxEntry) =>
  [formatUsTime(order.createdAt), formatMoneyCents(totalCentsOf(order)), PAYMENTS[order.mode]()].join(' · ');
