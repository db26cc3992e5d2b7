import { StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { formatCents } from '../../../app/shared/formatters';
import { resolveReceiptPartialRefund } from '../../../services/receiptPayment';
import { Colors, FontSizes, Spacing } from '../../theme';
import { Section } from '../../ui/Section';
import type { OrderDetails } from './types';

export function OrderLines({ items }: Pick<OrderDetails, 'items'>) {
  const { t } = useI18n();
  return (
    <Section title={t('orders.detail.items')}>
      {items.length === 0 ? <Text style={styles.detail}>{t('orders.detail.noItems')}</Text> : null}
      {items.map(({ id, name, quantity, price: cents, modifiers, instructions }, place) => (
        <View key={id ?? place} style={[styles.line, place > 0 && styles.divided]}>
          <Text style={styles.quantity}>{quantity}x</Text>
          <View style={styles.texts}>
            <Text style={styles.name}>{name}</Text>
            {modifiers.map(({ name: option, price, quantity: count }, position) => (
              // The same option may stand there twice, and none moves.
              <Text key={position} style={styles.detail}>
                {`${count > 1 ? `${count}x ` : ''}${option}${price > 0 ? ` +${formatCents(price)}` : ''}`}
              </Text>
            ))}
            {instructions ? (
              <Text style={styles.note}>{t('orders.detail.notePrefix', { note: instructions })}</Text>
            ) : null}
          </View>
          {quantity > 1 ? <Text style={styles.detail}>{formatCents(cents)}</Text> : null}
          <Text style={styles.total}>{formatCents(cents * quantity)}</Text>
        </View>
      ))}
    </Section>
  );
}

/** The amounts of which the total is made up. */
export function OrderTotals({ order }: { order: OrderDetails }) {
  const { t, formatOrderStatus } = useI18n();
  const refundCents = resolveReceiptPartialRefund(order);
  const parts = [
    [t('common.tax'), order.tax],
    [t('common.deliveryFee'), order.deliveryFee],
    [t('common.serviceFee'), order.serviceFee],
    [t('orders.detail.cardProcessingFee'), order.processingFeeCents],
    [t('common.discount'), -order.discount],
    [t('common.tip'), order.tip],
  ] as const;
  return (
    <View style={styles.totals}>
      <Amount label={t('common.subtotal')} cents={order.subtotal} />
      {parts.map(([label, cents]) =>
        cents === 0 ? null : <Amount key={label} label={label} cents={cents} />,
      )}
      <View style={styles.grandTotal}>
        <Amount label={t('common.total')} cents={order.totalAmount} isTotal />
        {refundCents > 0 ? <Amount label={formatOrderStatus('refunded')} cents={-refundCents} /> : null}
      </View>
    </View>
  );
}

function Amount({ label, cents, isTotal = false }: { label: string; cents: number; isTotal?: boolean }) {
  return (
    <View style={styles.amount}>
      <Text style={[styles.detail, isTotal && styles.grand]}>{label}</Text>
      <Text style={[styles.cents, isTotal && styles.grand]}>{formatCents(cents)}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'flex-start', gap: Spacing.sm + 4, paddingVertical: Spacing.sm },
  divided: { borderTopWidth: 1, borderTopColor: Colors.borderLight },
  quantity: { minWidth: 28, fontSize: FontSizes.md, fontWeight: '700', color: Colors.gray600 },
  texts: { flex: 1 },
  name: { fontSize: FontSizes.md, fontWeight: '600', color: Colors.gray900 },
  detail: { fontSize: FontSizes.sm, lineHeight: 21, color: Colors.gray600 },
  note: { fontSize: FontSizes.sm, lineHeight: 21, fontWeight: '600', color: '#B45309' },
  total: { fontSize: FontSizes.md, fontWeight: '600', color: Colors.gray900, fontVariant: ['tabular-nums'] },
  totals: { gap: 2, paddingTop: Spacing.sm, borderTopWidth: 1, borderTopColor: Colors.border },
  amount: { flexDirection: 'row', justifyContent: 'space-between' },
  cents: { fontSize: FontSizes.sm, lineHeight: 21, color: Colors.gray800, fontVariant: ['tabular-nums'] },
  grandTotal: {
    marginTop: Spacing.xs,
    paddingTop: Spacing.sm,
    borderTopWidth: 1,
    borderTopColor: Colors.borderLight,
  },
  grand: { fontSize: FontSizes.xl, lineHeight: 26, fontWeight: '800', color: Colors.gray900 },
});
