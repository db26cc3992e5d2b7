import { create } from 'zustand';
import type { ScopedPosBootstrapContext } from '../../data/payments/types';
import type { Business, Location } from '../../data/types';
import { normalizeBusinessFeeConfig, type BusinessFeeConfig } from '../../shared/feeConfig';
import { registerResetOnScopeChange, bumpScopeVersion, getScopeVersion } from '../../utils/authStorage';

/**
 * What screens see of the business and location. It follows the process-wide scope only after the caches of the old
 * one have been emptied; otherwise a screen would load the new location's data and then lose them.
 */
export interface TenantScopeView {
  activeRestaurant: Location | null;
  business: Business | null;
  feeConfig: BusinessFeeConfig;
  stripeTestMode: boolean;
  bootstrapContext: ScopedPosBootstrapContext | null;
  isLoading: boolean;
  scopeVersion: number;
}

const NO_BUSINESS = {
  business: null,
  feeConfig: normalizeBusinessFeeConfig(),
  stripeTestMode: false,
};
const NOTHING = { ...NO_BUSINESS, bootstrapContext: null, activeRestaurant: null };

export const useView = create<TenantScopeView>(() => ({ ...NOTHING, isLoading: true, scopeVersion: 0 }));

export const showBusinessless = () => useView.setState(NO_BUSINESS);
export const showNothing = () => useView.setState(NOTHING);
export const showStart = () =>
  useView.setState({ ...NOTHING, isLoading: true, scopeVersion: getScopeVersion() });

export function advanceVersion(): number {
  const scopeVersion = bumpScopeVersion();
  useView.setState({ scopeVersion });
  return scopeVersion;
}

export function activeIds({ activeRestaurant, business }: TenantScopeView) {
  return {
    businessId: numberOrNull(activeRestaurant?.business_id ?? business?.id),
    locationId: numberOrNull(activeRestaurant?.id),
  };
}

/** Ids in stored records may be texts. */
export function numberOrNull(id: number | string | null | undefined): number | null {
  return id ? Number(id) : null;
}

// A sign-out: the next person must not start inside the business of the last one.
registerResetOnScopeChange(({ businessId, locationId, scopeVersion }) => {
  if (businessId || locationId || scopeVersion !== undefined) return;
  advanceVersion();
  showNothing();
});
