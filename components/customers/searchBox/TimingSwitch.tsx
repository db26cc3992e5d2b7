import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { deliveryTimeText } from './deliveryTime';
import type { DeliveryTimeProps } from './types';

/** As soon as possible, or at a time of the guest's choice. */
export function TimingSwitch({
  isTight,
  orderTiming,
  fulfillmentTime,
  language,
  t,
  onSetOrderTiming,
  onSetFulfillmentTime,
  onOpenTimeModal,
}: DeliveryTimeProps & { isTight: boolean }) {
  const isLater = orderTiming === 'later';
  const chooseAsap = () => {
    onSetOrderTiming('asap');
    onSetFulfillmentTime(null);
  };
  const chooseLater = () => {
    onSetOrderTiming('later');
    if (!fulfillmentTime) onOpenTimeModal();
  };
  const [time, date] = fulfillmentTime
    ? deliveryTimeText(fulfillmentTime, language, t).toReversed()
    : [t('pos.cart.setTime')];
  return (
    <>
      <View style={styles.track}>
        <Choice label={t('pos.cart.asap')} isChosen={!isLater} isTight={isTight} onPress={chooseAsap} />
        <Choice label={t('pos.cart.later')} isChosen={isLater} isTight={isTight} onPress={chooseLater} />
      </View>
      {isLater ? (
        <Pressable accessibilityRole="button" onPress={onOpenTimeModal} style={styles.chip}>
          {isTight ? null : <Ionicons name="time-outline" size={16} color={Colors.primary} />}
          <View>
            {date ? <Text style={styles.date}>{date}</Text> : null}
            <Text numberOfLines={1} style={styles.time}>
              {time}
            </Text>
          </View>
        </Pressable>
      ) : null}
    </>
  );
}

interface ChoiceProps {
  label: string;
  isChosen: boolean;
  isTight: boolean;
  onPress: () => void;
}

function Choice({ label, isChosen, isTight, onPress }: ChoiceProps) {
  return (
    <Pressable
      accessibilityRole="button"
      aria-selected={isChosen}
      onPress={onPress}
      style={[styles.choice, isTight ? styles.tight : null, isChosen ? styles.chosen : null]}
    >
      <Text numberOfLines={1} style={[styles.label, isChosen ? styles.chosenLabel : null]}>
        {label}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  track: {
    flexDirection: 'row',
    gap: Spacing.sm,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.gray100,
  },
  choice: {
    minHeight: 44,
    minWidth: 48,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: Spacing.sm,
    // In the track's colour, so that the chosen one lies within the track and is as high for the finger.
    borderWidth: 3,
    borderColor: Colors.gray100,
    borderRadius: BorderRadius.lg,
  },
  tight: { paddingHorizontal: 3 },
  chosen: { backgroundColor: Colors.white },
  label: { fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray500 },
  chosenLabel: { color: Colors.primary },
  chip: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.xs,
    paddingHorizontal: 6,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.primaryLight,
  },
  date: { fontSize: FontSizes.xs, lineHeight: 15, fontWeight: '600', color: Colors.primary },
  time: { fontSize: FontSizes.sm, fontWeight: '700', color: Colors.primary },
});
