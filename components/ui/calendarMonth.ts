const DAYS_IN_WEEK = 7;

export interface CalendarDay {
  day: number;
  /** "YYYY-MM-DD" */
  date: string;
}

/** The first day of the month that lies so many months after the one of a date, both "YYYY-MM-DD". */
export function firstOfMonth(date: string, monthsLater = 0): string {
  const [year, month] = date.split('-').map(Number);
  return new Date(Date.UTC(year, month - 1 + monthsLater, 1)).toISOString().slice(0, 10);
}

/** The days of a month in whole weeks from Sunday on, with null for the days of its neighbours. */
export function daysOfMonth(firstDay: string): (CalendarDay | null)[] {
  const [year, month] = firstDay.split('-').map(Number);
  const daysBefore = new Date(firstDay).getUTCDay();
  const length = new Date(Date.UTC(year, month, 0)).getUTCDate();
  const weeks = Math.ceil((daysBefore + length) / DAYS_IN_WEEK);
  return Array.from({ length: weeks * DAYS_IN_WEEK }, (_, index) => {
    const day = index - daysBefore + 1;
    if (day < 1 || day > length) return null;
    return { day, date: `${firstDay.slice(0, 8)}${String(day).padStart(2, '0')}` };
  });
}
