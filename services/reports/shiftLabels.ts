import type { DriverShift } from '../../app/data/types';
import { translate } from '../../app/i18n/translate';
import { DRIVER_POOL_TYPES } from '../../app/shared/vocab';

export type ShiftState = 'settled' | 'pending' | 'open';

export function shiftStateOf({ status }: Pick<DriverShift, 'status'>): ShiftState {
  const name = (status || 'open').toLowerCase();
  if (name === 'settled' || name === 'closed') return 'settled';
  return name === 'pending_settlement' ? 'pending' : 'open';
}

export function formatShiftStatusLabel(shift: Pick<DriverShift, 'status'>): string {
  const labels = {
    settled: 'reports.drivers.statusSettled',
    pending: 'reports.drivers.statusPending',
    open: 'reports.drivers.statusOpen',
  } as const;
  return translate(labels[shiftStateOf(shift)]);
}

export const isPooled = ({ driver }: Pick<DriverShift, 'driver'>): boolean =>
  driver?.driver_pool_type?.toLowerCase() === DRIVER_POOL_TYPES.POOLED;

/** Who owes whom at the end of the shift. */
export function formatDirectionLabel(shift: Pick<DriverShift, 'settlement_direction'>): string {
  const { settlement_direction: direction } = shift;
  if (direction === 'DRIVER_PAYS_RESTAURANT') return translate('reports.drivers.driverOwesHouse');
  if (direction === 'RESTAURANT_PAYS_DRIVER') return translate('reports.drivers.housePaysDriver');
  return translate('reports.drivers.settledEven');
}

export const shiftDriverName = ({ driver, driver_id: id }: Pick<DriverShift, 'driver' | 'driver_id'>) =>
  driver?.name || translate('reports.drivers.driverFallback', { id: id ?? '--' });
