import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { useCartStore } from '../../../app/store/cart/store';
import { Colors, FontSizes, Spacing } from '../../theme';
import { AboveKeyboard } from '../../ui/AboveKeyboard';
import { Button } from '../../ui/Button';
import { DialogTitleBar } from '../../ui/DialogTitleBar';
import { MonthCalendar } from '../../ui/MonthCalendar';
import { Notice } from '../../ui/Notice';
import { TextField } from '../../ui/TextField';
import { useIsLow } from '../../ui/useIsLow';
import { useKeyboardHeight } from '../../ui/useKeyboardHeight';
import { likelySlot } from './bookableTimes';
import { SHEET_SHARE } from './Sheet';
import { SlotGrid } from './SlotGrid';
import { type ScheduleSource, useSchedule } from './useSchedule';

/** Plugged in or floating, a keyboard takes a strip at the most. */
const LEAST_KEYBOARD = 100;

interface ScheduleProps extends ScheduleSource {
  onSelectTime: (time: string) => void;
  onClose: () => void;
}

export function Schedule({ onSelectTime, onClose, ...source }: ScheduleProps) {
  const { t } = useI18n();
  const { height } = useWindowDimensions();
  const schedule = useSchedule(source);
  const { date, slots, slot, hoursText } = schedule;
  const isLow = useIsLow();
  // What is written would lie beneath the keyboard.
  const hasRoomForTimes = useKeyboardHeight() < LEAST_KEYBOARD;
  const hoursInBar = (isLow && hoursText) || undefined;
  return (
    <View style={styles.columns}>
      <View style={styles.calendar}>
        <MonthCalendar
          today={schedule.today}
          openDates={schedule.openDates}
          chosenDate={date}
          onChoose={schedule.chooseDate}
        />
      </View>
      <AboveKeyboard keyboardVerticalOffset={height * (1 - SHEET_SHARE)} style={styles.day}>
        {hasRoomForTimes ? (
          <DialogTitleBar
            icon="time-outline"
            title={t('pos.fulfillmentTime.title')}
            subtitle={hoursInBar}
            onClose={onClose}
          />
        ) : null}
        <View style={styles.times}>
          {hasRoomForTimes ? (
            <>
              {hoursInBar ? null : (
                <Notice
                  tone={hoursText ? 'info' : 'warning'}
                  text={hoursText ?? t('pos.fulfillmentTime.storeHoursUnavailable')}
                />
              )}
              <Text style={styles.title}>
                {t('pos.fulfillmentTime.availableTimesFor', { date: schedule.dateText })}
              </Text>
              {slots.length > 0 ? (
                <SlotGrid
                  key={date}
                  slots={slots}
                  likely={slot ?? likelySlot(slots, source.timeZone)}
                  chosen={slot}
                  onChoose={schedule.chooseSlot}
                />
              ) : (
                <Text style={styles.noTimes}>{t('pos.fulfillmentTime.noTimesAvailable')}</Text>
              )}
            </>
          ) : null}
          {source.channel === 'delivery' ? <DeliveryInstructions /> : null}
        </View>
        <View style={styles.footer}>
          <Button look="outline" size="large" label={t('common.cancel').toUpperCase()} onPress={onClose} />
          <Button
            look={slot ? 'primary' : 'secondary'}
            size="large"
            label={t('pos.fulfillmentTime.setFulfillmentTime')}
            disabled={!slot}
            onPress={() => {
              if (slot) onSelectTime(slot.value);
              onClose();
            }}
            style={styles.confirm}
          />
        </View>
      </AboveKeyboard>
    </View>
  );
}

function DeliveryInstructions() {
  const { t } = useI18n();
  const instructions = useCartStore((state) => state.deliveryInstructions);
  const setInstructions = useCartStore((state) => state.setDeliveryInstructions);
  return (
    <TextField
      label={t('pos.fulfillmentTime.deliveryInstructions')}
      placeholder={t('pos.fulfillmentTime.deliveryInstructionsPlaceholder')}
      value={instructions}
      onChangeText={setInstructions}
      maxLength={200}
      multiline={!useIsLow()}
    />
  );
}

const styles = StyleSheet.create({
  columns: { flex: 1, flexDirection: 'row' },
  calendar: {
    width: '35%',
    maxWidth: 380,
    paddingVertical: Spacing.md,
    paddingHorizontal: Spacing.sm,
    borderRightWidth: 1,
    borderRightColor: Colors.border,
    backgroundColor: Colors.gray50,
  },
  day: { flex: 1, minWidth: 0 },
  times: {
    flex: 1,
    minHeight: 0,
    gap: Spacing.sm + 4,
    paddingTop: Spacing.md,
    paddingHorizontal: Spacing.lg,
  },
  title: { fontSize: FontSizes.lg, fontWeight: '700', color: Colors.gray900 },
  noTimes: { flex: 1, fontSize: FontSizes.md, color: Colors.gray500 },
  footer: {
    flexDirection: 'row',
    gap: Spacing.sm + 4,
    paddingVertical: Spacing.sm + 4,
    paddingHorizontal: Spacing.lg,
  },
  confirm: { flex: 1 },
});
