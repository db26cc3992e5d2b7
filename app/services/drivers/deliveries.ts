import {
  assignDeliveryDriverRpc,
  unassignDeliveryDriverRpc,
  updateDeliveryStatusRpc,
} from '../../data/drivers/deliveries';
import { ensureDriverProfileForEmployee } from '../../data/drivers/employeeProfile';
import { fetchDriverProfileById } from '../../data/drivers/roster';
import type { Id } from '../../data/types';
import { translate } from '../../i18n/translate';
import { textField } from '../../shared/fields';
import { DELIVERY_ASSIGNMENT_STATUSES } from '../../shared/vocab';
import { useFleetStore } from '../../store/drivers/fleet';
import { readFleetSoon } from '../../store/drivers/follower';
import { profileIdOf, resolveDriverMatch } from '../../store/drivers/lookup';
import type { DriverRef } from '../../store/drivers/types';
import { isUnanswered } from '../supabase/errors';
import { assertDriverChangeAllowed } from './orderDriver';

const { PICKED_UP, DELIVERED } = DELIVERY_ASSIGNMENT_STATUSES;

/** An employee gets a profile with the first delivery. Null for a driver who can't have one. */
async function findProfileId(driver: DriverRef): Promise<number | null> {
  const { drivers } = useFleetStore.getState();
  const found =
    resolveDriverMatch(drivers, driver) ??
    // Whoever was sent out with several orders has got a profile with the first of them.
    drivers.find(({ employeeId }) => employeeId && `emp:${employeeId}` === driver);
  if (found?.driverProfileId) return found.driverProfileId;
  if (!found) {
    const id = profileIdOf(driver);
    return id > 0 ? ((await fetchDriverProfileById(id))?.id ?? null) : null;
  }
  try {
    return (await ensureDriverProfileForEmployee({ employee: found, status: found.status })).id;
  } catch (error) {
    if (isUnanswered(error)) throw error;
    console.warn('[DriverContext] A driver profile could not be made:', error);
    return null;
  }
}

/** Somebody has the order whom the screen didn't show on it. */
export class GivenMeanwhileError extends Error {}

function nameDriver(error: unknown): never {
  if (textField(error, 'code') !== 'PT409') throw error;
  const driver = textField(error, 'details');
  throw new GivenMeanwhileError(translate('fleet.givenMeanwhile', { driver }), { cause: error });
}

/**
 * Sends a driver out with an order, in place of the one who had it. `shownDriverId` is the profile that the screen shows on
 * the order, null for nobody.
 */
export async function assignDeliveryDriver(
  orderId: Id,
  driver: DriverRef,
  distanceMiles?: number,
  poolSource: string | null = null,
  shownDriverId?: Id | null,
): Promise<unknown> {
  await assertDriverChangeAllowed(orderId, 'assign');
  const driverProfileId = await findProfileId(driver);
  if (!driverProfileId) throw new Error(translate('fleet.noProfile'));
  const answer = await assignDeliveryDriverRpc({
    orderId,
    driverProfileId,
    distanceMiles: Number.isFinite(distanceMiles) ? distanceMiles : null,
    poolSource,
    shownDriverId,
  }).catch(nameDriver);
  readFleetSoon();
  return answer;
}

export async function unassignDeliveryDriver(orderId: Id, shownDriverId?: Id | null): Promise<unknown> {
  await assertDriverChangeAllowed(orderId, 'unassign');
  const answer = await unassignDeliveryDriverRpc(orderId, { shownDriverId }).catch(nameDriver);
  readFleetSoon();
  return answer;
}

interface DeliveryDetails {
  /** Without it, all that was due at the door counts as collected. */
  cashCollectedCents?: number | null;
  podNote?: string | null;
}

async function setDeliveryStatus(assignmentId: Id, newStatus: string, details: DeliveryDetails) {
  const answer = await updateDeliveryStatusRpc({ assignmentId, newStatus, ...details });
  readFleetSoon();
  return answer;
}

export const markDeliveryPickedUp = (
  assignmentId: Id,
  { podNote }: Pick<DeliveryDetails, 'podNote'> = {},
): Promise<unknown> => setDeliveryStatus(assignmentId, PICKED_UP, { podNote });

export const completeDeliveryAssignment = (
  assignmentId: Id,
  details: DeliveryDetails = {},
): Promise<unknown> => setDeliveryStatus(assignmentId, DELIVERED, details);
