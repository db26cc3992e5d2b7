import { useMemo, useState } from 'react';
import { formatPattern } from '../../../app/i18n/formatPattern';
import { useI18n } from '../../../app/i18n/I18nContext';
import type { WorkingHoursDay } from '../../../app/shared/daySchedule';
import {
  type AvailableDate,
  businessDateToday,
  generateTimeSlots,
  getAvailableDates,
  type TimeSlot,
} from './bookableTimes';
import { formatWorkingHours } from './openings';
import type { WorkingHoursSource } from './storeDays';

/** What an order can be scheduled against. */
export interface ScheduleSource {
  hours: WorkingHoursSource;
  /** "delivery", "pickup" or "standard": each can have hours of its own. */
  channel: string;
  timeZone: string;
}

/** The day and the time being chosen. Lives as long as its source: new hours begin with the first day again. */
export function useSchedule({ hours, channel, timeZone }: ScheduleSource) {
  const { t, language, formatWeekday } = useI18n();
  const [dates] = useState(() => getAvailableDates(hours, [], 7, timeZone));
  const [date, setDate] = useState(() => {
    // Shortly before closing, nothing of today is left to choose.
    const hasTimes = (day: AvailableDate) =>
      generateTimeSlots(day.date, day.dayHours, channel, timeZone).some(({ disabled }) => !disabled);
    return (dates.find(hasTimes) ?? dates[0])?.date ?? null;
  });
  const [slot, setSlot] = useState<TimeSlot | null>(null);
  const dayHours = dates.find((each) => each.date === date)?.dayHours;
  const slots = useMemo(
    () => generateTimeSlots(date, dayHours, channel, timeZone),
    [date, dayHours, channel, timeZone],
  );

  const describe = (day: WorkingHoursDay) => {
    const text = formatWorkingHours(day, channel);
    return t('pos.fulfillmentTime.dayHoursBanner', {
      day: formatWeekday(day.day).toUpperCase(),
      hours: text === 'Closed' ? t('common.closed') : text,
    });
  };

  return {
    today: businessDateToday(timeZone),
    openDates: dates.map((each) => each.date),
    date,
    dateText: formatPattern(date, t('pos.fulfillmentTime.dateFormat'), { language, timeZone: 'UTC' }),
    chooseDate: (chosen: string) => {
      setDate(chosen);
      if (chosen !== date) setSlot(null);
    },
    hoursText: dayHours ? describe(dayHours) : null,
    slots,
    slot,
    chooseSlot: setSlot,
  };
}
