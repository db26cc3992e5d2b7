import { notFollowing } from '../../data/changeFeed';
import { type FleetTable, subscribeDriverFleet } from '../../data/drivers/feed';
import { registerResetOnScopeChange } from '../../utils/authStorage';
import { readInTurn } from '../../utils/readTurns';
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
  delivery_assignments: readDeliveries,
  driver_profiles: () => readDrivers({ silent: true }),
  driver_shifts: readShifts,
};
const TABLES = ['delivery_assignments', 'driver_profiles', 'driver_shifts'] as const;

let followed: FleetScope | null = null;
let feed = notFollowing;
/** Of all lists, whoever asked for it. */
let lastReadAt = 0;
const unread = new Set<FleetTable>();
let timer: ReturnType<typeof setTimeout> | undefined;

/** One after the other, since the line is for whatever staff are doing. */
const readLists = readInTurn(async () => {
  // Between new deliveries and old drivers, some would seem to be on the road without an order.
  if (unread.has('driver_profiles')) useFleetStore.setState({ isRefreshing: true });
  for (const table of TABLES) {
    const isRead = !unread.delete(table) || (await READS[table]()) !== null;
    // Without a connection there is no need to try again: the feed tells when it is back.
    if (!isRead && feed.isJoined()) readSoon([table], RETRY_MS);
  }
});

/** One read after the last change of a burst, such as seven orders that are sent out together. */
function readSoon(tables: readonly FleetTable[], delay = BURST_MS): void {
  for (const table of tables) unread.add(table);
  clearTimeout(timer);
  timer = setTimeout(() => void readLists(), delay);
}

/** After a change of this device's own, which the feed may fail to tell. */
export const readFleetSoon = (): void => readSoon(TABLES);

/** Reads all lists anew. It raises nothing: the board says itself when drivers can't be read. */
export async function reloadFleet(): Promise<void> {
  lastReadAt = Date.now();
  clearTimeout(timer);
  for (const table of TABLES) unread.add(table);
  await readLists();
}

/** Each minute without a feed. Deliveries fail without a word; drivers would put a notice over the board's figures. */
async function lookForNews(): Promise<void> {
  useFleetStore.setState({ isRefreshing: true });
  const isAnswered = (await readDeliveries()) !== null;
  if (isAnswered) readSoon(['driver_profiles', 'driver_shifts'], 0);
  else useFleetStore.setState({ isRefreshing: false });
}

function follow({ businessId, locationId }: FleetScope): void {
  feed();
  feed = subscribeDriverFleet({
    businessId,
    locationId,
    onChange: (table) => readSoon([table]),
    readAnew: () => void (feed.isJoined() ? reloadFleet() : lookForNews()),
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
  clearTimeout(timer);
  unread.clear();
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
