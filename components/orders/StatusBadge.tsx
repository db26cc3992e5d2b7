import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes } from '../theme';
import type { IconName } from '../ui/Button';

interface Look {
  color: string;
  background: string;
  icon: IconName;
}

const PENDING: Look = { color: '#92400E', background: Colors.warningLight, icon: 'sync-outline' };

const LOOKS = new Map<string, Look>([
  ['in-process', { color: Colors.info, background: Colors.infoLight, icon: 'restaurant-outline' }],
  ['ready', { color: '#0D9488', background: '#CCFBF1', icon: 'checkmark-circle-outline' }],
  ['done', { color: '#065F46', background: Colors.successLight, icon: 'checkmark-done-circle-outline' }],
  ['cancelled', { color: Colors.error, background: Colors.errorLight, icon: 'close-circle-outline' }],
  ['refunded', { color: '#8B5CF6', background: '#EDE9FE', icon: 'return-down-back-outline' }],
  ['abandoned', { color: Colors.gray500, background: Colors.gray100, icon: 'document-outline' }],
]);

interface StatusBadgeProps {
  status: string;
  payLater: boolean;
}

export function StatusBadge({ status, payLater }: StatusBadgeProps) {
  const { formatOrderStatus } = useI18n();
  const { color, background, icon } = LOOKS.get(status) ?? PENDING;
  return (
    <View style={[styles.badge, { backgroundColor: background }]}>
      <Ionicons name={icon} size={14} color={color} />
      <Text style={[styles.label, { color }]}>
        {formatOrderStatus(status || 'pending', { isPayLater: payLater })}
      </Text>
    </View>
  );
}

/** A short word on a ground of its colour, such as an order's type. */
export function Tag({ text, color, background }: { text: string; color: string; background: string }) {
  return (
    <View style={[styles.badge, { backgroundColor: background }]}>
      <Text style={[styles.label, { color }]}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingVertical: 4,
    paddingHorizontal: 8,
    borderRadius: BorderRadius.full,
  },
  label: { flexShrink: 1, fontSize: FontSizes.xs + 1, fontWeight: '600' },
});
