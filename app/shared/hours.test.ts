/*
 * Pins down opening hours from single clock times up to the status of a whole location. Times are
 * minutes since midnight, slots are pairs of times, days hold slots for each channel, and the
 * status tests combine days with holidays and a fixed moment in New York. Each level builds on the
 * one before, so when several groups fail, the first of them is the place to start.
 */
import { describe, expect, it } from 'vitest';
import { formatDaySlotsSummary, getDayChannelRanges, validateDaySlots } from './daySchedule';
import { evaluateWorkingHoursStatus, type WorkingHours } from './hours';
import { formatMinutes12h, parseClockMinutes, parseTimeSlotRange } from './timeSlots';

const slot = (from: string, to: string) => ({ from, to });
const NEW_YORK = 'America/New_York';

describe('clock times', () => {
  // 24:00 counts as the end of a day, but 24:30 is no time. Hours may have one digit, minutes need
  // two, and the number 700 is not read as a text would be.
  it.each([
    ['7:05', 425],
    [' 09:30 ', 570],
    ['24:00', 1440],
    ['24:30', null],
    ['12:60', null],
    ['7:5', null],
    ['007:00', null],
    [700, null],
  ])('reads %j as %j', (text, minutes) => {
    expect(parseClockMinutes(text)).toBe(minutes);
  });

  // Minutes outside the day wrap around: 1500 - 1440 = 60 is 1:00 AM, and -30 becomes 1410, which
  // is 11:30 PM.
  it.each([
    [0, '12:00 AM'],
    [750, '12:30 PM'],
    [1440, '12:00 AM'],
    [1500, '1:00 AM'],
    [-30, '11:30 PM'],
  ])('writes minute %d as %s', (minutes, text) => {
    expect(formatMinutes12h(minutes)).toBe(text);
  });
});

describe('a slot', () => {
  // A slot past midnight is split: 22:00 to 02:00 ends at 1440 on its own day and leaves 120 in
  // `spilloverEndMin` for the next. An end of 23:59 makes a full day when the slot starts at
  // 00:00; from 10:00 it stays minute 1439.
  it.each([
    ['09:00', '17:00', { startMin: 540, endMin: 1020, to: '17:00' }],
    ['9:00', '0:00', { from: '09:00', to: '00:00', endMin: 1440, closesAtMidnight: true, is24Hours: false }],
    ['22:00', '02:00', { endMin: 1440, spilloverEndMin: 120, isOvernight: true, to: '02:00' }],
    ['00:00', '23:59', { endMin: 1440, is24Hours: true, closesAtMidnight: true, to: '23:59' }],
    ['00:00', '24:00', { endMin: 1440, is24Hours: true, to: '00:00' }],
    ['00:00', '00:00', { endMin: 1440, is24Hours: true, to: '00:00' }],
    ['10:00', '23:59', { endMin: 1439, is24Hours: false, closesAtMidnight: false }],
  ])('from %s to %s', (from, to, range) => {
    expect(parseTimeSlotRange({ from, to })).toMatchObject(range);
    expect(parseTimeSlotRange({ start: from, end: to })).toMatchObject(range);
  });

  // Equal times make an empty slot, unlike 00:00 to 00:00 above, which is a whole day.
  it.each([slot('10:00', '10:00'), slot('10:00', 'late'), {}, null])('is nothing for %j', (each) => {
    expect(parseTimeSlotRange(each)).toBeNull();
  });
});

describe('a day', () => {
  // The standard slots are out of order and one is unreadable, so the starts below show that
  // ranges come back sorted and without it.
  const day = {
    day: 'mon',
    standard: [slot('17:00', '22:00'), slot('11:00', '14:00'), slot('x', 'y')],
    takeout: [slot('10:00', '12:00')],
    delivery: [],
  };
  const starts = (channel?: string) => getDayChannelRanges(day, channel).map((range) => range.from);

  it('has slots for each channel, the standard ones by default', () => {
    expect(starts()).toEqual(['11:00', '17:00']);
    expect(starts(' Pickup ')).toEqual(['10:00']);
    expect(starts('dine-in')).toEqual(['11:00', '17:00']);
    // An empty list for a channel means the standard slots, not a closed day.
    expect(starts('delivery')).toEqual(['11:00', '17:00']);
    expect(getDayChannelRanges({ day: 'mon', hours: [slot('1:00', '2:00')] }, 'delivery')).toHaveLength(1);
  });

  it('has none when closed', () => {
    expect(getDayChannelRanges({ ...day, open: false })).toEqual([]);
    expect(getDayChannelRanges({ ...day, isClosed: true })).toEqual([]);
  });

  // Slots are numbered in the order given, but an overlap names the earlier slot first. Slots that
  // only touch, as at 12:00, don't overlap.
  it.each([
    [[], ['At least one time slot is required when the day is marked Open.']],
    [
      [slot('9:00', '12:00'), slot('9:00', '9:00'), slot('a', 'b')],
      [
        'Slot #2 has an invalid or zero-length time range.',
        'Slot #3 has an invalid or zero-length time range.',
      ],
    ],
    [
      [slot('16:00', '20:00'), slot('09:00', '17:00')],
      ['Time slots overlap (9:00 AM–5:00 PM overlaps with 4:00 PM–8:00 PM).'],
    ],
    [[slot('12:00', '14:00'), slot('9:00', '12:00')], []],
  ])('with slots %j has the errors %j', (slots, errors) => {
    expect(validateDaySlots(slots)).toMatchObject({ valid: errors.length === 0, errors });
  });

  it.each([
    [[slot('17:00', '1:30'), slot('9:00', '14:00')], '9:00 AM – 2:00 PM, 5:00 PM – 1:30 AM (+1d)'],
    [[slot('18:00', '24:00')], '6:00 PM – 12:00 AM'],
    [[slot('00:00', '23:59')], 'Open 24 Hours'],
    [[slot('x', 'y')], 'Closed'],
  ])('with slots %j reads "%s"', (slots, summary) => {
    expect(formatDaySlotsSummary(slots)).toBe(summary);
    // Ranges that are already parsed must give the same summary as the raw slots.
    expect(formatDaySlotsSummary(slots.map(parseTimeSlotRange).filter((range) => range !== null))).toBe(
      summary,
    );
  });
});

