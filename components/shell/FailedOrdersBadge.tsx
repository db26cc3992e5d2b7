import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text } from 'react-native';
import { useAlert } from '../../app/context/AlertContext';
import { useI18n } from '../../app/i18n/I18nContext';
import { useNetwork } from '../../app/providers/NetworkProvider';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import { failedOrderTexts } from './failedOrders';
import { PILL_TONES } from './StatusPill';

/** The only way back for orders that the backend refused for good. */
export function FailedOrdersBadge() {
  const { t } = useI18n();
  const { showAlert } = useAlert();
  const { deadLetterQueue: orders, retryDeadLetter, dismissDeadLetter, triggerSync } = useNetwork();
  if (orders.length === 0) return null;

  const { badge, title, message } = failedOrderTexts(orders);
  const retryAll = () => {
    for (const { id } of orders) retryDeadLetter(id);
    void triggerSync();
  };
  const dismissAll = () => {
    for (const { id } of orders) dismissDeadLetter(id);
  };
  const ask = () =>
    showAlert(title, message, [
      { text: t('nav.header.deadLetterRetryAll'), onPress: retryAll },
      { text: t('nav.header.deadLetterDismissAll'), style: 'destructive', onPress: dismissAll },
      { text: t('common.close'), style: 'cancel' },
    ]);
  return (
    <Pressable
      testID="failed-orders"
      accessibilityRole="button"
      onPress={ask}
      style={({ pressed }) => [styles.badge, pressed ? styles.pressed : null]}
    >
      <Ionicons name="warning" size={20} color={Colors.error} />
      <Text numberOfLines={1} style={styles.text}>
        {badge}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  badge: {
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingHorizontal: Spacing.md,
    borderWidth: 1.5,
    borderColor: PILL_TONES.bad.border,
    borderRadius: BorderRadius.full,
    backgroundColor: PILL_TONES.bad.background,
  },
  pressed: { backgroundColor: Colors.errorLight },
  text: { fontSize: FontSizes.sm + 1, fontWeight: '700', color: PILL_TONES.bad.text },
});
