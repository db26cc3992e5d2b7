import type { SupabaseClient } from '@supabase/supabase-js';
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { anonymousClient, signIn, testBackend } from '../testing';
import { addPeople, CASHIER } from '../testPeople';

let client: SupabaseClient;

beforeAll(async () => {
  await addPeople();
  const { db } = await testBackend();
  await db.exec(`
    insert into public.items (id, business_id, name, fulfillment_types) values
      (9001, 9001, 'Soup', '{pickup}'), (9002, 9001, 'Bread', '{pickup,delivery}');
    insert into public.customers (id, business_id, name, phone, created_at) values
      (9001, 9001, 'Ann "Lee" O''Hara', '555100', '2027-01-01'),
      (9002, 9001, 'Bob, Jr. (main)', '555200', '2027-01-02'),
      (9003, 9001, null, '555300', '2027-01-03'),
      (9004, 9002, 'Ann of Two', '555400', '2027-01-04');
    insert into public.transactions (id, business_id, total) values (9001, 9001, 1200);
    insert into public.charges (transaction_id, business_id, amount, status) values
      (9001, 9001, 700, 'succeeded'), (9001, 9001, 500, 'succeeded');
    insert into public.orders (id, business_id, location_id, customer_id, transaction_id, status, created_at) values
      (9001, 9001, 9001, 9001, 9001, 'pending', '2027-01-01T10:00Z'),
      (9002, 9001, 9001, null, null, 'draft', '2027-01-01T11:00Z'),
      (9003, 9001, 9001, 9002, null, 'done', '2027-01-01T12:00Z'),
      (9004, 9002, 9002, 9004, null, 'pending', '2027-01-01T12:00Z');
    insert into public."orderItems" (order_id, item_id, name) values (9001, 9001, 'Soup'), (9001, 9002, 'Bread');

    create or replace function public.test_sum(p_amounts integer[], p_note text default 'none') returns jsonb
      language sql as $$ select jsonb_build_object('sum', (select sum(a) from unnest(p_amounts) a), 'note', p_note) $$;
    create or replace function public.test_nothing() returns void language sql as '';
    create or replace function public.test_refuse() returns void language plpgsql as
      $$ begin raise exception 'Already settled.' using errcode = 'PT409'; end $$;
    grant execute on function public.test_sum, public.test_nothing, public.test_refuse to authenticated;
    notify pgrst;
  `);
  client = await signIn(CASHIER);
});

afterAll(async () => {
  const { db } = await testBackend();
  await db.exec(`
    drop function public.test_sum, public.test_nothing, public.test_refuse;
    notify pgrst;
  `);
});

const ids = (rows: { id: number }[] | null) => rows?.map((row) => row.id);

