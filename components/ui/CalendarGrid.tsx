import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import { IconButton } from './IconButton';

const DAY_WIDTH = 44;
const WEEKDAYS = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat'];

export interface GridDay {
  /** What the choice is told by. */
  date: string;
  day: number;
  isOpen: boolean;
  isChosen: boolean;
  /** Between the two ends of a chosen period. */
  isWithin?: boolean;
  /** Of a neighbouring month. */
  isOutside?: boolean;
}

interface CalendarGridProps {
  month: string;
  /** Whole weeks from Sunday on; null leaves a place empty. */
  days: readonly (GridDay | null)[];
  onTurn: (months: number) => void;
  onChoose: (date: string) => void;
}

/** The days of a month to choose from. */
export function CalendarGrid({ month, days, onTurn, onChoose }: CalendarGridProps) {
  const { t, formatWeekday } = useI18n();
  const weeks = Array.from({ length: Math.ceil(days.length / WEEKDAYS.length) }, (_week, week) =>
    days.slice(week * WEEKDAYS.length, (week + 1) * WEEKDAYS.length),
  );
  return (
    <View style={styles.calendar}>
      <View style={styles.row}>
        <IconButton icon="chevron-back" label={t('common.previous')} onPress={() => onTurn(-1)} />
        <Text style={styles.month}>{month.charAt(0).toUpperCase() + month.slice(1)}</Text>
        <IconButton icon="chevron-forward" label={t('common.next')} onPress={() => onTurn(1)} />
      </View>
      <View style={styles.row}>
        {WEEKDAYS.map((day) => (
          <Text key={day} numberOfLines={1} style={styles.weekday}>
            {formatWeekday(day)}
          </Text>
        ))}
      </View>
      {weeks.map((week, position) => (
        <View key={`${month} ${position}`} style={styles.row}>
          {week.map((day, weekday) =>
            day ? (
              <DayTile key={day.date} {...day} onChoose={onChoose} />
            ) : (
              <View key={WEEKDAYS[weekday]} style={styles.day} />
            ),
          )}
        </View>
      ))}
    </View>
  );
}

interface DayTileProps extends GridDay {
  onChoose: (date: string) => void;
}

function DayTile({ date, day, isOpen, isChosen, isWithin, isOutside, onChoose }: DayTileProps) {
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
        isOpen && !isOutside ? styles.openDay : null,
        isWithin || pressed ? styles.markedDay : null,
        isChosen ? styles.chosenDay : null,
      ]}
    >
      <Text
        style={[
          styles.number,
          isOpen && !isOutside ? styles.openNumber : null,
          isChosen ? styles.chosenNumber : null,
        ]}
      >
        {day}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  calendar: { width: '100%', maxWidth: 400, alignSelf: 'center', gap: Spacing.sm },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  month: {
    flex: 1,
    fontSize: FontSizes.lg,
    fontWeight: '700',
    color: Colors.gray900,
    textAlign: 'center',
  },
  weekday: {
    width: DAY_WIDTH,
    fontSize: 13,
    fontWeight: '600',
    color: Colors.gray500,
    textAlign: 'center',
  },
  day: {
    width: DAY_WIDTH,
    height: 52,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderColor: 'transparent',
    borderRadius: BorderRadius.lg,
  },
  openDay: { borderColor: Colors.borderDark, backgroundColor: Colors.white },
  markedDay: { backgroundColor: Colors.productActive },
  chosenDay: { borderColor: Colors.primary, backgroundColor: Colors.primary },
  number: { fontSize: FontSizes.lg, color: Colors.gray400, fontVariant: ['tabular-nums'] },
  openNumber: { fontWeight: '700', color: Colors.gray900 },
  chosenNumber: { color: Colors.white },
});
