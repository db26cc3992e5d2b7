import { randomUUID } from 'node:crypto';
import type { SupabaseClient } from '@supabase/supabase-js';
import { vi } from 'vitest';
import { signIn, testBackend } from '../../../local-backend/testing';

export const HARBOR = 9101;
export const MARKET = 9102;

/** What Harbor sells, as the register's cart takes it. */
export const SOUP = { id: HARBOR, name: 'Soup', price: 5 };

const PEOPLE = [
  { business: HARBOR, user: '5e6f1d0a-51c1-4a53-9a53-3f5a7d9e9101', email: 'cashier@harbor.test' },
  { business: MARKET, user: '5e6f1d0a-51c1-4a53-9a53-3f5a7d9e9102', email: 'cashier@market.test' },
];

export interface Answer {
  status: number;
  body: Record<string, unknown>;
}

/** A cashier of one business: calls edge functions, and handles cards the way the browser's devices do. */
export class Cashier {
  private constructor(
    readonly client: SupabaseClient,
    private readonly token: string,
    readonly business: number,
  ) {}

  static async signIn(business: number): Promise<Cashier> {
    const client = await signIn(PEOPLE.find((person) => person.business === business)?.email ?? '');
    const { data } = await client.auth.getSession();
    return new Cashier(client, data.session?.access_token ?? '', business);
  }

  private async post(path: string, body: object, headers: Record<string, string> = {}): Promise<Answer> {
    const { url, anonKey } = await testBackend();
    const response = await fetch(`${url}${path}`, {
      method: 'POST',
      headers: {
        authorization: `Bearer ${this.token}`,
        apikey: anonKey,
        'content-type': 'application/json',
        ...headers,
      },
      body: JSON.stringify(body),
    });
    const answer: Record<string, unknown> = await response.json();
    return { status: response.status, body: answer };
  }

  call(name: string, body: object, key?: string): Promise<Answer> {
    const request = { business_id: this.business, location_id: this.business, ...body };
    return this.post(`/functions/v1/${name}`, request, key ? { 'x-idempotency-key': key } : {});
  }

  private async device(path: string, body: object): Promise<Record<string, unknown>> {
    const answer = await this.post(`/local/${path}`, body);
    if (answer.status !== 200) throw new Error(JSON.stringify(answer.body));
    return answer.body;
  }

  async payAtReader(amount: number, tip = 0): Promise<string> {
    const { body } = await this.call('terminal_intent', {
      amount,
      base_amount: amount,
      payment_type: 'card_present',
    });
    const { client_secret } = body;
    await this.device('reader/collect', { client_secret, tip_cents: tip });
    await this.device('reader/confirm', { client_secret });
    return String(body['intent_id']);
  }

  async keyIn(amount: number): Promise<string> {
    const { body } = await this.call('payment_intent', {
      amount,
      base_amount: amount,
      payment_type: 'keyed-in',
    });
    const card = { number: '4242424242424242', exp_month: 12, exp_year: 2044, cvc: '123' };
    const { id } = await this.device('cards/payment-method', card);
    await this.device('cards/confirm', { client_secret: body['client_secret'], payment_method: id });
    return String(body['intent_id']);
  }

  async order(cents: number): Promise<number> {
    const { data, error } = await this.client.rpc('create_pos_order_idempotent', {
      p_payload: {
        business_id: this.business,
        location_id: this.business,
        items: [{ name: 'Soup', quantity: 1, price: cents, subTotal: cents }],
      },
      p_idempotency_key: randomUUID(),
    });
    if (error) throw new Error(error.message);
    return data.id;
  }

  /** An order paid by one card that was typed in: its money is held, not taken. */
  async heldOrder(cents: number) {
    const intent = await this.keyIn(cents);
    const order = await this.order(cents);
    const payments = [{ intent_id: intent, method: 'keyed-in', amount: cents }];
    const { status, body } = await this.call('checkout', { order_id: order, payments }, randomUUID());
    if (status !== 200) throw new Error(JSON.stringify(body));
    return { intent, order, transaction: Number(body['transaction_id']) };
  }
}

/** Two businesses with card accounts of their own, and a cashier each. */
export async function openRestaurants(): Promise<void> {
  const { db } = await testBackend();
  for (const { business, user, email } of PEOPLE) {
    const accounts = { test_account_id: `acct_${business}test`, live_account_id: `acct_${business}real` };
    await db.query(`insert into auth.users (id, email) values ($1, $2)`, [user, email]);
    await db.query(`insert into public.businesses (id, name) values ($1, $2)`, [business, email]);
    await db.query(`insert into public.admins (user_id, business_id) values ($1, $2)`, [user, business]);
    await db.query(`insert into public.merchants (id, business_id, related_accounts) values ($1, $1, $2)`, [
      business,
      accounts,
    ]);
    await db.query(
      `insert into public.locations (id, business_id, merchant_id, name, address) values ($1, $1, $1, 'Pier', $2)`,
      [business, { street: '1 Pier Road', city: 'Portland', state: 'ME', zip: '04101' }],
    );
    await db.query(`insert into public.items (id, business_id, name, price) values ($1, $1, 'Soup', 500)`, [
      business,
    ]);
  }
}

