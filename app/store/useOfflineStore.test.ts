/*
 * Plays starts of the app by loading the outbox modules anew while the stored text stays, and
 * checks that no order is lost or doubled through restarts, failing storage and damaged text. The
 * helpers read the shared app variable, so a restart has to assign it before the lists are looked
 * at.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { buildPosOrderPayload } from '../services/checkout/placing/payload';
import type { OutboxOrderData } from './outbox/types';

const KEY = 'offline-sync-queue';

const order = (more: Partial<OutboxOrderData> = {}, status = 'draft'): OutboxOrderData => ({
  orderPayload: buildPosOrderPayload({ businessId: 7, locationId: 3, status, totalCents: 530 }),
  ...more,
});

/** The outbox as a start of the app has it. */
async function startApp() {
  // The queue, the turn order and the one-time restore live in module variables, so only a reset
  // gives an outbox that has read nothing yet. Storage is imported after it, so that spies reach
  // the instance this outbox uses.
  vi.resetModules();
  const { useOfflineStore, restoreOutbox } = await import('./useOfflineStore');
  const { useToastStore } = await import('./toasts');
  const { storage } = await import('../../platform/storage');
  const toast = () => useToastStore.getState().toast;
  return { outbox: useOfflineStore.getState, restoreOutbox, storage, toast };
}
let app: Awaited<ReturnType<typeof startApp>>;
/**
 * The waiting ids come first, the refused ones second, each in the order of its list.
 */
const ids = () =>
  [app.outbox().syncQueue, app.outbox().deadLetterQueue].map((list) => list.map(({ id }) => id));

beforeEach(async () => {
  app = await startApp();
});

it('has an order on disk before it says so, and keeps it once through a restart', async () => {
  const data = order({ idempotencyKey: 'a', cashPayments: [{ amount: 530 }] });
  expect(await app.outbox().enqueueOrder(data)).toBe('a');
  const stored = await AsyncStorage.getItem(KEY);
  expect(stored).toContain('"amount":530');

  app = await startApp();
  // Nothing was restored by hand: the first turn reads the disk before it works. So 'a' is found
  // there and only its id is returned, while 'b' takes the next turn and is added behind it.
  await Promise.all([
    app.outbox().enqueueOrder(data),
    app.outbox().enqueueOrder(order({ idempotencyKey: 'b' })),
  ]);
  expect(ids()).toEqual([['a', 'b'], []]);
  expect(app.outbox().syncQueue[0]).toMatchObject({
    idempotencyKey: 'a',
    mode: 'cash_paid',
    businessId: 7,
    locationId: 3,
    retryCount: 0,
    status: 'pending',
  });
});

it('takes no order that the device refuses to store', async () => {
  await app.outbox().enqueueOrder(order({ idempotencyKey: 'a' }));
  // The write comes before the list in memory is changed, so when it fails 'b' is in neither
  // place. The turn after it still runs, as the queue of turns swallows the failure.
  vi.spyOn(app.storage, 'setItem').mockRejectedValueOnce(new Error('database or disk is full'));
  await expect(app.outbox().enqueueOrder(order({ idempotencyKey: 'b' }))).rejects.toThrow('full');
  expect(ids()).toEqual([['a'], []]);
  await app.outbox().enqueueOrder(order({ idempotencyKey: 'c' }));
  expect(ids()).toEqual([['a', 'c'], []]);
});

it('writes nothing as long as the stored orders can not be read', async () => {
  await app.outbox().enqueueOrder(order({ idempotencyKey: 'a' }));
  app = await startApp();
  // A failed restore is forgotten, so the next order tries to read again. Had 'b' been written on
  // top of an unread text, 'a' would be gone; instead 'c' finds it.
  vi.spyOn(app.storage, 'getItem').mockRejectedValueOnce(new Error('busy'));
  await expect(app.outbox().enqueueOrder(order({ idempotencyKey: 'b' }))).rejects.toThrow('busy');
  await app.outbox().enqueueOrder(order({ idempotencyKey: 'c' }));
  expect(ids()).toEqual([['a', 'c'], []]);
});

