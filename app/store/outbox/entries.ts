/*
 * Makes outbox entries from order data and moves them between the sync queue and the dead letters.
 * createEntry takes a copy of the order, countFailure notes a failed attempt, giveUp sets an entry
 * aside and tryAgain queues it once more. None of them changes the lists it is given, so the
 * caller has to keep the result.
 */
import { readWhole } from '../../shared/numbers';
import type { OutboxEntry, OutboxLists, OutboxMode, OutboxOrderData } from './types';

/**
 * The first match decides: a given mode, then payments, then key and status. A 'pos_off_saved' key
 * with status 'pending' is therefore save_only, as is an order that gives no hint at all.
 */
export function resolveOfflineOrderMode(data: OutboxOrderData, key = data.idempotencyKey ?? ''): OutboxMode {
  if (data.mode) return data.mode;
  if (data.cashPayments?.length || data.payments?.length) return 'cash_paid';
  const status = data.orderPayload?.status;
  if (key.startsWith('pos_off_saved') || status === 'abandoned') return 'save_only';
  return key.startsWith('pos_off_paylater') || status === 'pending' ? 'pay_later' : 'save_only';
}

export function createEntry(data: OutboxOrderData): OutboxEntry {
  // The cart goes on changing while its order waits.
  const copy: OutboxOrderData = JSON.parse(JSON.stringify(data));
  // The id doubles as the idempotency key, so every retry carries the same one. A generated key
  // has digits after 'pos_off_' and matches neither prefix, which leaves the mode to payments and
  // status.
  const id = copy.idempotencyKey || `pos_off_${Date.now()}_${Math.random().toString(36).slice(2, 8)}`;
  const mode = resolveOfflineOrderMode(copy, id);
  return {
    id,
    idempotencyKey: id,
    mode,
    businessId: copy.orderPayload?.business_id ?? null,
    locationId: copy.orderPayload?.location_id ?? null,
    orderData: { ...copy, idempotencyKey: id, mode },
    createdAt: new Date().toISOString(),
    retryCount: 0,
    lastError: null,
    status: 'pending',
  };
}

export function totalCentsOf({ orderData }: OutboxEntry): number {
  const { orderPayload, total }: { orderPayload?: { total?: unknown }; total?: unknown } = orderData;
  // A payload total of 0 counts; only a missing one falls back to the outer total.
  return readWhole(orderPayload?.total ?? total);
}

type Entries = readonly OutboxEntry[];

export const findEntry = (entries: Entries, id: string) => entries.find((entry) => entry.id === id);
export const withoutEntry = (entries: Entries, id: string) => entries.filter((entry) => entry.id !== id);

export const countFailure = (entries: Entries, id: string, message: string | null): Entries =>
  entries.map((entry) =>
    entry.id === id
      ? {
          ...entry,
          retryCount: entry.retryCount + 1,
          lastError: message,
          lastAttemptAt: new Date().toISOString(),
        }
      : entry,
  );

/**
 * An id already among the dead letters leaves the queue without being added twice. The last
 * attempt counts too: 2 retries become 3.
 */
export function giveUp({ syncQueue, deadLetterQueue }: OutboxLists, id: string, reason: string): OutboxLists {
  const entry = findEntry(syncQueue, id);
  const isNew = entry && !findEntry(deadLetterQueue, id);
  const deadLetter = isNew && {
    ...entry,
    retryCount: entry.retryCount + 1,
    status: 'dead_letter' as const,
    deadLetterReason: reason,
    lastError: reason,
    failedAt: new Date().toISOString(),
  };
  return {
    syncQueue: withoutEntry(syncQueue, id),
    deadLetterQueue: deadLetter ? [...deadLetterQueue, deadLetter] : deadLetterQueue,
  };
}

/**
 * The entry keeps its id and idempotency key and joins the end of the queue. An unknown id changes
 * nothing.
 */
export function tryAgain({ syncQueue, deadLetterQueue }: OutboxLists, id: string): OutboxLists {
  const deadLetter = findEntry(deadLetterQueue, id);
  if (!deadLetter) return { syncQueue, deadLetterQueue };
  const entry: OutboxEntry = {
    ...deadLetter,
    retryCount: 0,
    status: 'pending',
    lastError: null,
    deadLetterReason: null,
    failedAt: null,
  };
  return { syncQueue: [...syncQueue, entry], deadLetterQueue: withoutEntry(deadLetterQueue, id) };
}
