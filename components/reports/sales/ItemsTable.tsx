import { StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import type { UnifiedSalesReport } from '../../../app/shared/salesReport/types';
import { formatMoney } from '../../../app/utils/money';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';

type SoldItem = UnifiedSalesReport['items'][number];

interface ItemsTableProps {
  items: readonly SoldItem[];
  nameLabel: string;
}

export function ItemsTable({ items, nameLabel }: ItemsTableProps) {
  const { t } = useI18n();
  return (
    <View>
      <View style={styles.row}>
        <Text style={[styles.name, styles.head]}>{nameLabel}</Text>
        <Text style={[styles.quantity, styles.head]}>{t('reports.sales.qty')}</Text>
        <Text style={[styles.revenue, styles.head]}>{t('reports.sales.revenue')}</Text>
      </View>
      {items.map(({ name, quantity, revenue }, index) => (
        <View key={name} style={[styles.row, index % 2 === 0 ? styles.shaded : null]}>
          <Text numberOfLines={1} style={styles.name}>
            {name}
          </Text>
          <Text style={styles.quantity}>{quantity}</Text>
          <Text style={[styles.revenue, styles.strong]}>{formatMoney(revenue)}</Text>
        </View>
      ))}
    </View>
  );
}

const text = { fontSize: FontSizes.md, color: Colors.gray800, fontVariant: ['tabular-nums' as const] };

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    gap: Spacing.md,
    paddingVertical: 7,
    paddingHorizontal: Spacing.sm + 2,
    borderRadius: BorderRadius.md,
  },
  shaded: { backgroundColor: Colors.gray50 },
  name: { ...text, flex: 1 },
  quantity: { ...text, width: 70, textAlign: 'right' },
  revenue: { ...text, width: 110, textAlign: 'right' },
  head: { fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray500 },
  strong: { fontWeight: '700' },
});
