import { createContext, type ReactNode, useContext, useEffect, useMemo } from 'react';
import { useSession } from '../providers/SessionProvider';
import { useTenantScope } from '../providers/TenantScope';
import { type Directory, directoryOperations, openDirectory, useDirectory } from './customers/directory';

type CustomerContextValue = Directory & typeof directoryOperations;

const CustomerContext = createContext<CustomerContextValue | null>(null);

/** Gives screens the customers of the active business. */
export function CustomerProvider({ children }: { children: ReactNode }) {
  const { isAuthenticated } = useSession();
  const { businessId } = useTenantScope();
  const directory = useDirectory();
  useEffect(() => openDirectory(businessId, isAuthenticated), [businessId, isAuthenticated]);

  const value = useMemo(() => ({ ...directory, ...directoryOperations }), [directory]);
  return <CustomerContext.Provider value={value}>{children}</CustomerContext.Provider>;
}

export function useCustomers(): CustomerContextValue {
  const value = useContext(CustomerContext);
  if (!value) throw new Error('useCustomers must be used within CustomerProvider');
  return value;
}
