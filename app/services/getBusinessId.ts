/*
 * Finds the active business and the active restaurant, asking the tenant scope first and stored
 * JSON records after it. The business falls back on the active restaurant, the user profile and
 * the sign-in, in that order; the restaurant falls back on the first of these alone. Both lookups
 * answer null instead of throwing.
 */
import { storage } from '../../platform/storage';
import { isRecord } from '../shared/fields';
import { ACTIVE_RESTAURANT_STORAGE_KEY, getCurrentTenantScope } from '../utils/authStorage';

/** The active business, also before the scope has been filled after a start. */
export async function getBusinessId(): Promise<number | null> {
  try {
    const { businessId } = getCurrentTenantScope();
    // A missing id counts as 0, so || moves on to the next record, which is read only then.
    return (
      businessId ||
      idOf(await readRecord(ACTIVE_RESTAURANT_STORAGE_KEY)) ||
      idOf(await readRecord('userProfile')) ||
      (await readSignInBusinessId()) ||
      null
    );
  } catch (error) {
    console.warn(
      '[getBusinessId] Failed to resolve business_id:',
      (error instanceof Error && error.message) || error,
    );
    return null;
  }
}

/** @public Named here for other programs. */
export default getBusinessId;

export async function getActiveRestaurantId(): Promise<number | null> {
  try {
    const { locationId } = getCurrentTenantScope();
    // Without an id, Number(undefined) is NaN, which also ends as null.
    return locationId || Number((await readRecord(ACTIVE_RESTAURANT_STORAGE_KEY)).id) || null;
  } catch {
    return null;
  }
}

async function readSignInBusinessId(): Promise<number> {
  const signIn = await readRecord('auth');
  // The profile inside the sign-in goes before the sign-in record itself.
  return (isRecord(signIn.profile) && idOf(signIn.profile)) || idOf(signIn);
}

/** 0 when the record names no business. */
const idOf = (record: Record<string, unknown>): number => Number(record.business_id) || 0;

async function readRecord(key: string): Promise<Record<string, unknown>> {
  // A missing key parses as null and becomes an empty record; malformed JSON throws into the
  // caller's catch.
  const record: unknown = JSON.parse((await storage.getItem(key)) ?? 'null');
  return isRecord(record) ? record : {};
}
