import { isRecord } from './fields';
import { readWhole } from './numbers';

/** Clock texts such as "9:00"; an end of "00:00" or "24:00" is midnight, one before the start is on the next day. */
export interface WorkingHoursSlot {
  from?: string | null;
  to?: string | null;
  start?: string | null;
  end?: string | null;
}

/** Minutes count from the midnight that begins the slot's day. */
export interface TimeSlotRange {
  from: string;
  to: string;
  startMin: number;
  /** 1440 when the slot runs to midnight or past it. */
  endMin: number;
  /** The minute of the next day at which an overnight slot ends, else 0. */
  spilloverEndMin: number;
  is24Hours: boolean;
  closesAtMidnight: boolean;
  isOvernight: boolean;
}

const DAY_MINUTES = 1440;

const twoDigits = (value: number) => String(value).padStart(2, '0');

/** Minutes after midnight of "9:05"; 1440 for "24:00". */
export function parseClockMinutes(text: unknown): number | null {
  if (typeof text !== 'string') return null;
  if (text.trim() === '24:00') return DAY_MINUTES;
  const clock = /^(\d{1,2}):(\d{2})$/.exec(text.trim());
  if (!clock) return null;
  const hour = Number(clock[1]);
  const minute = Number(clock[2]);
  return hour < 24 && minute < 60 ? hour * 60 + minute : null;
}

/** "9:05 AM"; minutes beyond a day wrap around. */
export function formatMinutes12h(minutes: unknown): string {
  const ofDay = ((readWhole(minutes) % DAY_MINUTES) + DAY_MINUTES) % DAY_MINUTES;
  const hour = Math.floor(ofDay / 60);
  return `${hour % 12 || 12}:${twoDigits(ofDay % 60)} ${hour < 12 ? 'AM' : 'PM'}`;
}

function formatClock(minutes: number): string {
  return `${twoDigits(Math.floor(minutes / 60) % 24)}:${twoDigits(minutes % 60)}`;
}

export function parseTimeSlotRange(slot: WorkingHoursSlot | null | undefined): TimeSlotRange | null {
  if (!isRecord(slot)) return null;
  const end = slot.to ?? slot.end;
  const startMin = parseClockMinutes(slot.from ?? slot.start);
  const writtenEndMin = parseClockMinutes(end);
  if (startMin === null || writtenEndMin === null) return null;

  const range = {
    from: formatClock(startMin),
    to: formatClock(writtenEndMin),
    startMin,
    endMin: DAY_MINUTES,
    spilloverEndMin: 0,
    is24Hours: false,
    closesAtMidnight: false,
    isOvernight: false,
  };
  const endsAtMidnight = writtenEndMin % DAY_MINUTES === 0;
  // Forms that know no "24:00" write a whole day as 00:00 to 23:59.
  if (startMin === 0 && (endsAtMidnight || writtenEndMin === DAY_MINUTES - 1)) {
    return { ...range, is24Hours: true, closesAtMidnight: true };
  }
  if (startMin === writtenEndMin) return null;
  if (endsAtMidnight) return { ...range, closesAtMidnight: true };
  if (writtenEndMin > startMin) return { ...range, endMin: writtenEndMin };
  return { ...range, spilloverEndMin: writtenEndMin, isOvernight: true };
}
