import { StyleSheet, Text, View } from 'react-native';
import type { I18nContextValue } from '../../app/i18n/I18nContext';
import type { OrderTotals } from '../../app/store/cart/types';
import { Colors, FontSizes, Spacing } from '../theme';
import { TourTarget } from '../tour/TourTarget';
import { Button } from '../ui/Button';
import { useIsLow } from '../ui/useIsLow';

interface CartTotalsFooterProps extends OrderTotals {
  /** A fraction. */
  taxRate: number;
  isSaving: boolean;
  /** Of the screen's safe area. */
  bottomInset: number;
  onPayment: () => void;
  onSaveOrder: () => void;
  onCancelOrder: () => void;
  /** Two decimals without a currency sign. */
  formatPrice: (dollars: number) => string;
  t: I18nContextValue['t'];
}

const SMALLEST_MARGIN = 10;

/** What the order comes to, and what can be done with it. */
export function CartTotalsFooter(props: CartTotalsFooterProps) {
  const { isSaving, bottomInset, onPayment, onSaveOrder, onCancelOrder, t } = props;
  const isLow = useIsLow();
  const total = `$${props.formatPrice(props.total)}`;
  return (
    <View style={[styles.footer, { paddingBottom: Math.max(SMALLEST_MARGIN, bottomInset) }]}>
      <View style={isLow ? styles.besideEachOther : styles.belowEachOther}>
        <Amounts {...props} />
      </View>
      <View style={[styles.row, styles.total]}>
        <Text style={styles.totalLabel}>{t('common.total')}</Text>
        <Text style={[styles.totalAmount, isLow ? styles.lowTotal : null]}>{total}</Text>
      </View>
      <TourTarget id="pos-cart-actions" style={styles.actions}>
        <TourTarget id="pos-charge-btn">
          <Button
            size={isLow ? 'medium' : 'large'}
            icon="card"
            label={t('pos.cart.charge', { amount: total })}
            onPress={onPayment}
          />
        </TourTarget>
        <View style={styles.row}>
          <Button
            look="outline"
            icon="save-outline"
            label={t(isSaving ? 'common.saving' : 'common.save')}
            disabled={isSaving}
            onPress={onSaveOrder}
            style={styles.action}
          />
          <Button
            look="dangerOutline"
            icon="close-circle-outline"
            label={t('common.cancel')}
            onPress={onCancelOrder}
            style={styles.action}
          />
        </View>
      </TourTarget>
    </View>
  );
}

function Amounts({
  subTotal,
  tax,
  deliveryFee,
  serviceFee,
  tip,
  taxRate,
  formatPrice,
  t,
}: CartTotalsFooterProps) {
  const amounts = [
    { label: t('common.subtotal'), dollars: subTotal, isShown: true },
    { label: t('pos.cart.taxLabel', { rate: Math.round(taxRate * 100) }), dollars: tax, isShown: true },
    { label: t('common.deliveryFee'), dollars: deliveryFee, isShown: deliveryFee > 0 },
    { label: t('common.serviceFee'), dollars: serviceFee, isShown: serviceFee > 0 },
    { label: t('common.tip'), dollars: tip, isShown: tip > 0 },
  ];
  return amounts
    .filter(({ isShown }) => isShown)
    .map(({ label, dollars }) => (
      <View key={label} style={[styles.row, styles.part]}>
        <Text style={styles.label}>{label}</Text>
        <Text style={styles.amount}>${formatPrice(dollars)}</Text>
      </View>
    ));
}

const styles = StyleSheet.create({
  footer: {
    gap: 4,
    paddingTop: Spacing.sm,
    paddingHorizontal: Spacing.md - 4,
    borderTopWidth: 1,
    borderTopColor: Colors.border,
    backgroundColor: Colors.white,
  },
  belowEachOther: { gap: 4 },
  besideEachOther: { flexDirection: 'row', flexWrap: 'wrap', columnGap: Spacing.md },
  part: { flexGrow: 1 },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: Spacing.sm },
  label: { fontSize: 15, color: Colors.gray600 },
  amount: { fontSize: 15, fontWeight: '600', color: Colors.gray800, fontVariant: ['tabular-nums'] },
  total: { marginTop: 2, paddingTop: 2, borderTopWidth: 1, borderTopColor: Colors.border },
  totalLabel: { fontSize: FontSizes.xl, fontWeight: '700', color: Colors.gray900 },
  totalAmount: {
    fontSize: FontSizes.xxxl,
    fontWeight: '800',
    color: Colors.primary,
    fontVariant: ['tabular-nums'],
  },
  lowTotal: { fontSize: FontSizes.xxl },
  actions: { gap: Spacing.sm, marginTop: 4 },
  action: { flex: 1, minWidth: 0, minHeight: 46, paddingHorizontal: Spacing.sm },
});
