import { createContext, type ReactNode, useContext, useEffect, useMemo } from 'react';
import { useForegroundReturn } from '../hooks/useForegroundReturn';
import { useSession } from '../providers/SessionProvider';
import { useTenantScope } from '../providers/TenantScope';
import { fleetOperations } from '../services/drivers';
import { useFleetStore } from '../store/drivers/fleet';
import { openFleet, refreshFleet } from '../store/drivers/follower';
import type { FleetState } from '../store/drivers/types';

export type * from '../store/drivers/types';

export type DriverContextValue = FleetState & typeof fleetOperations;

const DriverContext = createContext<DriverContextValue | null>(null);

/** Gives screens the drivers of the active location. Nothing is loaded before one of them asks for it. */
export function DriverProvider({ children }: { children: ReactNode }) {
  const { isAuthenticated } = useSession();
  const { businessId, locationId } = useTenantScope();
  const fleet = useFleetStore();
  const isOpen = isAuthenticated && fleet.driversActivated;
  useEffect(
    () => (isOpen && businessId ? openFleet(businessId, locationId) : undefined),
    [isOpen, businessId, locationId],
  );
  useForegroundReturn(isOpen ? refreshFleet : null);

  const value = useMemo(() => ({ ...fleet, ...fleetOperations }), [fleet]);
  return <DriverContext.Provider value={value}>{children}</DriverContext.Provider>;
}

export function useDrivers(): DriverContextValue {
  const value = useContext(DriverContext);
  if (!value) throw new Error('useDrivers must be used within a DriverProvider');
  return value;
}