describe('reading', () => {
  it('embeds records and lists along the foreign keys', async () => {
    const { data, error } = await client
      .from('orders')
      .select(
        `id, customer:customers(id, name), transaction:transactions(total, charges(amount)),
         orderItems(name, item:items(id, name))`,
      )
      .in('id', [9001, 9002])
      .order('id');
    expect(error).toBeNull();
    expect(data).toEqual([
      {
        id: 9001,
        customer: { id: 9001, name: `Ann "Lee" O'Hara` },
        transaction: { total: 1200, charges: [{ amount: 700 }, { amount: 500 }] },
        orderItems: [
          { name: 'Soup', item: { id: 9001, name: 'Soup' } },
          { name: 'Bread', item: { id: 9002, name: 'Bread' } },
        ],
      },
      { id: 9002, customer: null, transaction: null, orderItems: [] },
    ]);
  });

  const orders = () => client.from('orders').select('id').order('id');
  const customers = () => client.from('customers').select('id').order('id');
  it.each([
    ['not in', () => orders().not('status', 'in', '(abandoned,draft)'), [9001, 9003]],
    ['an empty list', () => orders().in('id', []), []],
    [
      'a time range',
      () => orders().gte('created_at', '2027-01-01T11:00:00.000Z').lt('created_at', '2027-01-01T12:00Z'),
      [9002],
    ],
    ['is null', () => orders().is('customer_id', null), [9002]],
    ['is not true', () => orders().not('closed', 'is', true), [9001, 9002, 9003]],
    ['contains', () => client.from('items').select('id').contains('fulfillment_types', ['delivery']), [9002]],
    ['a name with a quote', () => customers().or('name.ilike.%n "lee%,phone.ilike.%n "lee%'), [9001]],
    ['a quoted value', () => customers().or('name.eq."Bob, Jr. (main)",phone.eq.555300'), [9002, 9003]],
    [
      'nested groups',
      () =>
        orders().or('status.eq.draft,and(created_at.gte.2027-01-01T10:00:00.000Z,status.in.(pending,paid))'),
      [9001, 9002],
    ],
    [
      'rows that have the embedded record',
      () => client.from('orders').select('id, transactions!inner(id)'),
      [9001],
    ],
  ])('filters by %s', async (_name, query, expected) => {
    const { data, error } = await query();
    expect(error).toBeNull();
    expect(ids(data)).toEqual(expected);
  });

  it('cuts to the newest rows and counts all of them', async () => {
    const { data, count } = await client
      .from('orders')
      .select('id', { count: 'exact' })
      .order('created_at', { ascending: false })
      .limit(2);
    expect([ids(data), count]).toEqual([[9003, 9002], 3]);
    expect((await client.from('orders').select('*', { count: 'exact', head: true })).count).toBe(3);
  });

  it('never sends more than a thousand rows', async () => {
    const { db } = await testBackend();
    await db.exec(`insert into public.taxes (state) select 'T' || i from generate_series(1, 1100) i`);
    const read = await client.from('taxes').select('id').like('state', 'T%');
    await db.exec(`delete from public.taxes where state like 'T%'`);
    expect(read.data).toHaveLength(1000);
  });

  it.each([
    ['an unknown table', () => client.from('nothing').select(), 404, 'PGRST205'],
    ['an unknown column', () => client.from('orders').select('id, livemode'), 400, '42703'],
    ['a relation that does not exist', () => client.from('orders').select('id, taxes(*)'), 400, 'PGRST200'],
    [
      'an unknown comparison',
      () => client.from('orders').select('id').filter('id', 'constructor', '1'),
      400,
      'PGRST100',
    ],
    ['an id that is none', () => client.from('orders').select('id').eq('id', 'abc'), 400, '22P02'],
    [
      'SQL in place of a column',
      () => client.from('orders').select('id').order('id;drop table x'),
      400,
      '42703',
    ],
    [
      'no row where one is due',
      () => client.from('orders').select('id').eq('id', 1).single(),
      406,
      'PGRST116',
    ],
  ])('refuses %s', async (_name, query, status, code) => {
    expect(await query()).toMatchObject({ status, error: { code } });
  });

  it('shows nothing to those who have not signed in', async () => {
    const { error, status } = await (await anonymousClient()).from('orders').select('id');
    expect([status, error?.code]).toEqual([401, '42501']);
  });
});

describe('writing', () => {
  it('inserts, changes and deletes, and returns what was written', async () => {
    const added = await client
      .from('customers')
      .insert({ business_id: 9001, name: 'New', addresses: [{ street: '1 "A" St' }] })
      .select()
      .single();
    expect(added.data).toMatchObject({
      name: 'New',
      phone: null,
      default_address: 0,
      addresses: [{ street: '1 "A" St' }],
    });
    const { id } = added.data as { id: number };
    const changed = await client
      .from('customers')
      .update({ name: 'Newer', phone: null })
      .eq('name', 'New')
      .select('id, name');
    expect(changed.data).toEqual([{ id, name: 'Newer' }]);
    expect((await client.from('customers').delete().eq('id', id)).status).toBe(204);
    expect((await client.from('customers').select('id').eq('id', id)).data).toEqual([]);
  });

  it('undoes a change that met more rows than the one asked for', async () => {
    const { error } = await client
      .from('customers')
      .update({ name: 'X' })
      .in('id', [9001, 9003])
      .select()
      .single();
    expect(error?.code).toBe('PGRST116');
    expect((await client.from('customers').select('id').eq('name', 'X')).data).toEqual([]);
  });

  it('refuses rows of another business, unknown columns and changes to everything', async () => {
    const foreign = await client.from('customers').insert({ business_id: 9002, name: 'Mine' });
    expect([foreign.status, foreign.error?.code]).toEqual([403, '42501']);
    expect((await client.from('customers').update({ name: 'Mine' }).eq('id', 9004).select()).data).toEqual(
      [],
    );
    expect((await client.from('customers').insert({ nickname: 'x' })).error?.code).toBe('PGRST204');
    expect((await client.from('customers').delete()).error?.code).toBe('21000');
  });
});

describe('procedures', () => {
  it('takes named parameters of any kind', async () => {
    expect((await client.rpc('test_sum', { p_amounts: [1, 2] })).data).toEqual({ sum: 3, note: 'none' });
    const note = `it's {"a"}`;
    expect((await client.rpc('test_sum', { p_amounts: [], p_note: note })).data).toEqual({ sum: null, note });
    expect(await client.rpc('test_nothing')).toMatchObject({ data: null, error: null });
  });

  it('names a missing procedure and passes on a refusal with its status', async () => {
    expect(await client.rpc('test_sum', { p_other: 1 })).toMatchObject({
      status: 404,
      error: { code: 'PGRST202' },
    });
    expect(await client.rpc('test_refuse')).toMatchObject({
      status: 409,
      error: { code: 'PT409', message: 'Already settled.' },
    });
  });
});
