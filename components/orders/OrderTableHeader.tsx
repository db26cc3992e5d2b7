import { memo } from 'react';
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { Colors, Spacing } from '../theme';
import { useColumns } from './columns';
import { listStyles } from './list/ListPage';
import type { SortConfig, SortKey } from './orderList';

interface OrderTableHeaderProps {
  sortConfig: SortConfig;
  onSort: (key: SortKey) => void;
}

export const OrderTableHeader = memo(function OrderTableHeader({
  sortConfig,
  onSort,
}: OrderTableHeaderProps) {
  const { t } = useI18n();
  const columns = useColumns();
  const sortable = (key: SortKey, label: string, column: StyleProp<ViewStyle>) => {
    const arrow = key !== sortConfig.key ? '' : sortConfig.direction === 'asc' ? '↑' : '↓';
    return (
      <Pressable
        accessibilityRole="button"
        onPress={() => onSort(key)}
        style={({ pressed }) => [column, styles.cell, pressed && styles.pressed]}
      >
        <Text style={listStyles.columnLabel}>{`${label} ${arrow}`}</Text>
      </Pressable>
    );
  };
  const plain = (label: string, column: StyleProp<ViewStyle>) => (
    <View style={[column, styles.cell]}>
      <Text style={listStyles.columnLabel}>{label}</Text>
    </View>
  );
  return (
    <View style={styles.header}>
      {sortable('id', t('orders.table.orderId'), columns.number)}
      {plain(t('common.customer'), columns.customer)}
      {plain(t('common.source'), columns.source)}
      {plain(t('common.type'), columns.type)}
      {sortable('status', t('common.status'), columns.status)}
      {sortable('totalAmount', t('common.total'), columns.total)}
      {sortable('createdAt', t('common.date'), columns.date)}
      {plain(t('common.actions'), columns.actions)}
    </View>
  );
});

const styles = StyleSheet.create({
  header: { flexDirection: 'row', paddingHorizontal: Spacing.md, backgroundColor: Colors.gray50 },
  cell: { height: 36, justifyContent: 'center' },
  pressed: { backgroundColor: Colors.gray200 },
});
