import { notFollowing } from '../../data/changeFeed';
import { subscribeDriverFleet } from '../../data/drivers/feed';
import { registerResetOnScopeChange } from '../../utils/authStorage';
import {
  enterFleet,
  type FleetScope,
  leaveFleet,
  readDeliveries,
  readDrivers,
  readShifts,
  showCachedDrivers,
  useFleetStore,
} from './fleet';

const BURST_MS = 100;
const RETRY_MS = 5000;
const OLD_MS = 30_000;

const READS = {
  driver_profiles: () => readDrivers({ silent: true }),
  driver_shifts: readShifts,
  delivery_assignments: readDeliveries,
};
type FleetTable = keyof typeof READS;

let followed: FleetScope | null = null;
let feed = notFollowing;
/** Of all lists, whoever asked for it. */
let lastReadAt = 0;
const timers = new Map<FleetTable, ReturnType<typeof setTimeout>>();

async function read(table: FleetTable): Promise<void> {
  clearTimeout(timers.get(table));
  const isRead = (await READS[table]()) !== null;
  // Without a connection there is no need to try again: the feed tells when it is back.
  if (!isRead && feed.isJoined()) readSoon(table, RETRY_MS);
}

/** One read after the last change of a burst, such as seven orders that are sent out together. */
function readSoon(table: FleetTable, delay = BURST_MS): void {
  clearTimeout(timers.get(table));
  timers.set(
    table,
    setTimeout(() => void read(table), delay),
  );
}

/** After a change of this device's own, which the feed may fail to tell. */
export function readFleetSoon(): void {
  for (const table of ['driver_profiles', 'driver_shifts', 'delivery_assignments'] as const) readSoon(table);
}

/** Reads all lists anew, without a word if that fails. */
export async function reloadFleet(): Promise<void> {
  lastReadAt = Date.now();
  await Promise.all([read('driver_profiles'), read('driver_shifts'), read('delivery_assignments')]);
}

function follow({ businessId, locationId }: FleetScope): void {
  feed();
  feed = subscribeDriverFleet({
    businessId,
    locationId,
    onChange: (table) => readSoon(table),
    // Each minute without a connection, a failed read would put its notice above the board.
    onSubscribed: () => void (feed.isJoined() && reloadFleet()),
  });
}

async function start(place: FleetScope): Promise<void> {
  await showCachedDrivers(place);
  if (place.isCurrent()) await Promise.all([readDrivers(), readShifts(), readDeliveries()]);
}

/** Shows the fleet of a place and keeps it up to date, until the returned function is called. */
export function openFleet(businessId: number, locationId: number | null): () => void {
  closeFleet();
  followed = enterFleet(businessId, locationId);
  if (followed) {
    follow(followed);
    void start(followed);
  }
  return closeFleet;
}

function closeFleet(): void {
  for (const timer of timers.values()) clearTimeout(timer);
  feed();
  feed = notFollowing;
  followed = null;
  leaveFleet();
}

/** After the device was asleep: its connection may be gone without having noticed. */
export function refreshFleet(): void {
  if (!followed) return;
  if (!feed.isJoined()) follow(followed);
  void reloadFleet();
}

/** For a screen that comes up: the feed keeps the lists in order, as long as nothing goes wrong with it. */
export function refreshIfOld(): void {
  if (followed && Math.abs(Date.now() - lastReadAt) > OLD_MS) void reloadFleet();
}

/** Nothing is read before some screen asks for the fleet. */
export function ensureDriversLoaded(): void {
  if (!useFleetStore.getState().driversActivated) useFleetStore.setState({ driversActivated: true });
}

registerResetOnScopeChange(closeFleet);
