import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { I18nContextValue } from '../../../app/i18n/I18nContext';
import { labelled } from '../../../app/i18n/labelled';
import type { CartLine, ToppingLookup } from '../../../app/store/cart/types';
import { Colors, FontSizes, Spacing } from '../../theme';
import { IconButton } from '../../ui/IconButton';
import { chipKeyOf, chipsOf, type FormatPrice } from './chips';
import { LineChips } from './LineChips';
import { QuantityStepper } from './QuantityStepper';

/** What every line of the cart shares. */
export interface CartItemContext {
  onToggleToppingExpand: (chipKey: string) => void;
  onRemoveItem: (lineId: string) => void;
  onDecreaseQty: (lineId: string) => void;
  onIncreaseQty: (lineId: string) => void;
  onEditItemToppings: (line: CartLine) => void;
  getToppingById?: ToppingLookup | null;
  /** Dollars of the whole line. */
  getLineTotal: (line: CartLine) => number;
  /** Two decimals without a currency sign. */
  formatPrice: FormatPrice;
  t: I18nContextValue['t'];
}

interface CartItemProps extends CartItemContext {
  line: CartLine;
  isExpanded: boolean;
}

/**
 * Nothing that can be tapped lies under the button that removes the line, nor over the next line's.
 * Drawn again only when its own line changes, provided that the handlers stay the same.
 */
export const CartItem = memo(function CartItem(props: CartItemProps) {
  const { line, isExpanded, formatPrice, t } = props;
  const { id, product, quantity } = line;
  const note = line.instructions || line.specialInstructions;
  return (
    <View style={styles.card}>
      <View style={styles.row}>
        {/* The size stands at its end, and is not to be cut off. */}
        <Text numberOfLines={2} style={styles.name}>
          {product.name || t('common.unknown')}
        </Text>
        <Text style={styles.price}>${formatPrice(product.price ?? 0)}</Text>
        <IconButton
          icon="close"
          label={t('common.delete')}
          color={Colors.error}
          size={22}
          onPress={() => props.onRemoveItem(id)}
        />
      </View>
      <LineChips
        chips={chipsOf(line, isExpanded, props)}
        isExpanded={isExpanded}
        onToggle={() => props.onToggleToppingExpand(chipKeyOf(line))}
        t={t}
      />
      {note ? <Text style={styles.note}>{`• ${labelled(t('common.note'), note)}`}</Text> : null}
      <View style={styles.row}>
        <QuantityStepper
          quantity={quantity || 1}
          onDecrease={() => props.onDecreaseQty(id)}
          onIncrease={() => props.onIncreaseQty(id)}
        />
        <IconButton
          icon="pencil"
          label={t('common.edit')}
          color={Colors.gray600}
          size={20}
          onPress={() => props.onEditItemToppings(line)}
        />
        <Text style={styles.amount}>${formatPrice(props.getLineTotal(line))}</Text>
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  card: {
    paddingBottom: 6,
    paddingLeft: Spacing.md - 4,
    paddingRight: 4,
    borderBottomWidth: 1,
    borderBottomColor: Colors.border,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  name: { flex: 1, minWidth: 0, fontSize: 17, lineHeight: 21, fontWeight: '700', color: Colors.gray900 },
  price: { fontSize: 15, color: Colors.gray500, fontVariant: ['tabular-nums'] },
  note: { paddingRight: 8, paddingBottom: 8, fontSize: 15, lineHeight: 20, color: Colors.gray600 },
  amount: {
    flex: 1,
    paddingRight: 12,
    fontSize: FontSizes.lg,
    fontWeight: '800',
    color: Colors.gray900,
    textAlign: 'right',
    fontVariant: ['tabular-nums'],
  },
});