it.each([
  ['cut off', (text: string) => text.slice(0, -9), []],
  ['with one bad entry', (text: string) => text.replace('"syncQueue":[', '"syncQueue":[{"id":4},'), ['a']],
])('keeps an unreadable text (%s) aside and reports it', async (_, damage, readable) => {
  await app.outbox().enqueueOrder(order({ idempotencyKey: 'a' }));
  const damaged = damage((await AsyncStorage.getItem(KEY)) ?? '');
  await AsyncStorage.setItem(KEY, damaged);
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});

  app = await startApp();
  await app.restoreOutbox();
  expect(app.toast()).toMatchObject({ kind: 'error', text: expect.stringContaining('could not be read') });
  expect(warn).toHaveBeenCalled();
  await app.outbox().enqueueOrder(order({ idempotencyKey: 'b' }));
  expect(ids()).toEqual([[...readable, 'b'], []]);
  // Whatever else is stored must be exactly one text, equal to the damaged one byte for byte, so
  // that its orders can still be recovered.
  const aside = (await AsyncStorage.getAllKeys()).filter((key) => key !== KEY);
  expect(await Promise.all(aside.map((key) => AsyncStorage.getItem(key)))).toEqual([damaged]);
});

describe('an order that was refused for good', () => {
  beforeEach(async () => {
    for (const idempotencyKey of ['a', 'b', 'c']) await app.outbox().enqueueOrder(order({ idempotencyKey }));
    // The failed try and the final refusal each count once, which gives the retryCount of 2
    // expected after the restart.
    app.outbox().incrementRetry('a', 'offline');
    app.outbox().moveToDeadLetter('a', 'No such table');
  });

  it('waits for staff through a restart, and goes to the end of the queue when they retry it', async () => {
    // The refusal changes the list at once but is written later, so the restart has to wait until
    // the reason is on disk.
    await vi.waitFor(async () => expect(await AsyncStorage.getItem(KEY)).toContain('No such table'));
    app = await startApp();
    // A new store is empty until it is restored, and here no order is queued that would set that
    // off.
    await app.restoreOutbox();
    expect(ids()).toEqual([['b', 'c'], ['a']]);
    expect(app.outbox().deadLetterQueue[0]).toMatchObject({
      retryCount: 2,
      status: 'dead_letter',
      deadLetterReason: 'No such table',
    });
    app.outbox().retryDeadLetter('a');
    expect(ids()).toEqual([['b', 'c', 'a'], []]);
    expect(app.outbox().syncQueue[2]).toMatchObject({
      retryCount: 0,
      status: 'pending',
      deadLetterReason: null,
    });
  });

  it('is there once when it was queued and refused again', async () => {
    // Only the waiting list is searched for duplicates, so a refused order can be queued again and
    // then stands in both lists. Its next refusal replaces the older entry instead of adding a
    // second.
    await app.outbox().enqueueOrder(order({ idempotencyKey: 'a' }));
    expect(ids()).toEqual([['b', 'c', 'a'], ['a']]);
    app.outbox().moveToDeadLetter('a');
    expect(ids()).toEqual([['b', 'c'], ['a']]);
    app.outbox().dismissDeadLetter('a');
    expect(ids()).toEqual([['b', 'c'], []]);
    await vi.waitFor(async () => expect(await AsyncStorage.getItem(KEY)).not.toContain('"a"'));
  });
});

// The rows show which sign wins: a stated mode beats an abandoned status, a cash payment beats a
// pending one, and an abandoned status beats 'paylater' in the key. After that the key or a
// pending status means pay_later, and a plain draft is save_only.
it.each<[OutboxOrderData, string, string]>([
  [order({ mode: 'pay_later' }, 'abandoned'), 'pos_off_saved_1', 'pay_later'],
  [order({ cashPayments: [{ amount: 1 }] }, 'pending'), '', 'cash_paid'],
  [order({}, 'abandoned'), 'pos_off_paylater_1', 'save_only'],
  [order(), 'pos_off_paylater_1', 'pay_later'],
  [order({}, 'pending'), '', 'pay_later'],
  [order(), '', 'save_only'],
])('knows the kind of an order: %#', async (data, idempotencyKey, mode) => {
  const id = await app.outbox().enqueueOrder({ ...data, idempotencyKey });
  expect(id).toMatch(idempotencyKey || /^pos_off_\d+_[a-z\d]{1,6}$/);
  // The mode and key that were settled on are also written into the order data, so the entry and
  // its data agree.
  expect(app.outbox().syncQueue[0]).toMatchObject({ mode, orderData: { mode, idempotencyKey: id } });
});
