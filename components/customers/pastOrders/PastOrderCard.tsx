import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { formatPattern } from '../../../app/i18n/formatPattern';
import { useI18n } from '../../../app/i18n/I18nContext';
import type { OrderView } from '../../../app/services/orders/types';
import { formatCents } from '../../../app/shared/formatters';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { Button } from '../../ui/Button';

interface PastOrderCardProps {
  order: OrderView;
  onReorder: () => void;
}

export function PastOrderCard({ order, onReorder }: PastOrderCardProps) {
  const { t, language } = useI18n();
  const { createdAt, totalAmount, items, customerAddress } = order;
  return (
    <View style={styles.card}>
      <View style={styles.header}>
        <Text style={styles.date}>
          {formatPattern(createdAt, t('pos.customers.orderDateFormat'), { language })}
        </Text>
        <Text style={styles.total}>{formatCents(totalAmount)}</Text>
      </View>
      <View style={styles.body}>
        <View style={styles.content}>
          {items.map(({ quantity, name }, position) => (
            // Lines of old orders may lack an id, and never move.
            <Text key={position} numberOfLines={1} style={styles.item}>
              {quantity}x {name}
            </Text>
          ))}
          {customerAddress ? (
            <View style={styles.address}>
              <Ionicons name="location-outline" size={16} color={Colors.gray400} />
              <Text numberOfLines={1} style={styles.addressText}>
                {customerAddress}
              </Text>
            </View>
          ) : null}
        </View>
        <Button label={t('pos.customers.reorder')} icon="refresh" size="small" onPress={onReorder} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: Spacing.xs,
    padding: Spacing.md,
    borderWidth: 1,
    borderColor: Colors.border,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.white,
  },
  body: { flexDirection: 'row', alignItems: 'flex-end', gap: Spacing.md },
  content: { flex: 1, alignSelf: 'flex-start', gap: 2 },
  header: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    gap: Spacing.md,
    marginBottom: Spacing.xs,
  },
  date: { fontSize: FontSizes.sm, color: Colors.gray500 },
  total: { fontSize: FontSizes.md, fontWeight: '700', color: Colors.gray900 },
  item: { fontSize: FontSizes.md, lineHeight: 23, color: Colors.gray800 },
  address: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs, marginTop: Spacing.xs },
  addressText: { flex: 1, fontSize: FontSizes.sm, color: Colors.gray500 },
});
