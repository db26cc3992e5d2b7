import { countOpenDeliveries } from '../../data/drivers/cancellation';
import { updateDriverEmployeeData, updateDriverProfileStatus } from '../../data/drivers/roster';
import type { Id } from '../../data/types';
import { translate } from '../../i18n/translate';
import { textField } from '../../shared/fields';
import { DRIVER_STATUSES } from '../../shared/vocab';
import { readDrivers, showDrivers, useFleetStore } from '../../store/drivers/fleet';
import { profileIdOf, resolveDriverMatch } from '../../store/drivers/lookup';
import type { DriverRef } from '../../store/drivers/types';
import { completeDeliveryAssignment } from './deliveries';

const RETURNED = '[POS_DRIVER_RETURN]';

/** Shown at once; what the backend refuses is taken back. */
export async function updateDriverStatus(driver: DriverRef, status: string): Promise<void> {
  const { drivers } = useFleetStore.getState();
  const found = resolveDriverMatch(drivers, driver);
  if (found) showDrivers(drivers.map((each) => (each === found ? { ...each, status } : each)));
  try {
    if (found?.employeeId && !found.driverProfileId) {
      await updateDriverEmployeeData({ employeeId: found.employeeId, patch: { status } });
    } else {
      const driverProfileId = found?.driverProfileId ?? profileIdOf(driver);
      await updateDriverProfileStatus({ driverProfileId, status });
    }
  } catch (error) {
    await readDrivers();
    throw error;
  }
}

/**
 * Takes a driver back at the store. Only the deliveries named are completed: one that another register gives the driver
 * meanwhile has not left yet.
 */
export async function markDriverReturned(
  driver: DriverRef,
  { completeActiveDeliveries = [] }: { completeActiveDeliveries?: readonly Id[] } = {},
): Promise<{ completedCount: number; driverName: string; isAvailable: boolean }> {
  const found = resolveDriverMatch(useFleetStore.getState().drivers, driver);
  let completedCount = 0;
  for (const assignmentId of completeActiveDeliveries) {
    try {
      await completeDeliveryAssignment(assignmentId, { podNote: RETURNED });
      completedCount += 1;
    } catch (error) {
      // Another register has taken it off him; the others he has brought all the same.
      if (textField(error, 'code') !== 'PT409') throw error;
    }
  }
  const profileId = found ? found.driverProfileId : profileIdOf(driver);
  const isAvailable = !profileId || (await countOpenDeliveries(profileId)) === 0;
  if (isAvailable) await updateDriverStatus(driver, DRIVER_STATUSES.AVAILABLE);
  return {
    completedCount,
    driverName: found?.name ?? translate('common.roles.driver'),
    isAvailable,
  };
}
