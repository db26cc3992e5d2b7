import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text } from 'react-native';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { ClearableField } from '../../ui/ClearableField';
import type { DeliveryNotesProps } from './types';

const LONGEST_NOTES = 200;

/** Notes for the driver. Those of a later order are written where its time is chosen. */
export function DeliveryNotes({
  orderTiming,
  deliveryInstructions,
  t,
  onSetDeliveryInstructions,
  onOpenTimeModal,
}: DeliveryNotesProps) {
  const notes = deliveryInstructions ?? '';
  if (orderTiming === 'asap') {
    return (
      <ClearableField
        icon="document-text-outline"
        placeholder={t('pos.fulfillmentTime.deliveryInstructionsPlaceholder')}
        value={notes}
        maxLength={LONGEST_NOTES}
        returnKeyType="done"
        autoComplete="off"
        onChangeText={onSetDeliveryInstructions}
      />
    );
  }
  if (!notes.trim()) return null;
  return (
    <Pressable accessibilityRole="button" onPress={onOpenTimeModal} style={styles.row}>
      <Ionicons name="document-text-outline" size={18} color={Colors.gray500} />
      <Text numberOfLines={1} style={styles.text}>
        {notes.trim()}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingHorizontal: Spacing.md - 2,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.gray50,
  },
  text: { flex: 1, fontSize: FontSizes.sm, color: Colors.gray700 },
});