describe('open or closed', () => {
  // 4 June 2027 is a Friday.
  const at = (now: string, record: WorkingHours) =>
    evaluateWorkingHoursStatus(record, { now: `${now}-04:00`, timeZone: NEW_YORK });
  const friday = (...standard: ReturnType<typeof slot>[]) => ({ day: 'Fri', standard });
  const saturday = (...standard: ReturnType<typeof slot>[]) => ({ day: 'saturday', standard });

  it('stays open past midnight', () => {
    const hours = { hours: [friday(slot('22:00', '02:00'))] };
    expect(at('2027-06-04T23:00', hours)).toMatchObject({ reason: 'open', closesAtFormatted: '2:00 AM' });
    expect(at('2027-06-05T01:59', hours)).toMatchObject({
      isOpen: true,
      reason: 'open_overnight_spillover',
      closesAtFormatted: '2:00 AM',
    });
    expect(at('2027-06-05T02:00', hours).isOpen).toBe(false);
  });

  it('sees that the next day goes on at midnight', () => {
    const hours = { hours: [friday(slot('18:00', '00:00')), saturday(slot('00:00', '03:00'))] };
    expect(at('2027-06-04T23:00', hours).closesAtFormatted).toBe('3:00 AM');
    // The holiday takes Saturday's slots away, so nothing continues Friday's evening and it ends
    // at midnight.
    expect(at('2027-06-04T23:00', { ...hours, hdays: ['2027-06-05'] }).closesAtFormatted).toBe('12:00 AM');
  });

  it('finds the next opening', () => {
    const hours = { hours: [friday(slot('11:00', '15:00'))] };
    // The half minute in `now` is dropped: the opening is at 11:00:00, not 11:00:30.
    expect(at('2027-06-04T10:00:30', hours).nextOpen).toEqual({
      date: new Date('2027-06-04T15:00:00Z'),
      dateStr: '2027-06-04',
      weekday: 'Friday',
      from: '11:00',
      formattedTime: '11:00 AM',
      isToday: true,
      isTomorrow: false,
    });
    // The end of a slot is exclusive, so 15:00 is already closed and the next opening is a week
    // away.
    expect(at('2027-06-04T15:00', hours).nextOpen).toMatchObject({
      date: new Date('2027-06-11T15:00:00Z'),
      dateStr: '2027-06-11',
      isToday: false,
    });
    expect(at('2027-06-03T15:00', hours).nextOpen?.isTomorrow).toBe(true);
  });

  it('keeps holidays closed, but not the night before them', () => {
    const hours = {
      hours: [friday(slot('22:00', '02:00')), saturday(slot('00:30', '20:00'))],
      hdays: ['2027-06-05'],
    };
    expect(at('2027-06-05T01:00', hours).reason).toBe('open_overnight_spillover');
    expect(at('2027-06-05T12:00', hours)).toMatchObject({
      reason: 'holiday',
      nextOpen: { dateStr: '2027-06-11' },
    });
    // With Friday as the holiday nothing spills over; it is Saturday's own slot from 00:30 that is
    // open.
    expect(at('2027-06-05T01:00', { ...hours, hdays: ['2027-06-04'] }).reason).toBe('open');
  });

  it('gives up after two weeks of holidays', () => {
    // June 4 to 18 are fifteen days, exactly the range that the search covers. Without the last
    // one, Friday the 18th would be found.
    const hdays = Array.from({ length: 15 }, (_, day) => `2027-06-${String(day + 4).padStart(2, '0')}`);
    const hours = { hours: [friday(slot('9:00', '17:00'))], hdays };
    expect(at('2027-06-04T12:00', hours)).toMatchObject({ reason: 'holiday', nextOpen: null });
  });

  it('counts days on the calendar when the clock changes', () => {
    const hours = { hours: [{ day: 'Sunday', standard: [slot('20:00', '02:00')] }] };
    // Half past midnight after the 23-hour Sunday, whose evening 24 hours earlier was still Saturday's.
    expect(at('2027-03-15T00:30', hours).reason).toBe('open_overnight_spillover');
    // With the offset -04:00 this is still 23:30 on Saturday the 13th in New York, where the clock
    // changes later that night. 24 hours on it is already Monday there, yet Sunday must be found.
    expect(at('2027-03-14T00:30', hours).nextOpen?.dateStr).toBe('2027-03-14');
  });

  it.each([null, {}, [], { hours: null }])('has no schedule in %j', (record) => {
    // The answer comes before any date is needed, so neither a moment nor a zone is given.
    expect(evaluateWorkingHoursStatus(record)).toMatchObject({ isOpen: false, reason: 'no_schedule' });
  });
});
