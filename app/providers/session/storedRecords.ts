import { storage } from '../../../platform/storage';
import { isRecord } from '../../shared/fields';
import { USER_PROFILE_KEY, type UserProfile } from './state';

/** A record kept on the device. An unreadable one is dropped, or it would stand in the way at every start. */
export async function readStoredRecord(key: string): Promise<Record<string, unknown> | null> {
  const text = await storage.getItem(key);
  if (!text) return null;
  try {
    const record: unknown = JSON.parse(text);
    if (isRecord(record)) return record;
  } catch {
    // Dropped below.
  }
  await storage.removeItem(key);
  return null;
}

export async function readStoredProfile(): Promise<UserProfile | null> {
  const record = await readStoredRecord(USER_PROFILE_KEY);
  if (!record) return null;
  const { user_id: userId, business_id: businessId } = record;
  return {
    ...record,
    user_id: typeof userId === 'string' ? userId : '',
    // Older records hold it as text.
    business_id: Number(businessId) || null,
  };
}
