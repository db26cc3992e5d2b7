import { beforeEach, describe, expect, it, vi } from 'vitest';
import { resetCurrentTenantScope, setCurrentTenantScope } from '../../utils/authStorage';
import { answerWith, refusal, sent, sentTo } from '../testing';
import { fetchOrderById, fetchOrdersDeltaForLocation, fetchOrdersForLocation } from './reads';
import { abandonOrder, createOrderIdempotent, replaceOrderItems, updateOrderFields } from './writes';

vi.mock('../../services/supabase/client', async () => (await import('../testing')).recordingClient);

beforeEach(() => {
  answerWith(() => []);
  setCurrentTenantScope({ businessId: 1, locationId: 2 });
});

const order = (id: number, minute: number, closed = false) => ({
  id,
  closed,
  created_at: `2027-01-01T12:${minute}:00+00:00`,
});

describe('reading orders', () => {
  it('lists an order once that was closed between the two reads, newest first', async () => {
    answerWith(({ filters }) =>
      filters.closed === 'eq.false' ? [order(1, 10), order(2, 30)] : [order(2, 30, true), order(3, 20, true)],
    );
    const orders = await fetchOrdersForLocation({ closedTodayStartIso: 'A', closedTodayEndIso: 'B' });
    expect(orders.map(({ id, closed }) => [id, closed])).toEqual([
      [2, false],
      [3, true],
      [1, false],
    ]);
  });

  it('does not take a refused read for an empty list', async () => {
    answerWith(({ filters }) => (filters.closed === 'eq.true' ? refusal('42501', 403) : []));
    await expect(fetchOrdersForLocation({})).rejects.toMatchObject({ code: '42501' });
  });

  it('brings parked and unfinished orders with the changes, so that they leave the book', async () => {
    await fetchOrdersDeltaForLocation({ updatedAfterIso: '2027-01-01T00:00:00Z' });
    expect(sent).toHaveLength(1);
    expect(sent[0].filters).toMatchObject({ location_id: 'eq.2', updated_at: 'gte.2027-01-01T00:00:00Z' });
    expect(sent[0].filters).not.toHaveProperty('status');
  });

  it('asks for one order of the active location, and not at all without an id', async () => {
    expect(await fetchOrderById(null)).toBeNull();
    expect(sent).toHaveLength(0);
    expect(await fetchOrderById('7')).toBeNull();
    expect(sent[0].filters).toMatchObject({ id: 'eq.7', business_id: 'eq.1', location_id: 'eq.2' });
  });
});

describe('writing orders', () => {
  it('leaves the time of the write to the backend', async () => {
    answerWith(() => [order(7, 10)]);
    await updateOrderFields({ orderId: 7, updates: { total: 500 } });
    const [{ body, filters }] = sentTo('orders', 'PATCH');
    expect(filters).toMatchObject({ id: 'eq.7', business_id: 'eq.1', location_id: 'eq.2' });
    expect(body).toEqual({ total: 500 });
  });

  it('says so when no order was written', async () => {
    await expect(updateOrderFields({ orderId: 7, updates: { total: 500 } })).rejects.toMatchObject({
      code: 'PGRST116',
    });
  });

  it('abandons drafts only: a paid order whose answer got lost stays paid', async () => {
    answerWith(() => [order(7, 10)]);
    await abandonOrder({ orderId: 7, locationId: 9 });
    expect(sent[0].filters).toMatchObject({ status: 'eq.draft', location_id: 'eq.9' });
    expect(sent[0].body).toMatchObject({ status: 'abandoned', closed: false });
  });

  it('replaces the lines in one call, also with none', async () => {
    await replaceOrderItems('7');
    expect(sent).toHaveLength(1);
    expect(sent[0]).toMatchObject({
      target: 'rpc/replace_order_items',
      body: { p_order_id: 7, p_items: [] },
    });
  });

  it('creates an order under its key', async () => {
    answerWith(() => ({ order: { id: 5 } }));
    expect(await createOrderIdempotent({ total: 1 }, 'key-1')).toEqual({ order: { id: 5 } });
    expect(sent[0].body).toEqual({ p_payload: { total: 1 }, p_idempotency_key: 'key-1' });
  });
});

it('sends nothing without a business', async () => {
  resetCurrentTenantScope();
  const message = 'Missing active business_id in TenantScope.';
  await expect(fetchOrdersForLocation({ locationId: 2 })).rejects.toThrow(message);
  await expect(updateOrderFields({ orderId: 1, updates: {} })).rejects.toThrow(message);
  await expect(fetchOrdersForLocation({ businessId: 1 })).rejects.toThrow(
    'Missing active location_id for order lookup.',
  );
  expect(sent).toHaveLength(0);
});
