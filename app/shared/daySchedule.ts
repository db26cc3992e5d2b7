/*
 * Turns the opening hours stored for a weekday into sorted time ranges, checks edited slots and
 * writes them out as text. Everything goes through parseTimeSlotRange, which gives null for a slot
 * it can't read. Reading hours and summarizing them drop such slots silently, whereas validation
 * reports them by number.
 */
import { comparable, isRecord } from './fields';
import { formatMinutes12h, parseTimeSlotRange, type TimeSlotRange, type WorkingHoursSlot } from './timeSlots';

type Slots = readonly (WorkingHoursSlot | TimeSlotRange)[] | null;

export interface WorkingHoursDay {
  /** The weekday, in full or shortened. */
  day: string;
  /**
   * A day counts as open unless this is exactly false or isClosed is exactly true; missing or null
   * flags close nothing.
   */
  open?: boolean | null;
  isClosed?: boolean | null;
  standard?: WorkingHoursSlot[] | null;
  delivery?: WorkingHoursSlot[] | null;
  takeout?: WorkingHoursSlot[] | null;
  /** Serves when the standard list is empty. */
  hours?: WorkingHoursSlot[] | null;
}

export interface DaySlotsValidation {
  valid: boolean;
  errors: string[];
  normalizedSlots: { from: string; to: string }[];
}

/**
 * The end breaks a tie, so of two slots starting together the shorter comes first.
 */
const byTime = (a: TimeSlotRange, b: TimeSlotRange) => a.startMin - b.startMin || a.endMin - b.endMin;

/**
 * Returns a fresh array, so callers may sort it in place without reordering the stored slots.
 */
function parseSlots(slots: Slots | undefined): TimeSlotRange[] {
  if (!Array.isArray(slots)) return [];
  return slots.map(parseTimeSlotRange).filter((range) => range !== null);
}

/**
 * "pickup" is another word for takeout. An unknown or missing name falls back to the standard
 * hours instead of failing.
 */
function readChannel(channel: string | null | undefined): 'standard' | 'delivery' | 'takeout' {
  const name = comparable(channel);
  if (name === 'delivery') return 'delivery';
  return name === 'takeout' || name === 'pickup' ? 'takeout' : 'standard';
}

/** When a day's channel is open; a channel without slots of its own has the standard ones. */
export function getDayChannelRanges(
  day: WorkingHoursDay | null | undefined,
  channel: string | null = 'standard',
): TimeSlotRange[] {
  if (!isRecord(day) || day.open === false || day.isClosed === true) return [];
  // In order of preference; the first list with entries wins. It wins even if none of its slots
  // can be parsed, and the day then has no ranges.
  const lists = [day[readChannel(channel)], day.standard, day.hours];
  return parseSlots(lists.find((list) => Array.isArray(list) && list.length > 0)).sort(byTime);
}

/** @public For other programs; nothing here uses it. */
export function validateDaySlots(slots: Slots = []): DaySlotsValidation {
  const invalid = (errors: string[]) => ({ valid: false, errors, normalizedSlots: [] });
  if (!Array.isArray(slots) || slots.length === 0) {
    return invalid(['At least one time slot is required when the day is marked Open.']);
  }
  const errors = slots.flatMap((slot, index) =>
    parseTimeSlotRange(slot) ? [] : [`Slot #${index + 1} has an invalid or zero-length time range.`],
  );
  // Unreadable slots end the check here, so the overlap test below sees the complete list.
  if (errors.length > 0) return invalid(errors);

  const ranges = parseSlots(slots).sort(byTime);
  const text = ({ startMin, endMin }: TimeSlotRange) =>
    `${formatMinutes12h(startMin)}–${formatMinutes12h(endMin)}`;
  ranges.slice(1).forEach((range, index) => {
    // slice(1) shifts the positions by one, so the same index in ranges is the slot before this
    // one.
    const previous = ranges[index];
    // Slots that merely touch are fine: 9:00–14:00 and 14:00–17:00 compare 840 < 840. Comparing
    // neighbours is enough to find out whether there is an overlap, because the ranges are sorted
    // by start.
    if (range.startMin < previous.endMin) {
      errors.push(`Time slots overlap (${text(previous)} overlaps with ${text(range)}).`);
    }
  });
  return {
    valid: errors.length === 0,
    errors,
    normalizedSlots: ranges.map(({ from, to }) => ({ from, to })),
  };
}

/** "9:00 AM – 2:00 PM, 5:00 PM – 1:30 AM (+1d)" */
export function formatDaySlotsSummary(slots: Slots = []): string {
  const ranges = parseSlots(slots).sort((a, b) => a.startMin - b.startMin);
  if (ranges.length === 0) return 'Closed';
  // One slot around the clock decides the whole text, whatever other slots the day has.
  if (ranges.some((range) => range.is24Hours)) return 'Open 24 Hours';
  return ranges
    .map(({ startMin, endMin, spilloverEndMin, isOvernight }) => {
      const end = isOvernight ? `${formatMinutes12h(spilloverEndMin)} (+1d)` : formatMinutes12h(endMin);
      return `${formatMinutes12h(startMin)} – ${end}`;
    })
    .join(', ');
}
