import { useEffect, useMemo } from 'react';
import type { Id } from '../data/types';
import { useKitchenStore } from './useKitchenStore';

/** Loads the kitchen's items once for the active business, and tells them from the rest. */
export function useKitchenLogic() {
  const isLoaded = useKitchenStore((kitchen) => kitchen.isLoaded);
  const kitchenIds = useKitchenStore((kitchen) => kitchen.kitchenIds);
  const fetchKitchenItems = useKitchenStore((kitchen) => kitchen.fetchKitchenItems);

  useEffect(() => void fetchKitchenItems(), [fetchKitchenItems]);

  // The same objects until something changes, so that no row is drawn anew for them.
  return useMemo(
    () => ({
      isKitchenItem: (id: Id | null) => kitchenIds?.has(Number(id)) ?? true,
      kitchenItemIds: kitchenIds ?? new Set<number>(),
      isLoaded,
    }),
    [kitchenIds, isLoaded],
  );
}
