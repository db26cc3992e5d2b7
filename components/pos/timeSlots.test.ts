import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { WorkingHours } from '../../app/shared/hours';
import type { WorkingHoursSlot } from '../../app/shared/timeSlots';
import { setActiveStoreTimeZone } from '../../app/utils/storeTimeZone';
import { likelySlot } from './fulfillmentTime/bookableTimes';
import {
  formatWorkingHours,
  generateTimeSlots,
  getASAPTime,
  getAvailableDates,
  getNextOpenTime,
  minutesToTime,
  timeToMinutes,
} from './timeSlots';

const STORE = 'America/New_York';

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] });
  setActiveStoreTimeZone(STORE);
});
afterEach(() => {
  vi.useRealTimers();
  setActiveStoreTimeZone(null);
});

/** "11:00-14:00 17:00-02:00" */
const slots = (text: string): WorkingHoursSlot[] =>
  text.split(' ').map((range) => {
    const [from, to] = range.split('-');
    return { from, to };
  });
const WEEK = ['Monday', 'tue', 'Wednesday', 'thurs', 'Friday', 'SAT', 'Sunday'];
const weekOf = (standard: string, ...closed: string[]): WorkingHours => ({
  hours: WEEK.map((day) => ({ day, open: !closed.includes(day), standard: slots(standard) })),
});
const at = (time: string) => vi.setSystemTime(new Date(time));

describe('the times of a day', () => {
  beforeEach(() => at('2027-01-04T12:00-05:00'));

  it.each([
    ['11:00-14:00', 13, '11:00 AM', '2:00 PM'],
    ['17:00-00:00', 29, '5:00 PM', '12:00 AM'],
    ['00:00-24:00', 96, '12:00 AM', '11:45 PM'],
    ['18:00-02:00', 33, '6:00 PM', '2:00 AM'],
    ['11:10-12:00', 4, '11:10 AM', '11:55 AM'],
    ['13:00-15:00 11:00-14:00', 17, '11:00 AM', '3:00 PM'],
  ])('open %s gives %i, from %s to %s', (ranges, count, first, last) => {
    const times = generateTimeSlots('2027-01-20', { day: 'Wed', standard: slots(ranges) });
    expect(times).toHaveLength(count);
    expect([times[0].label, times.at(-1)?.label]).toEqual([first, last]);
    expect(times.every(({ date, isPast }) => date === '2027-01-20' && !isPast)).toBe(true);
  });

  it.each([
    ['skips an hour', '2027-03-13', '22:00-04:00', 21, '1:45 AM', '3:00 AM', '2027-03-14T07:00:00.000Z'],
    ['repeats an hour', '2027-11-06', '22:00-04:00', 25, '1:45 AM', '2:00 AM', '2027-11-07T07:00:00.000Z'],
  ])('offers each time once in a night that %s', (_name, date, ranges, count, before, after, value) => {
    const times = generateTimeSlots(date, { day: 'Sat', standard: slots(ranges) });
    const labels = times.map(({ label }) => label);
    expect(new Set(labels).size).toBe(count);
    expect(labels).toHaveLength(count);
    expect(labels[labels.indexOf(before) + 1]).toBe(after);
    expect(times.find(({ label }) => label === after)?.value).toBe(value);
  });

  it('takes the hours of the order’s channel, wherever the tablet stands', () => {
    const day = { day: 'Mon', standard: slots('09:00-17:00'), takeout: slots('10:00-12:00') };
    const [first, ...others] = generateTimeSlots('2027-01-05', day, 'pickup', 'Asia/Tokyo');
    expect(first.value).toBe('2027-01-05T01:00:00.000Z');
    expect(others).toHaveLength(8);
    expect(generateTimeSlots('2027-01-05', { ...day, takeout: [] }, 'pickup')).toHaveLength(33);
  });

  it.each([
    ['2027-01-04T10:30-05:00', '2027-01-04', '10:00-04:00', '11:00 AM'],
    // Monday's business goes on until six on Tuesday morning.
    ['2027-01-05T02:00-05:00', '2027-01-04', '10:00-04:00', '2:30 AM'],
    ['2027-01-05T02:00-05:00', '2027-01-05', '10:00-04:00', '10:00 AM'],
    ['2027-01-05T02:00-05:00', '2027-01-05', '00:00-24:00', '2:30 AM'],
    ['2027-01-04T23:50-05:00', '2027-01-05', '00:00-24:00', '12:30 AM'],
  ])('at %s the first time left on %s, open %s, is %s', (now, date, ranges, first) => {
    at(now);
    const times = generateTimeSlots(date, { day: 'Mon', standard: slots(ranges) });
    expect(times.find(({ disabled }) => !disabled)?.time).toBe(first);
  });
});