/** Whether a tip can be added to Harbor's typed cards: the processor grants that to some accounts only. */
export async function grantRaisedHolds(isGranted: boolean): Promise<void> {
  const { db } = await testBackend();
  await db.query(
    `insert into payment_stand_in.accounts (id, livemode, can_increment) values ($1, false, $2)
     on conflict (id) do update set can_increment = excluded.can_increment`,
    [`acct_${HARBOR}test`, isGranted],
  );
  await db.query(`update public.merchants set incremental_authorization = $2 where business_id = $1`, [
    HARBOR,
    isGranted,
  ]);
}

/** Harbor's payment mode, as its manager switches it in the settings. */
export const switchToTestMode = (cashier: Cashier, p_test_mode: boolean) =>
  cashier.client.rpc('set_business_payment_mode', { p_business_id: HARBOR, p_test_mode });

/** The card's money has been held for longer than the processor holds it. */
export async function letHoldExpire(intent: string): Promise<void> {
  const { db } = await testBackend();
  await db.query(
    `update payment_stand_in.intents set created_at = created_at - interval '8 days' where id = $1`,
    [intent],
  );
}

interface Booked {
  intent: string;
  held: number;
  kept: number;
}

const byIntent = (a: Booked, b: Booked) => a.intent.localeCompare(b.intent);

/** What the card processor holds and has kept of the cards of these businesses. */
export async function processorBooks(): Promise<Booked[]> {
  const { url } = await testBackend();
  const response = await fetch(`${url}/payments-stand-in/ledger`);
  const ledger: {
    intents: { id: string; account: string; held: number; captured: number; refunded: number }[];
  } = await response.json();
  return ledger.intents
    .filter(({ account }) => /^acct_910[12]/.test(account))
    .map(({ id, held, captured, refunded }) => ({ intent: id, held, kept: captured - refunded }))
    .filter(({ held, kept }) => held > 0 || kept > 0)
    .toSorted(byIntent);
}

/** What the register believes it does. */
export async function registerBooks(): Promise<Booked[]> {
  const { db } = await testBackend();
  const { rows } = await db.query<Booked>(`
    select processor_transaction_id as intent,
      case when status = 'requires_capture' then amount else 0 end as held,
      case when status in ('succeeded', 'partially-refunded') then amount - refunded else 0 end as kept
    from public.charges where business_id in (9101, 9102) and payment_method <> 'cash' order by id`);
  return rows.filter(({ held, kept }) => held > 0 || kept > 0).toSorted(byIntent);
}

/** The backend ends after the processor did its work and before it is written down; the next request finds it again. */
export async function dieBeforeRecording(work: () => Promise<Answer>): Promise<void> {
  const { db } = await testBackend();
  await db.exec('alter function private.settle rename to gone');
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const answer = await work();
  log.mockRestore();
  await db.exec('alter function private.gone rename to settle');
  if (answer.status < 500) throw new Error('The step was recorded all the same.');
}

/** The processor never sees calls to this address: they get this answer. */
async function answeringCallsTo(path: string, answer: () => Response, work: () => Promise<Answer>) {
  const send = globalThis.fetch;
  const processor = vi
    .spyOn(globalThis, 'fetch')
    .mockImplementation(async (to, init) =>
      typeof to === 'string' && to.endsWith(path) ? answer() : send(to, init),
    );
  const result = await work();
  processor.mockRestore();
  return result;
}

/** The processor can't be reached for calls to this address. */
export const losingRequestsTo = (path: string, work: () => Promise<Answer>) =>
  answeringCallsTo(
    path,
    () => {
      throw new TypeError('fetch failed');
    },
    work,
  );

/** Another register's request for the same is still under way. */
export const refusingRepetitionsOf = (path: string, work: () => Promise<Answer>) =>
  answeringCallsTo(
    path,
    () => Response.json({ error: { type: 'idempotency_error', message: 'In use' } }, { status: 409 }),
    work,
  );

/** The card's bank has let the hold go before the processor gives the payment up. */
export const refusingExpiredHold = (path: string, work: () => Promise<Answer>) =>
  answeringCallsTo(
    path,
    () =>
      Response.json(
        { error: { type: 'invalid_request_error', code: 'charge_expired_for_capture', message: 'Expired' } },
        { status: 400 },
      ),
    work,
  );

/** The processor does its work, but its answers don't arrive. */
export async function losingAnswersOf(path: string, work: () => Promise<Answer>): Promise<Answer> {
  const send = globalThis.fetch;
  const lossy = vi.spyOn(globalThis, 'fetch').mockImplementation(async (...call) => {
    const response = await send(...call);
    if (response.url.endsWith(path)) throw new TypeError('fetch failed');
    return response;
  });
  const answer = await work();
  lossy.mockRestore();
  return answer;
}

/** The processor fails at the first key for this address, with its work done or not, and remembers that as its answer. */
export async function failingAt(path: string, isDone: boolean, work: () => Promise<Answer>): Promise<Answer> {
  const send = globalThis.fetch;
  let failed: string | null = null;
  const broken = vi.spyOn(globalThis, 'fetch').mockImplementation(async (to, init) => {
    const key = new Headers(init?.headers).get('idempotency-key');
    if (typeof to !== 'string' || !to.endsWith(path) || (failed && failed !== key)) return send(to, init);
    if (!failed && isDone) await send(to, init);
    const headers = { 'idempotent-replayed': String(failed === key) };
    failed = key;
    return Response.json({ error: { type: 'api_error', message: 'Unexpected' } }, { status: 500, headers });
  });
  const answer = await work();
  broken.mockRestore();
  return answer;
}
