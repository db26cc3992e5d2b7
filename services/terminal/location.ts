import { invokeConnectionToken } from '../../app/data/payments/functions';
import { fetchMerchantForBusiness, fetchTerminalLocation } from '../../app/data/payments/merchants';
import { sentenceOf } from '../../app/services/failure';
import { messageOf } from '../../app/shared/fields';
import { getCurrentTenantScope } from '../../app/utils/authStorage';

export interface ReaderScope {
  businessId: number | null;
  locationId: number | null;
  testMode: boolean;
}

/** Whom the register works for now, and whether its payments are real. */
export function readerScope(): ReaderScope {
  const { businessId, locationId, stripeTestMode: testMode } = getCurrentTenantScope();
  return { businessId, locationId, testMode };
}

export const paymentModeName = (testMode: boolean) => (testMode ? 'Sandbox Test' : 'Live');

/** A place at the payment processor where a store's readers are registered. */
interface ResolvedTerminalLocation {
  scopeKey: string;
  stripeLocationId: string;
}

let resolved: ResolvedTerminalLocation | null = null;

export function forgetTerminalLocation(): void {
  resolved = null;
}

export const isActiveScope = (scope: ReaderScope) => scopeKey(scope) === scopeKey(readerScope());

const scopeKey = ({ businessId, locationId, testMode }: ReaderScope) =>
  `${businessId}:${locationId}:${testMode}`;

export function isPlaceholderTerminalLocationId(id: string | null | undefined): boolean {
  return !/^\s*tml_(?!ZorvanikLoc)/.test(id ?? '');
}

const usable = (id: string | null | undefined) => (id && !isPlaceholderTerminalLocationId(id) ? id : null);

function remember(scope: ReaderScope, id: string | null | undefined): string | null {
  const stripeLocationId = usable(id);
  if (stripeLocationId && scope.locationId) resolved = { scopeKey: scopeKey(scope), stripeLocationId };
  return stripeLocationId;
}

const readStoredId = async ({ businessId, locationId, testMode }: ReaderScope) =>
  (await fetchTerminalLocation({ businessId, locationId, testMode }))?.stripe_id;

let isTokenMissing = false;
/** Whether the library's last request for a token failed. Its own errors hardly tell. */
export const lacksToken = () => isTokenMissing;

/** What the reader's library asks for whenever it needs to prove whom it works for. */
export async function fetchTerminalConnectionTokenFlow(): Promise<string> {
  try {
    const token = await requestToken(readerScope());
    isTokenMissing = false;
    return token;
  } catch (error) {
    isTokenMissing = true;
    const text = messageOf(error) ? sentenceOf(error) : 'Failed to fetch Stripe Terminal connection token.';
    console.warn('[TerminalProvider] fetchConnectionToken error:', text);
    throw new Error(text, { cause: error });
  }
}

async function requestToken(scope: ReaderScope): Promise<string> {
  const { businessId, locationId } = scope;
  if (!businessId) throw new Error('Missing active restaurant workspace for Terminal.');
  // The payment mode as the backend has it now, which this device may not have heard of yet.
  const { merchant, stripeAccountId, testMode } = await fetchMerchantForBusiness(businessId, locationId);
  const storedId = locationId ? await readStoredId({ ...scope, testMode }) : null;
  const answer = await invokeConnectionToken({
    merchant_id: merchant ? String(merchant.id) : null,
    business_id: businessId,
    location_id: locationId ? String(locationId) : null,
    stripe_location_id: usable(storedId),
    stripe_account_id: stripeAccountId,
    test_mode: testMode,
  });
  if (!answer?.secret) throw new Error('Empty Terminal connection secret returned.');
  remember({ ...scope, testMode: answer.test_mode ?? testMode }, answer.stripe_location_id);
  return answer.secret;
}

/**
 * Where the active location's readers are registered. The backend registers a place when there is none yet, unless the
 * caller only wants to know.
 */
export async function resolveTerminalLocationId({ provisionIfMissing = true } = {}): Promise<string | null> {
  const scope = readerScope();
  if (!scope.businessId || !scope.locationId) return null;
  if (resolved?.scopeKey === scopeKey(scope)) return resolved.stripeLocationId;
  const reading = readStoredId(scope);
  if (!provisionIfMissing) return remember(scope, await reading);
  return remember(scope, await reading.catch(() => null)) ?? provision(scope);
}

async function provision(scope: ReaderScope): Promise<string> {
  const { businessId, locationId, testMode } = scope;
  const answer = await invokeConnectionToken({
    business_id: businessId,
    location_id: String(locationId),
    test_mode: testMode,
  });
  const id = remember({ ...scope, testMode: answer?.test_mode ?? testMode }, answer?.stripe_location_id);
  if (id) return id;
  throw new Error(
    `No Stripe Terminal location configured for ${paymentModeName(testMode)} mode at this store.`,
  );
}
