import { beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { cut, testBackend } from '../../../local-backend/testing';
import type { SavedOrder } from '../../../services/savedOrders/types';
import { Cashier, HARBOR, openRestaurants } from '../../../supabase/functions/tests/restaurant';
import { testTablet } from '../../../test/testTablet';

const { disk, startApp } = testTablet(async () => ({
  ...(await import('./savedOrderActions')),
  ...(await import('../../../services/SavedService')),
  ...(await import('../../../app/store/openAfter')),
  ...(await import('../../../app/providers/network/connection')),
  ...(await import('../../../app/store/useOfflineStore')),
}));
let app: Awaited<ReturnType<typeof startApp>>;
let actions: InstanceType<(typeof app)['SavedOrderActions']>;
let colleague: Cashier;
const openCounter = vi.fn<() => void>();

const PIER = HARBOR + 20;

beforeAll(async () => {
  await openRestaurants();
  const { db } = await testBackend();
  await db.query(`insert into locations (id, business_id, name) values ($1, $2, 'Hill')`, [PIER, HARBOR]);
  colleague = await Cashier.signIn(HARBOR);
  app = await startApp();
});
beforeEach(async () => {
  await change("status = 'cancelled', closed = true");
  actions = new app.SavedOrderActions(openCounter);
  openCounter.mockReset();
});

const change = async (changes: string, id: number | null = null) =>
  (await testBackend()).db.query(
    `update public.orders set ${changes} where business_id = $1 and id = coalesce($2, id)`,
    [HARBOR, id],
  );
const statusOf = async (id: number) => {
  const { data } = await colleague.client.from('orders').select('status').eq('id', id).single();
  return data?.status;
};
const toast = () => app.useToastStore.getState().toast;
const listed = () => actions.store.getState().orders.map(({ id }) => id);

/** A saved order as this register lists it. */
async function listOne(changes = "status = 'abandoned'"): Promise<SavedOrder> {
  const id = await colleague.order(1000);
  await change(changes, id);
  await actions.fetchSavedOrdersFlow();
  return actions.store.getState().orders.find((order) => order.id === id)!;
}
async function deleteSaved(order: SavedOrder | 'old') {
  actions.ask(order);
  await actions.confirm();
}

it.each([
  ['resume', (order: SavedOrder) => actions.resumeSavedOrderFlow(order)],
  ['delete', deleteSaved],
])('an old row can not %s what another register has sent to the kitchen', async (_what, press) => {
  const order = await listOne();
  await change("status = 'pending'", order.id);
  await press(order);
  expect(toast()?.text).toBe(`Order #${order.orderNumber} is now: Pending.`);
  expect(await statusOf(order.id)).toBe('pending');
  expect(openCounter).not.toHaveBeenCalled();
  expect(listed()).toEqual([]);
});

it('gives an order up that comes late, since the cart may be the next guest’s by then', async () => {
  const order = await listOne();
  await cut({ kind: 'slow', target: 'orders', ms: 300 });
  const late = actions.resumeSavedOrderFlow(order);
  app.giveUpAwaited();
  await late;
  expect(openCounter).not.toHaveBeenCalled();
  expect(disk.has('resumeOrder')).toBe(false);

  await actions.resumeSavedOrderFlow(order);
  expect(openCounter).toHaveBeenCalledOnce();
  expect(disk.has('resumeOrder')).toBe(true);
});

it('deletes a saved order, also when the first answer got lost', async () => {
  const order = await listOne();
  await cut({ kind: 'lose-answer', target: 'orders' });
  vi.spyOn(console, 'warn').mockImplementationOnce(() => {});
  await deleteSaved(order);
  expect(toast()).toMatchObject({ kind: 'error', text: 'Failed to delete saved order' });
  await deleteSaved(order);
  expect(toast()).toMatchObject({ kind: 'success', text: 'Saved order deleted successfully' });
  expect(await statusOf(order.id)).toBe('cancelled');
});

it('keeps an order in the list that could not be deleted', async () => {
  const order = await listOne();
  await cut({ kind: 'lose-request', target: 'orders', times: 9 });
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  await deleteSaved(order);
  expect(toast()).toMatchObject({ kind: 'error', text: 'Failed to delete saved order' });
  expect(listed()).toEqual([order.id]);
  (await testBackend()).faults.clear();
  vi.restoreAllMocks();
});

it('says why an order could not be taken back without a network', async () => {
  const order = await listOne();
  vi.spyOn(console, 'warn').mockReturnValue();
  await cut({ kind: 'lose-request', target: 'orders', times: 9 });
  await actions.resumeSavedOrderFlow(order);
  expect(toast()).toMatchObject({ kind: 'error', text: 'There is no connection.' });
  (await testBackend()).faults.clear();
});

it('takes a list for unknown, not for empty, that this tablet has never read', async () => {
  app.savedService.clearCache();
  disk.delete(app.savedService.getScopedCacheKey(HARBOR, HARBOR));
  // As after each sale.
  await app.savedService.removeOrderLocally(1);
  vi.spyOn(console, 'warn').mockReturnValue();
  await cut({ kind: 'lose-request', target: 'orders', times: 9 });
  await actions.fetchSavedOrdersFlow();
  expect(actions.store.getState().state).toBe('failed');
  (await testBackend()).faults.clear();
  await actions.fetchSavedOrdersFlow();
  expect(actions.store.getState()).toMatchObject({ state: 'known', orders: [] });
});

/** "Etc/GMT+5" lies five hours west of Greenwich. */
function zoneWhereItIs(hour: number): string {
  const west = (new Date().getUTCHours() - hour + 24) % 24;
  return west > 12 ? `Etc/GMT-${24 - west}` : `Etc/GMT+${west}`;
}

it.each([
  [0, 'abandoned'],
  [6, 'cancelled'],
])('clearing old orders after %i o’clock leaves the cart of an hour ago %s', async (hour, expected) => {
  const timezone = zoneWhereItIs(hour);
  app.setCurrentTenantScope({
    activeRestaurant: { id: HARBOR, business_id: HARBOR, name: 'Pier', timezone },
  });
  const parked = "status = 'abandoned', created_at = now() - interval '61 minutes'";
  const order = await listOne(parked);
  const elsewhere = await colleague.order(1000);
  await change(`${parked}, location_id = ${PIER}`, elsewhere);
  await deleteSaved('old');
  expect(toast()).toMatchObject({ kind: 'success' });
  expect(await statusOf(order.id)).toBe(expected);
  expect(await statusOf(elsewhere)).toBe('abandoned');
});

it('learns what an outage kept from the list as soon as it is over', async () => {
  const stop = actions.followNetwork();
  app.useConnection.setState({ isConnected: false });
  const id = await colleague.order(1000);
  await change("status = 'abandoned'", id);
  app.useConnection.setState({ isConnected: true });
  await vi.waitFor(() => expect(listed()).toEqual([id]));

  // What had to wait on this device is sent a moment later.
  const queued = await colleague.order(1000);
  await change("status = 'abandoned'", queued);
  app.useOfflineStore.setState({ syncQueue: [{ id: 'waiting' } as never] });
  app.useOfflineStore.setState({ syncQueue: [] });
  await vi.waitFor(() => expect(listed()).toContain(queued));
  stop();
});
