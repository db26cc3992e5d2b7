import type { Call } from './edgeFunction.ts';
import type { PaymentAccount } from './paymentAccount.ts';
import { once, processorFor } from './processor.ts';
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

/** The place at the processor that a store's readers belong to, made when the store has none yet. */
export async function terminalLocation(call: Call, account: PaymentAccount): Promise<string | null> {
  const { businessId, locationId, livemode, accountId } = account;
  if (locationId === null) return null;
  const stored = await readStored(call, account);
  if (stored) return stored;

  const store = await readStore(call, account);
  const params = { display_name: store.name, address: toProcessorAddress(store.address) };
  const { id } = await once(`terminal-location:${locationId}`, (idempotencyKey) =>
    processorFor(livemode).terminal.locations.create(params, { stripeAccount: accountId, idempotencyKey }),
  );
  const { error } = await call.backend
    .from('terminal_locations')
    .insert({ business_id: businessId, location_id: locationId, stripe_id: id, livemode });
  if (error) throw new Error(error.message);
  return id;
}
