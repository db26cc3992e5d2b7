import { useEffect } from 'react';
import { openLocation, useLocationMenu } from '../context/products/locationMenu';
import { awaitBusinessConfig } from '../providers/tenantScope/businessConfig';
import { useOrderStore } from '../store/useOrderStore';
import { getCurrentTenantScope, getScopeVersion } from '../utils/authStorage';
import { getBusinessDayBounds } from '../utils/businessDay';
import { onNextDay } from '../utils/nextDay';

const isAtWork = () => useLocationMenu.getState().currentLocationId !== null;

async function readAnew(): Promise<void> {
  if (!isAtWork()) return;
  // First the location: its time zone tells which orders are of today, and its address what they are taxed at.
  await awaitBusinessConfig(getCurrentTenantScope().businessId, getScopeVersion());
  const { activeRestaurant, businessId, locationId } = getCurrentTenantScope();
  if (!activeRestaurant || !isAtWork()) return;
  openLocation(activeRestaurant);
  await useOrderStore.getState().initialize(businessId, locationId);
}

const startOfDay = (instant: Date) =>
  getBusinessDayBounds(getCurrentTenantScope().activeRestaurant, instant).startDate;

/** Registers stay on for weeks: with each business day they take over what the restaurant has changed meanwhile. */
export function useNewBusinessDay(): void {
  useEffect(() => onNextDay(startOfDay, () => void readAnew()), []);
}
