import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import type { Id } from '../../../app/data/types';
import { useI18n } from '../../../app/i18n/I18nContext';
import { resumedNumber } from '../../../app/store/cart/resumedNumber';
import { useCartStore } from '../../../app/store/cart/store';
import { useOrderStore } from '../../../app/store/useOrderStore';
import { Colors, FontSizes, Spacing } from '../../theme';

/**
 * Which order the cart was taken back from. It stands there without a dish too: whatever is added next, charged or
 * cancelled is that order, not the next guest's.
 */
export function ResumedOrder({ id }: { id: Id }) {
  const { t } = useI18n();
  const resumedOrder = useCartStore((cart) => cart.resumedOrder);
  const number = useOrderStore((book) => resumedNumber(id, { resumedOrder }, book));
  return (
    <View style={styles.bar}>
      <Ionicons name="receipt-outline" size={18} color={Colors.info} />
      <Text style={styles.text}>
        {number ? t('orders.detail.orderTitle', { id: number }) : t('pos.screen.orderResumedTitle')}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingVertical: 6,
    paddingHorizontal: Spacing.md - 4,
    backgroundColor: Colors.infoLight,
  },
  text: { fontSize: FontSizes.md, fontWeight: '700', color: Colors.gray900 },
});