it.each([
  ['today', '2027-01-04T18:50-05:00', '2027-01-04', '7:30 PM'],
  ['another day', '2027-01-04T18:50-05:00', '2027-01-05', '7:00 PM'],
  ['another day, in the morning', '2027-01-04T08:00-05:00', '2027-01-05', '11:00 AM'],
  ['another day, late at night', '2027-01-04T23:10-05:00', '2027-01-05', '10:00 PM'],
])('%s opens at the present time of day', (_name, now, date, time) => {
  at(now);
  const times = generateTimeSlots(date, { day: 'Mon', standard: slots('11:00-22:00') });
  expect(likelySlot(times, STORE)?.time).toBe(time);
});

describe('the days to choose from', () => {
  const datesAt = (now: string, hours: WorkingHours, holidays?: string[], count?: number) => {
    at(now);
    return getAvailableDates(hours, holidays, count).map(({ date }) => date.slice(5));
  };
  const holiday = { ...weekOf('11:00-22:00'), hdays: ['2027-01-06'] };

  it.each([
    ['2027-01-05T05:59-05:00', '01-04'],
    ['2027-01-05T06:00-05:00', '01-05'],
    ['2027-03-14T06:00-04:00', '03-14'],
    ['2027-11-07T05:59-05:00', '11-06'],
  ])('at %s begin with %s', (now, first) => {
    expect(datesAt(now, weekOf('11:00-22:00'))[0]).toBe(first);
  });

  it('leave out closed days and holidays', () => {
    const noon = '2027-01-04T12:00-05:00';
    expect(datesAt(noon, weekOf('11:00-22:00', 'tue', 'SAT'))).toHaveLength(5);
    expect(datesAt(noon, weekOf('10:00-10:00'))).toEqual([]);
    expect(datesAt(noon, holiday, [], 3)).toEqual(['01-04', '01-05']);
    expect(datesAt(noon, holiday, ['2027-01-04'], 3)).toEqual(['01-05', '01-06']);
  });

  it('are described in English', () => {
    at('2027-01-07T12:00-05:00');
    expect(getAvailableDates([weekOf('11:00-22:00')])[0]).toMatchObject({
      date: '2027-01-07',
      dayName: 'Thursday',
      displayDate: 'Thu, Jan 7',
      dayHours: { day: 'thurs' },
    });
  });
});

describe('the next opening', () => {
  const lunchAndDinner = weekOf('09:00-14:00 17:00-22:00', 'SAT');
  it.each([
    ['2027-01-04T10:00-05:00', lunchAndDinner, '2027-01-04T17:00-05:00'],
    ['2027-01-08T23:00-05:00', lunchAndDinner, '2027-01-10T09:00-05:00'],
    ['2027-01-08T23:00-05:00', { ...lunchAndDinner, hdays: ['2027-01-10'] }, '2027-01-11T09:00-05:00'],
    ['2027-03-13T23:00-05:00', lunchAndDinner, '2027-03-14T09:00-04:00'],
  ])('after %s', (from, hours, expected) => {
    expect(getNextOpenTime(hours, from)).toEqual(new Date(expected));
  });

  it('may never come', () => {
    expect(getNextOpenTime(weekOf('09:00-14:00', ...WEEK), '2027-01-04T10:00-05:00')).toBeNull();
  });
});

it.each([
  ['2027-01-04T12:00-05:00', weekOf('09:00-22:00'), true, 25, 'Ready in ~25 minutes'],
  ['2027-01-04T08:00:30-05:00', weekOf('09:00-22:00'), false, 85, 'Opens at 9:00 AM'],
  ['2027-01-04T08:00-05:00', null, false, null, 'No available times'],
])('an order placed at %s', (now, hours, available, estimatedMinutes, message) => {
  at(now);
  expect(getASAPTime(hours)).toEqual({ available, estimatedMinutes, message });
});

it('reads and writes clock texts', () => {
  expect(['9:30', '24:00', '', 'x:15'].map(timeToMinutes)).toEqual([570, 1440, 0, 15]);
  expect([1440, -15, 570.9].map(minutesToTime)).toEqual(['00:00', '23:45', '09:30']);
  const evening = { day: 'Mon', standard: slots('17:00-02:00 11:00-14:00') };
  expect(formatWorkingHours(evening)).toBe('11:00 AM – 2:00 PM, 5:00 PM – 2:00 AM (+1d)');
  expect(formatWorkingHours({ ...evening, open: false })).toBe('Closed');
});
