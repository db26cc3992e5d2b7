import { useState } from 'react';
import { formatPattern } from '../../app/i18n/formatPattern';
import { useI18n } from '../../app/i18n/I18nContext';
import { CalendarGrid } from './CalendarGrid';
import { daysOfMonth, firstOfMonth } from './calendarMonth';

interface MonthCalendarProps {
  /** Its month is shown first as long as no day is chosen. */
  today: string;
  /** The dates that can be chosen. */
  openDates: readonly string[];
  chosenDate: string | null;
  onChoose: (date: string) => void;
}

export function MonthCalendar({ today, openDates, chosenDate, onChoose }: MonthCalendarProps) {
  const { language } = useI18n();
  const [month, setMonth] = useState(() => firstOfMonth(chosenDate ?? today));
  const days = daysOfMonth(month).map(
    (day) => day && { ...day, isOpen: openDates.includes(day.date), isChosen: day.date === chosenDate },
  );
  return (
    <CalendarGrid
      month={formatPattern(month, 'MMMM YYYY', { language, timeZone: 'UTC' })}
      days={days}
      onTurn={(months) => setMonth(firstOfMonth(month, months))}
      onChoose={onChoose}
    />
  );
}
