import { storage } from '../../../platform/storage';
import { fetchPosBootstrapContext } from '../../data/payments/bootstrap';
import { setBusinessPaymentMode } from '../../data/payments/businessConfig';
import type { PosBootstrapContext } from '../../data/payments/types';
import type { Business, Location } from '../../data/types';
import { translate } from '../../i18n/translate';
import { betweenPayments } from '../../services/payments/openIntents';
import { normalizeBusinessFeeConfig } from '../../shared/feeConfig';
import { messageOf, textField } from '../../shared/fields';
import { isSameContent } from '../../shared/sameContent';
import {
  ACTIVE_RESTAURANT_STORAGE_KEY,
  getCurrentTenantScope,
  setCurrentTenantScope,
  getScopeVersion,
} from '../../utils/authStorage';
import { keepAsking } from '../../utils/keepAsking';
import { activeIds, useView, type TenantScopeView } from './state';

/**
 * What a payment costs and where it goes doesn't change while a guest pays: another payment mode would disconnect the
 * reader that has the card. Only what was not known at all comes at once.
 */
const whenNobodyPays = (apply: () => void): void =>
  useView.getState().business ? betweenPayments(apply) : apply();

/** Loads fees, payment mode and payment accounts. An answer for a scope that was left meanwhile changes nothing. */
export async function syncBusinessConfigFlow(
  businessId: number | null,
  expectedVersion = getScopeVersion(),
): Promise<Business | null> {
  if (!businessId) return null;
  const { locationId } = getCurrentTenantScope();
  try {
    const context = await fetchPosBootstrapContext(businessId, locationId);
    await new Promise<void>(whenNobodyPays);
    if (getScopeVersion() !== expectedVersion || !isActive(businessId) || !context.business) return null;
    const location = mergeLocation(getCurrentTenantScope().activeRestaurant, context);
    if (location) {
      storage.setItem(ACTIVE_RESTAURANT_STORAGE_KEY, JSON.stringify(location)).catch(() => {});
    }
    show(businessId, {
      ...readConfig(context.business),
      bootstrapContext: { ...context, businessId, locationId },
      ...(location && { activeRestaurant: location }),
    });
    return context.business;
  } catch (error) {
    console.warn('[TenantScope] Failed to fetch business config:', messageOf(error) || error);
    return null;
  }
}

let lastRequest = 0;

/** Loads them until they come, are asked for again or the scope is left. Resolves after the first try. */
export async function awaitBusinessConfig(businessId: number | null, scopeVersion: number): Promise<void> {
  if (!businessId) return;
  lastRequest += 1;
  const request = lastRequest;
  const isOver = () => request !== lastRequest || getScopeVersion() !== scopeVersion;
  await keepAsking(async () => isOver() || (await syncBusinessConfigFlow(businessId, scopeVersion)) !== null);
}

/** A change of the business's row. Whatever location is active by now, its fees and payment mode hold. */
export function applyBusinessUpdate(businessId: number, row: Business): void {
  whenNobodyPays(() => {
    if (isActive(businessId)) show(businessId, readConfig({ ...useView.getState().business, ...row }));
  });
}

const MISSING_RIGHT = '42501';

export async function setPaymentMode(testMode: boolean): Promise<boolean> {
  const { businessId } = activeIds(useView.getState());
  if (!businessId) throw new Error('Cannot switch payment mode without an active business.');
  const answer = await setBusinessPaymentMode({ businessId, testMode }).catch((error: unknown) => {
    throw textField(error, 'code') === MISSING_RIGHT
      ? new Error(translate('settingsTab.onlyManagers'))
      : error;
  });
  await new Promise<void>(whenNobodyPays);
  const stripeTestMode = answer?.stripe_test_mode ?? testMode;
  if (isActive(businessId)) show(businessId, { stripeTestMode });
  return stripeTestMode;
}

const isActive = (businessId: number) => getCurrentTenantScope().businessId === businessId;

const readConfig = (business: Business) => ({
  business,
  feeConfig: normalizeBusinessFeeConfig(business),
  stripeTestMode: Boolean(business.stripe_test_mode),
});

/**
 * Screens and services must agree on what a payment costs and where it goes. What screens show already isn't handed to them
 * again: each morning it would be drawn anew below somebody's fingers.
 */
function show(
  businessId: number,
  config: Partial<Omit<TenantScopeView, 'isLoading' | 'scopeVersion'>>,
): void {
  setCurrentTenantScope({ businessId, ...config });
  const known = useView.getState();
  if (!isSameContent(known, { ...known, ...config })) useView.setState(config);
}

/** The active location with what the backend knows of it now; its opening hours come on their own. */
function mergeLocation(active: Location | null, context: PosBootstrapContext): Location | null {
  const { location, working_hours: hours } = context;
  const isSame = location && (!active?.id || String(active.id) === String(location.id));
  const merged = isSame ? { ...active, ...location } : active;
  if (!merged || (!isSame && !hours)) return null;
  return hours ? { ...merged, working_hours: hours } : merged;
}
