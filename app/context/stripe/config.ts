import { create } from 'zustand';
import { fetchWebsiteStripeTestMode } from '../../data/payments/businessConfig';
import { invokeStripeConfig } from '../../data/payments/functions';
import { fetchMerchantForBusiness } from '../../data/payments/merchants';
import type { Merchant } from '../../data/types';
import { type Failure, failureOf } from '../../services/failure';
import { isUsableStripeAccountId } from '../../shared/processorAccounts';
import {
  getCurrentTenantScope,
  registerResetOnScopeChange,
  type TenantScopeState,
} from '../../utils/authStorage';
import { keyOfMode, resolveDefaultPublishableKey } from './publishableKeys';

interface StripeConfig {
  merchant: Merchant | null;
  /** May still be that of the other payment mode. */
  publishableKey: string | null;
  liveAccountId: string | null;
  testAccountId: string | null;
  websiteId: number | null;
  websiteTestMode: boolean;
  isLoading: boolean;
  error: Failure | null;
}

const NO_MERCHANT = { merchant: null, liveAccountId: null, testAccountId: null };

export const useConfig = create<StripeConfig>(() => ({
  ...NO_MERCHANT,
  publishableKey: null,
  websiteId: null,
  websiteTestMode: false,
  isLoading: true,
  error: null,
}));
const { setState } = useConfig;

export const usableAccount = (id: string | null) => (isUsableStripeAccountId(id) ? id.trim() : null);

let latestRequest = 0;

/** Forgets the accounts of a business or location that is being left. Returns the way out. */
export const forgetOnScopeChange = () =>
  registerResetOnScopeChange(() => {
    latestRequest += 1;
    setState({ ...NO_MERCHANT, publishableKey: null, websiteId: null });
  });

type Scope = Pick<TenantScopeState, 'businessId' | 'locationId' | 'stripeTestMode' | 'bootstrapContext'>;

/** Reads accounts and key anew for the active business; with a payment mode, past what the session knows already. */
export function fetchPublishableKey(testMode?: boolean | null): Promise<string | null> {
  const scope = getCurrentTenantScope();
  return testMode == null
    ? resolveStripeKeyConfig(scope)
    : resolveStripeKeyConfig({ ...scope, stripeTestMode: testMode }, true);
}

/** Finds out whom card payments go to, and the key for keyed-in cards. Only the latest call changes anything. */
export async function resolveStripeKeyConfig(scope: Scope, isForced = false): Promise<string | null> {
  latestRequest += 1;
  const request = latestRequest;
  const isLatest = () => request === latestRequest;
  const change = (patch: Partial<StripeConfig>) => isLatest() && setState(patch);

  change({ isLoading: true, error: null });
  let key = resolveDefaultPublishableKey(scope.stripeTestMode) || null;
  try {
    const { website, ...accounts } = await loadAccounts(scope, isForced);
    change(accounts);
    if (website) change({ websiteId: website.id, websiteTestMode: Boolean(website.stripe_test_mode) });
    if (accounts.merchant && isLatest() && (isForced || !key)) {
      key = (await askForKey(accounts.merchant, scope.stripeTestMode)) ?? key;
    }
  } catch (error) {
    change({ error: failureOf(error) });
  }
  // A question that failed must not take the key from a dialog that is working with it.
  change({ ...(key && { publishableKey: key }), isLoading: false });
  return isLatest() ? key : null;
}

async function loadAccounts(
  { businessId, locationId, stripeTestMode, bootstrapContext: context }: Scope,
  isForced: boolean,
) {
  if (!businessId) return { ...NO_MERCHANT, website: null };
  const isKnown =
    context?.businessId === businessId &&
    // Whoever changed the payment mode since, on any register, changed the storefront's with it.
    context.business?.stripe_test_mode === stripeTestMode &&
    (!context.locationId || !locationId || context.locationId === locationId);
  const [{ merchant, liveAccountId, testAccountId }, website] =
    isKnown && !isForced
      ? [context, context.website]
      : await Promise.all([
          fetchMerchantForBusiness(businessId, locationId),
          fetchWebsiteStripeTestMode(businessId).catch(() => null),
        ]);
  return {
    merchant,
    liveAccountId: usableAccount(liveAccountId),
    testAccountId: usableAccount(testAccountId),
    website,
  };
}

async function askForKey({ id }: Merchant, isTestMode: boolean): Promise<string | null> {
  const answer = await invokeStripeConfig({ merchant_id: id, test_mode: isTestMode });
  return keyOfMode(answer?.publishableKey, isTestMode);
}
