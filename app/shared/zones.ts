/** An instant, as milliseconds or an ISO text too. */
export type DateLike = Date | number | string | null | undefined;

const DAY_MS = 86_400_000;
const QUARTER_HOUR_MS = 900_000;

interface Zone {
  clock: Intl.DateTimeFormat;
  /** Offsets already asked for, by instant. */
  offsets: Map<number, number>;
}

// Creating a formatter takes Android milliseconds, and each rejected name costs as much again.
const zones = new Map<string, Zone>();
const rejectedNames = new Set<string>();

function openZone(name: string): Zone {
  const known = zones.get(name);
  if (known) return known;
  const clock = new Intl.DateTimeFormat('en-US', {
    timeZone: name,
    hourCycle: 'h23',
    year: 'numeric',
    month: '2-digit',
    day: '2-digit',
    hour: '2-digit',
    minute: '2-digit',
    second: '2-digit',
  });
  const zone = { clock, offsets: new Map<number, number>() };
  zones.set(name, zone);
  return zone;
}

export function isValidIanaTimeZone(zone: unknown): boolean {
  const name = typeof zone === 'string' ? zone.trim() : '';
  if (!name || rejectedNames.has(name)) return false;
  try {
    openZone(name);
    return true;
  } catch {
    rejectedNames.add(name);
    return false;
  }
}

let deviceZone = { name: '', offsetMinutes: Number.NaN };

/** The device's own zone, else "UTC". */
export function getRuntimeFallbackTimeZone(): string {
  // Reading the zone is slow; a changed offset tells that somebody set the tablet's clock right.
  const offsetMinutes = new Date().getTimezoneOffset();
  if (deviceZone.offsetMinutes !== offsetMinutes) {
    const name = new Intl.DateTimeFormat().resolvedOptions().timeZone;
    deviceZone = { name: isValidIanaTimeZone(name) ? name.trim() : 'UTC', offsetMinutes };
  }
  return deviceZone.name;
}

/** For whenever somebody may have set the tablet's clock right: its engine keeps the old offset for days. */
export function forgetDeviceZone(): void {
  deviceZone.offsetMinutes = Number.NaN;
}

function offsetAt(instantMs: number, zone: Zone): number {
  const known = zone.offsets.get(instantMs);
  if (known !== undefined) return known;
  const fields: Partial<Record<Intl.DateTimeFormatPartTypes, number>> = {};
  for (const { type, value } of zone.clock.formatToParts(instantMs)) fields[type] = Number(value);
  const { year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0 } = fields;
  // Some platforms write midnight as 24.
  const offset = Date.UTC(year, month - 1, day, hour % 24, minute, second) - instantMs;
  zone.offsets.set(instantMs, offset);
  return offset;
}

/** By how much the zone's wall clock is ahead of UTC. Throws for an unknown zone or an invalid instant. */
export function getTimeZoneOffsetMs(instant: Date | number, zoneName: string): number {
  const zone = openZone(zoneName);
  const day = Math.floor(Number(instant) / DAY_MS) * DAY_MS;
  const atStart = offsetAt(day, zone);
  if (atStart === offsetAt(day + DAY_MS, zone)) return atStart;
  // The clock changes on this day; it does so at a quarter of an hour everywhere.
  return offsetAt(Math.floor(Number(instant) / QUARTER_HOUR_MS) * QUARTER_HOUR_MS, zone);
}

/** A date whose UTC fields show what the zone's wall clock shows at the instant. */
export function getWallClock(instant: Date | number, zoneName: string): Date {
  return new Date(Number(instant) + getTimeZoneOffsetMs(instant, zoneName));
}

/** The instant at which the zone's wall clock shows the given fields; the first one when it shows them twice. */
export function zonedLocalToUtcDate(
  year: number,
  month: number,
  day: number,
  hour: number,
  minute: number,
  second: number,
  zoneName: string,
): Date {
  const asUtc = Date.UTC(year, month - 1, day, hour, minute, second);
  const guess = asUtc - getTimeZoneOffsetMs(asUtc, zoneName);
  const found = asUtc - getTimeZoneOffsetMs(guess, zoneName);
  // East of UTC the guess meets the second of two equal times.
  const earlier = asUtc - getTimeZoneOffsetMs(found - DAY_MS, zoneName);
  const isShownTwice = earlier < found && earlier + getTimeZoneOffsetMs(earlier, zoneName) === asUtc;
  return new Date(isShownTwice ? earlier : found);
}

export function instantOrNow(date: DateLike): Date {
  const instant = date instanceof Date ? date : new Date(date || Date.now());
  return Number.isNaN(instant.getTime()) ? new Date() : instant;
}
