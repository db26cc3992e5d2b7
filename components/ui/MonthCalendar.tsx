import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../app/i18n';
import { formatPattern } from '../../app/i18n/formatPattern';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import { type CalendarDay, firstOfMonth, weeksOfMonth } from './calendarMonth';
import { IconButton } from './IconButton';

const WEEKDAYS = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat'];

interface MonthCalendarProps {
  /** Its month is shown first as long as no day is chosen. */
  today: string;
  /** The dates that can be chosen. */
  openDates: readonly string[];
  chosenDate: string | null;
  onChoose: (date: string) => void;
}

export function MonthCalendar({ today, openDates, chosenDate, onChoose }: MonthCalendarProps) {
  const { t, language, formatWeekday } = useI18n();
  const [month, setMonth] = useState(() => firstOfMonth(chosenDate ?? today));
  const name = formatPattern(month, 'MMMM YYYY', { language, timeZone: 'UTC' });
  return (
    <View style={styles.calendar}>
      <View style={styles.row}>
        <IconButton
          icon="chevron-back"
          label={t('common.previous')}
          onPress={() => setMonth(firstOfMonth(month, -1))}
        />
        <Text style={styles.month}>{name.charAt(0).toUpperCase() + name.slice(1)}</Text>
        <IconButton
          icon="chevron-forward"
          label={t('common.next')}
          onPress={() => setMonth(firstOfMonth(month, 1))}
        />
      </View>
      <View style={styles.row}>
        {WEEKDAYS.map((day) => (
          <Text key={day} numberOfLines={1} style={styles.weekday}>
            {formatWeekday(day)}
          </Text>
        ))}
      </View>
      {weeksOfMonth(month).map((week, position) => (
        <View key={`${month} ${position}`} style={styles.row}>
          {week.map((day, weekday) =>
            day ? (
              <DayTile
                key={day.date}
                day={day}
                isOpen={openDates.includes(day.date)}
                isChosen={day.date === chosenDate}
                onChoose={onChoose}
              />
            ) : (
              <View key={WEEKDAYS[weekday]} style={styles.day} />
            ),
          )}
        </View>
      ))}
    </View>
  );
}

interface DayTileProps {
  day: CalendarDay;
  isOpen: boolean;
  isChosen: boolean;
  onChoose: (date: string) => void;
}

function DayTile({ day: { day, date }, isOpen, isChosen, onChoose }: DayTileProps) {
  return (
    <Pressable
      testID={`day-${date}`}
      accessibilityRole="button"
      accessibilityState={{ selected: isChosen, disabled: !isOpen }}
      aria-pressed={isChosen}
      disabled={!isOpen}
      onPress={() => onChoose(date)}
      style={({ pressed }) => [
        styles.day,
        isOpen ? styles.openDay : null,
        pressed ? styles.pressedDay : null,
        isChosen ? styles.chosenDay : null,
      ]}
    >
      <Text style={[styles.number, isOpen ? styles.openNumber : null, isChosen ? styles.chosenNumber : null]}>
        {day}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  calendar: { gap: 4 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  month: {
    flex: 1,
    fontSize: FontSizes.lg,
    fontWeight: '700',
    color: Colors.gray900,
    textAlign: 'center',
  },
  weekday: {
    flex: 1,
    paddingVertical: Spacing.xs,
    fontSize: 13,
    fontWeight: '600',
    color: Colors.gray500,
    textAlign: 'center',
  },
  day: {
    flex: 1,
    height: 58,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderColor: 'transparent',
    borderRadius: BorderRadius.lg,
  },
  openDay: { borderColor: Colors.borderDark, backgroundColor: Colors.white },
  pressedDay: { backgroundColor: Colors.productActive },
  chosenDay: { borderColor: Colors.primary, backgroundColor: Colors.primary },
  number: { fontSize: FontSizes.lg, color: Colors.gray400, fontVariant: ['tabular-nums'] },
  openNumber: { fontWeight: '700', color: Colors.gray900 },
  chosenNumber: { color: Colors.white },
});
