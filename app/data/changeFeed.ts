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
/** After an outage of its database the service counts feeds as joined that it has forgotten. Who joins anew hears again. */
const RENEW_AFTER_MS = 60_000;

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

/** Each channel has a name of its own: for one that is taken, the client hands out the channel that has it. */
let lastChannel = 0;

/**
 * Follows row changes until the returned function is called. Changes made while the connection was down or the sign-in
 * had run out are never sent again, so `readAnew` runs each time the feed (re)starts, and each minute.
 */
export function followChanges(
  name: string,
  tables: readonly FollowedTable[],
  readAnew?: () => void,
): StopFollowing {
  /** The channel in use and, for a moment each minute, the one that takes its place. */
  let channels: RealtimeChannel[] = [];
  let opening: ReturnType<typeof setTimeout> | undefined;

  const isJoined = ({ state }: RealtimeChannel) => state === 'joined';
  const openIn = (delayMs: number) => {
    clearTimeout(opening);
    opening = setTimeout(() => {
      // The client joins again by itself after errors, but never after the server closed the channel.
      if (channels.every(isJoined)) open();
      else {
        // The service for changes can be down for hours while all others answer.
        openIn(RENEW_AFTER_MS);
        readAnew?.();
      }
    }, delayMs);
  };
  const leaveAllBut = (kept?: RealtimeChannel) => {
    const left = channels.filter((channel) => channel !== kept);
    channels = channels.filter((channel) => channel === kept);
    for (const channel of left) void supabase.removeChannel(channel);
  };

  const open = () => {
    openIn(REOPEN_AFTER_MS);
    lastChannel += 1;
    // Without waiting, "subscribed" comes seconds before the first change is delivered.
    const config = { postgres_changes_options: { wait: true } };
    const channel = supabase.channel(`${name}-${lastChannel}`, { config });
    channels.push(channel);
    for (const { table, filter, onChange } of tables) {
      channel.on('postgres_changes', { event: '*', schema: 'public', table, filter }, onChange);
    }
    channel.subscribe((status: string, error?: Error) => {
      if (!channels.includes(channel)) return;
      // On a tablet whose clock was set back nothing else may ask for hours.
      if (error?.message.includes('Token has expired')) void renewRefusedSession();
      if (status === 'SUBSCRIBED') {
        leaveAllBut(channel);
        openIn(RENEW_AFTER_MS);
        readAnew?.();
      }
      if (status === 'CLOSED') {
        channels = channels.filter((other) => other !== channel);
        openIn(REOPEN_AFTER_MS);
      }
    });
  };
  open();
  const forgetSignIn = readAnew && afterRenewedSignIn(readAnew);

  const stop = () => {
    forgetSignIn?.();
    clearTimeout(opening);
    leaveAllBut();
  };
  return Object.assign(stop, { isJoined: () => channels.some(isJoined) });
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
