import type { Call } from './edgeFunction.ts';
import type { PaymentAccount } from './paymentAccount.ts';
import { isMissing, once, processorFor } from './processor.ts';
import { Refusal } from './refusal.ts';
import { type StoreAddress, toProcessorAddress } from './storeAddress.ts';

interface Store {
  name: string;
  address: StoreAddress;
}

async function readStored({ backend }: Call, account: PaymentAccount): Promise<string | null> {
  const { data, error } = await backend
    .from('terminal_locations')
    .select('stripe_id')
    .match({ business_id: account.businessId, location_id: account.locationId, livemode: account.livemode })
    .like('stripe_id', 'tml_%')
    .order('created_at', { ascending: false })
    .limit(1)
    .maybeSingle<{ stripe_id: string }>();
  if (error) throw new Error(error.message);
  return data?.stripe_id ?? null;
}

async function readStore({ backend }: Call, { businessId, locationId }: PaymentAccount): Promise<Store> {
  const { data, error } = await backend
    .from('locations')
    .select('name, address')
    .match({ id: locationId, business_id: businessId })
    .maybeSingle<Store>();
  if (error) throw new Error(error.message);
  if (!data) throw new Refusal(404, 'This store was not found.');
  return data;
}

/** The processor takes short keys only. */
async function digest(content: unknown): Promise<string> {
  const bytes = new TextEncoder().encode(JSON.stringify(content));
  return Array.from(new Uint8Array(await crypto.subtle.digest('SHA-256', bytes)), (byte) =>
    byte.toString(16).padStart(2, '0'),
  ).join('');
}

/**
 * Under one key the processor answers the same for a day. So the key names all that leads to another answer: the
 * address, which may have been mended, and the place that is gone.
 */
async function makePlace(call: Call, account: PaymentAccount, replaced: string | null): Promise<string> {
  const { businessId, locationId, livemode, accountId } = account;
  const store = await readStore(call, account);
  const params = { display_name: store.name, address: toProcessorAddress(store.address) };
  const key = await digest([params, replaced]);
  const { id } = await once(`terminal-location:${locationId}:${key}`, (idempotencyKey) =>
    processorFor(livemode).terminal.locations.create(params, { stripeAccount: accountId, idempotencyKey }),
  );
  const { error } = await call.backend
    .from('terminal_locations')
    .insert({ business_id: businessId, location_id: locationId, stripe_id: id, livemode });
  if (error) throw new Error(error.message);
  return id;
}

/**
 * Works with the place at the processor that a store's readers belong to. It is made when the store has none yet, and
 * anew when the processor doesn't know it: it was deleted there, or the business has another account now.
 */
export async function atTerminalLocation<Result>(
  call: Call,
  account: PaymentAccount,
  work: (place: string | null) => Promise<Result>,
): Promise<Result> {
  if (account.locationId === null) return work(null);
  const stored = await readStored(call, account);
  if (stored) {
    try {
      return await work(stored);
    } catch (error) {
      if (!isMissing(error, stored)) throw error;
    }
  }
  return work(await makePlace(call, account, stored));
}
