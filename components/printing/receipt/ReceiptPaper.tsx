import { StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Shadows, Spacing } from '../../theme';
import type { ReceiptContent, ReceiptRow } from './receiptContent';
import type { ReceiptItem } from './receiptItems';

function Row({ row }: { row: ReceiptRow }) {
  const { label, value, badge, isStrong = false, forStaff = '' } = row;
  return (
    <View style={styles.row}>
      <Text style={[styles.label, isStrong && styles.strong]}>{label}</Text>
      {badge ? (
        <Text style={[styles.badge, { color: badge.color, backgroundColor: badge.background }]}>{value}</Text>
      ) : (
        <Text selectable style={[styles.value, isStrong && styles.strong]}>
          {value + forStaff}
        </Text>
      )}
    </View>
  );
}

const Item = ({ item }: { item: ReceiptItem }) => (
  <View style={styles.item}>
    <View style={styles.itemTexts}>
      <Text style={styles.itemTitle}>{item.title}</Text>
      {item.details.map((detail, index) => (
        <Text key={`${index}:${detail}`} style={styles.detail}>
          {detail}
        </Text>
      ))}
    </View>
    <Text style={styles.amount}>{item.amount}</Text>
  </View>
);

// A dashed edge on one side alone is drawn solid on Android, so the others are cut off.
const DashedRule = () => (
  <View style={styles.rule}>
    <View style={styles.dashes} />
  </View>
);

export function ReceiptPaper({ content }: { content: ReceiptContent }) {
  const { t } = useI18n();
  const { restaurant, rows, items, totals, grandTotal, settlement } = content;
  return (
    <View style={styles.paper}>
      <View style={styles.header}>
        <Text style={styles.name}>{restaurant.name}</Text>
        {restaurant.address ? <Text style={styles.contact}>{restaurant.address}</Text> : null}
        {restaurant.phone ? <Text style={styles.contact}>{restaurant.phone}</Text> : null}
        <Text style={styles.kind}>{t('orders.receipt.orderReceipt')}</Text>
      </View>
      <DashedRule />
      {rows.map((row) => (
        <Row key={row.label} row={row} />
      ))}
      <View style={styles.columns}>
        <Text style={styles.column}>{t('orders.receipt.item')}</Text>
        <Text style={styles.column}>{t('orders.receipt.price')}</Text>
      </View>
      {items.map((item) => (
        <Item key={item.key} item={item} />
      ))}
      {items.length === 0 ? <Text style={styles.empty}>{t('orders.detail.noItems')}</Text> : null}
      <DashedRule />
      {totals.map((row) => (
        <Row key={row.label} row={row} />
      ))}
      <View style={styles.total}>
        <Text style={styles.totalText}>{t('orders.receipt.grandTotal')}</Text>
        <Text style={styles.totalText}>{grandTotal}</Text>
      </View>
      {settlement.map((row) => (
        <Row key={row.label} row={row} />
      ))}
      <DashedRule />
      <Text style={styles.thanks}>{t('orders.receipt.thankYou')}</Text>
    </View>
  );
}

const tabular = { fontVariant: ['tabular-nums' as const] };

const styles = StyleSheet.create({
  paper: {
    ...Shadows.medium,
    width: '100%',
    maxWidth: 420,
    alignSelf: 'center',
    padding: Spacing.lg,
    borderRadius: BorderRadius.sm,
    backgroundColor: Colors.white,
  },
  header: { alignItems: 'center' },
  name: { fontSize: FontSizes.xxl, fontWeight: '800', textAlign: 'center', color: Colors.gray900 },
  contact: { marginTop: 2, fontSize: FontSizes.sm, textAlign: 'center', color: Colors.gray600 },
  kind: {
    marginTop: Spacing.md - 4,
    fontSize: FontSizes.xs,
    fontWeight: '700',
    letterSpacing: 2,
    color: Colors.gray700,
  },
  rule: { height: 1, marginVertical: Spacing.md - 4, overflow: 'hidden' },
  dashes: { height: 2, borderWidth: 1, borderStyle: 'dashed', borderColor: Colors.gray400 },
  row: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    alignItems: 'flex-start',
    gap: Spacing.md,
    paddingVertical: 3,
  },
  label: { fontSize: FontSizes.sm, color: Colors.gray500 },
  value: { ...tabular, flexShrink: 1, fontSize: FontSizes.sm, textAlign: 'right', color: Colors.gray900 },
  strong: { fontWeight: '700', color: Colors.gray900 },
  badge: {
    paddingHorizontal: Spacing.sm + 2,
    paddingVertical: 1,
    borderRadius: BorderRadius.md,
    overflow: 'hidden',
    fontSize: FontSizes.sm,
    fontWeight: '700',
  },
  columns: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    marginTop: Spacing.md - 4,
    marginBottom: Spacing.xs,
    paddingVertical: Spacing.xs + 2,
    borderTopWidth: 1,
    borderBottomWidth: 1,
    borderColor: Colors.gray800,
  },
  column: {
    fontSize: FontSizes.xs,
    fontWeight: '700',
    letterSpacing: 1,
    textTransform: 'uppercase',
    color: Colors.gray600,
  },
  item: { flexDirection: 'row', gap: Spacing.md, paddingVertical: Spacing.xs + 1 },
  itemTexts: { flex: 1 },
  itemTitle: { fontSize: FontSizes.md, fontWeight: '600', color: Colors.gray900 },
  detail: { marginLeft: Spacing.md, fontSize: FontSizes.sm, color: Colors.gray600 },
  amount: { ...tabular, fontSize: FontSizes.md, color: Colors.gray900 },
  empty: { padding: Spacing.md, fontSize: FontSizes.sm, textAlign: 'center', color: Colors.gray500 },
  total: { flexDirection: 'row', justifyContent: 'space-between', paddingVertical: Spacing.sm },
  totalText: { ...tabular, fontSize: FontSizes.xl, fontWeight: '800', color: Colors.gray900 },
  thanks: { fontSize: FontSizes.sm, fontWeight: '600', textAlign: 'center', color: Colors.gray700 },
});
