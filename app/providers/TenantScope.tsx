import { createContext, useContext, useEffect, useMemo, type ReactNode } from 'react';
import { subscribeBusinessPaymentConfig } from '../data/payments/businessConfig';
import type { Business, Location } from '../data/types';
import { useForegroundReturn } from '../hooks/useForegroundReturn';
import { forgetDeviceZone } from '../shared/zones';
import { scopedStorageKey } from '../utils/authStorage';
import { restoreTenantScopeFlow, setActiveRestaurantFlow } from './tenantScope/activeLocation';
import { applyBusinessUpdate, setPaymentMode, syncBusinessConfigFlow } from './tenantScope/businessConfig';
import { activeIds, showStart, useView, type TenantScopeView } from './tenantScope/state';

/** @public Named here for other programs. */
export { bumpScopeVersion, getScopeVersion } from '../utils/authStorage';

export interface TenantScopeContextValue extends TenantScopeView {
  businessId: number | null;
  locationId: number | null;
  setActiveRestaurant: (location: Location | null) => Promise<void>;
  clearActiveRestaurant: () => Promise<void>;
  getActiveRestaurantId: () => number | null;
  refreshBusinessConfig: () => Promise<Business | null>;
  /** Resolves to the mode now in force. */
  setPaymentMode: (testMode: boolean) => Promise<boolean>;
  scopedKey: (base: string) => string;
}

const TenantScopeContext = createContext<TenantScopeContextValue | null>(null);
export default TenantScopeContext;

const currentIds = () => activeIds(useView.getState());

const OPERATIONS = {
  setActiveRestaurant: setActiveRestaurantFlow,
  clearActiveRestaurant: () => setActiveRestaurantFlow(null),
  getActiveRestaurantId: () => currentIds().locationId,
  refreshBusinessConfig: () => syncBusinessConfigFlow(currentIds().businessId),
  setPaymentMode,
};

/** Gives screens the active business and location, and keeps the process-wide scope in step with them. */
export function TenantScopeProvider({ children }: { children: ReactNode }) {
  const view = useView();
  const { businessId, locationId } = activeIds(view);

  useEffect(() => {
    let isMounted = true;
    void restoreTenantScopeFlow(() => isMounted);
    return () => {
      isMounted = false;
      showStart();
    };
  }, []);

  useEffect(() => {
    if (!businessId) return undefined;
    const onUpdate = (row: Business) => applyBusinessUpdate(businessId, row);
    return subscribeBusinessPaymentConfig({ businessId, onUpdate });
  }, [businessId]);

  useForegroundReturn(forgetDeviceZone);

  const value = useMemo(
    () => ({
      ...view,
      ...OPERATIONS,
      businessId,
      locationId,
      scopedKey: (base: string) => scopedStorageKey(base, businessId, locationId),
    }),
    [view, businessId, locationId],
  );
  return <TenantScopeContext.Provider value={value}>{children}</TenantScopeContext.Provider>;
}

export function useTenantScope(): TenantScopeContextValue {
  const value = useContext(TenantScopeContext);
  if (!value) throw new Error('useTenantScope must be used within TenantScopeProvider');
  return value;
}
