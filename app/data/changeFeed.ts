import type { RealtimeChannel, RealtimePostgresChangesPayload } from '@supabase/supabase-js';
import { renewRefusedSession, supabase } from '../services/supabase/client';
import type { JsonRecord } from './types';

export type RowChange = RealtimePostgresChangesPayload<JsonRecord>;

export interface FollowedTable {
  table: string;
  filter: string;
  onChange: (change: RowChange) => void;
}

export interface StopFollowing {
  (): void;
  isJoined: () => boolean;
}

const REOPEN_AFTER_MS = 5000;

export const notFollowing: StopFollowing = Object.assign(() => {}, { isJoined: () => false });

const onRenewal = new Set<() => void>();
let isFollowingSignIn = false;

/** Feeds stay silent while a sign-in has run out, and once it is renewed they go on as if nothing had happened. */
function afterRenewedSignIn(readAnew: () => void): () => void {
  if (!isFollowingSignIn) {
    isFollowingSignIn = true;
    supabase.auth.onAuthStateChange((event) => {
      if (event === 'TOKEN_REFRESHED') for (const read of onRenewal) read();
    });
  }
  onRenewal.add(readAnew);
  return () => onRenewal.delete(readAnew);
}

/**
 * Follows row changes until the returned function is called. Changes made while the connection was down or the sign-in
 * had run out are never sent again, so `onSubscribed` runs each time the feed (re)starts: read anew then.
 */
export function followChanges(
  name: string,
  tables: readonly FollowedTable[],
  onSubscribed?: () => void,
): StopFollowing {
  let channel: RealtimeChannel;
  let reopening: ReturnType<typeof setTimeout> | undefined;
  let stopped = false;

  const open = () => {
    // Without waiting, "subscribed" comes seconds before the first change is delivered.
    channel = supabase.channel(name, { config: { postgres_changes_options: { wait: true } } });
    for (const { table, filter, onChange } of tables) {
      channel.on('postgres_changes', { event: '*', schema: 'public', table, filter }, onChange);
    }
    channel.subscribe((status: string, error?: Error) => {
      if (stopped) return;
      // On a tablet whose clock was set back nothing else may ask for hours.
      if (error?.message.includes('Token has expired')) void renewRefusedSession();
      if (status === 'SUBSCRIBED') onSubscribed?.();
      // The client joins again by itself after errors, but never after the server closed the channel.
      if (status === 'CLOSED') reopening = setTimeout(open, REOPEN_AFTER_MS);
    });
  };
  open();
  const forgetSignIn = onSubscribed && afterRenewedSignIn(onSubscribed);

  const stop = () => {
    if (stopped) return;
    stopped = true;
    forgetSignIn?.();
    clearTimeout(reopening);
    void supabase.removeChannel(channel);
  };
  return Object.assign(stop, { isJoined: () => channel.state === 'joined' });
}

/** The row that a change is about: the one before a deletion, else the one after the change. */
export function changedRow(change: RowChange): JsonRecord | null {
  const before = change.old ?? null;
  if (change.eventType === 'DELETE') return before;
  return Object.keys(change.new ?? {}).length > 0 ? change.new : before;
}

/** A deletion may carry nothing but the key, so it passes wherever it happened. */
export function concernsLocation(change: RowChange, locationId: number | null): boolean {
  if (locationId == null) return true;
  const rowLocationId = changedRow(change)?.location_id;
  return rowLocationId == null ? change.eventType === 'DELETE' : Number(rowLocationId) === locationId;
}
