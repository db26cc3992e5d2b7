/** Position 0 is Sunday, as in a date's day of the week. */
export const WEEKDAY_NAMES: readonly string[] = Object.freeze([
  'Sunday',
  'Monday',
  'Tuesday',
  'Wednesday',
  'Thursday',
  'Friday',
  'Saturday',
]);

const ALIASES = new Map(
  [
    ['sun', 'sunday'],
    ['mon', 'monday'],
    ['tue', 'tues', 'tuesday'],
    ['wed', 'wednesday'],
    ['thu', 'thur', 'thurs', 'thursday'],
    ['fri', 'friday'],
    ['sat', 'saturday'],
  ].flatMap((aliases, day) => aliases.map((alias) => [alias, WEEKDAY_NAMES[day]] as const)),
);

/** The full English name of a weekday; a text that names none comes back trimmed. */
export function normalizeWeekdayName(name: unknown): string {
  if (typeof name !== 'string') return '';
  const text = name.trim();
  return ALIASES.get(text.toLowerCase()) ?? text;
}
