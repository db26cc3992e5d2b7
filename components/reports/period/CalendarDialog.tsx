import { ScrollView, StyleSheet } from 'react-native';
import { formatPattern } from '../../../app/i18n/formatPattern';
import { useI18n } from '../../../app/i18n/I18nContext';
import { getActiveStoreTimeZone } from '../../../app/utils/storeTimeZone';
import { Spacing } from '../../theme';
import { AppModal } from '../../ui/AppModal';
import { Button } from '../../ui/Button';
import { CalendarGrid } from '../../ui/CalendarGrid';
import { DialogFooter } from '../../ui/DialogFooter';
import { DialogTitleBar } from '../../ui/DialogTitleBar';
import { useDeskState } from '../desk/state';
import { buildCalendarDays } from './days';
import { chooseInCalendar, closeCalendar, jumpToToday, turnMonth } from './operations';

/** Where one end of the period is looked up instead of typed. */
export function CalendarDialog() {
  const { t } = useI18n();
  const target = useDeskState((state) => state.calendarTarget);
  return (
    <AppModal
      visible={target !== null}
      onRequestClose={closeCalendar}
      closesOnOutsideTap
      testID="period-calendar"
    >
      <DialogTitleBar
        icon="calendar-outline"
        title={t(target === 'end' ? 'reports.calendar.selectEndDate' : 'reports.calendar.selectStartDate')}
        onClose={closeCalendar}
      />
      <Days />
      <DialogFooter>
        <Button
          label={t('reports.calendar.jumpToToday')}
          look="outline"
          icon="today-outline"
          onPress={jumpToToday}
        />
        <Button label={t('common.cancel')} look="secondary" onPress={closeCalendar} />
      </DialogFooter>
    </AppModal>
  );
}

function Days() {
  const { language } = useI18n();
  const month = useDeskState((state) => state.calendarMonth);
  const { draftStartDay, draftEndDay } = useDeskState((state) => state.period);
  const [start, end] = [draftStartDay.getTime(), draftEndDay.getTime()];
  const days = buildCalendarDays(month).map(({ date, dayNumber, inCurrentMonth }) => {
    const time = date.getTime();
    return {
      date: date.toISOString(),
      day: dayNumber,
      isOpen: true,
      isOutside: !inCurrentMonth,
      isChosen: time === start || time === end,
      isWithin: time > start && time < end,
    };
  });
  return (
    <ScrollView style={styles.scroll} contentContainerStyle={styles.days}>
      <CalendarGrid
        month={formatPattern(month, 'MMMM YYYY', { language, timeZone: getActiveStoreTimeZone() })}
        days={days}
        onTurn={turnMonth}
        onChoose={(date) => chooseInCalendar(new Date(date))}
      />
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  scroll: { flexGrow: 0, flexShrink: 1 },
  days: { paddingVertical: Spacing.sm, paddingHorizontal: Spacing.md },
});
