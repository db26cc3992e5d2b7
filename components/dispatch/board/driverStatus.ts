import { type Translate, translate } from '../../../app/i18n/translate';
import { comparable } from '../../../app/shared/fields';
import { DRIVER_STATUSES } from '../../../app/shared/vocab';
import type { FleetDriver } from '../../../app/store/drivers/types';
import { Colors } from '../../theme';

export const BUSY = 'busy';

const STATUSES = {
  [DRIVER_STATUSES.AVAILABLE]: { color: '#065F46', label: 'dispatch.driverStatus.available' },
  [DRIVER_STATUSES.ON_DELIVERY]: { color: '#2563EB', label: 'dispatch.driverStatus.on_delivery' },
  [BUSY]: { color: '#92400E', label: 'dispatch.driverStatus.busy' },
  [DRIVER_STATUSES.ON_BREAK]: { color: '#92400E', label: 'dispatch.driverStatus.on_break' },
  [DRIVER_STATUSES.OFFLINE]: { color: Colors.error, label: 'dispatch.driverStatus.offline' },
} as const;

const isKnown = (status: string): status is keyof typeof STATUSES => status in STATUSES;

const normalized = (status: string) => comparable(status) || DRIVER_STATUSES.AVAILABLE;

/** "night_shift" becomes "Night Shift". */
const toWords = (status: string) =>
  status.replaceAll('_', ' ').replace(/(^|\s)\S/g, (letter) => letter.toUpperCase());

export function getDriverStatusMeta(status: string, t: Translate = translate) {
  const name = normalized(status);
  if (!isKnown(name)) return { label: toWords(name), color: Colors.gray500 };
  const { color, label } = STATUSES[name];
  return { label: t(label), color };
}

/** What a driver is doing. The board only knows of this location's orders, the backend of those that others carry too. */
export function resolveEffectiveDriverStatus({ status }: FleetDriver, activeOrders = 0): string {
  const stored = normalized(status);
  return activeOrders > 0 && stored !== DRIVER_STATUSES.OFFLINE ? DRIVER_STATUSES.ON_DELIVERY : stored;
}
