import { StyleSheet, Text, View } from 'react-native';
import { useProducts } from '../../../app/context/ProductContext';
import { useI18n } from '../../../app/i18n/I18nContext';
import { getVariationGroupHeading } from '../../../app/shared/variations';
import { calculateCartTotals } from '../../../app/store/cart/totals';
import { Colors, FontSizes, Spacing } from '../../theme';
import { Button } from '../../ui/Button';
import { TextField } from '../../ui/TextField';
import { QuantityStepper } from '../cartLines/QuantityStepper';
import { formatDollars } from '../menu/productPrice';
import type { LineChoiceControl } from './useLineChoice';

interface LineFooterProps {
  heading: ReturnType<typeof getVariationGroupHeading>;
  line: LineChoiceControl;
  onClose: () => void;
}

export function LineFooter({ heading, line, onClose }: LineFooterProps) {
  const { t } = useI18n();
  const { getToppingById } = useProducts();
  const { choice, isBlocked, lineProduct, toppings, change, save } = line;
  const { quantity, instructions } = choice;
  const priced = { product: lineProduct, toppings, quantity };
  const { subTotal } = calculateCartTotals([priced], getToppingById, 0);
  return (
    <View style={styles.footer}>
      <View style={styles.row}>
        <TextField
          label={t('pos.modifiers.specialInstructions')}
          placeholder={t('pos.modifiers.instructionsPlaceholder')}
          value={instructions}
          onChangeText={(text) => change({ instructions: text })}
          style={styles.instructions}
        />
        <View>
          <Text style={styles.label}>{t('pos.modifiers.quantity')}</Text>
          <QuantityStepper
            quantity={quantity}
            onDecrease={() => change({ quantity: Math.max(1, quantity - 1) })}
            onIncrease={() => change({ quantity: quantity + 1 })}
            style={styles.stepper}
          />
        </View>
      </View>
      <View style={styles.row}>
        <Button
          look="outline"
          size="large"
          label={t('common.cancel')}
          onPress={onClose}
          style={styles.cancel}
        />
        <Text style={styles.total}>{isBlocked ? '' : formatDollars(subTotal)}</Text>
        <Button
          size="large"
          label={t(isBlocked ? 'pos.modifiers.selectVariationCta' : 'pos.modifiers.saveAndAdd', {
            label: heading,
          })}
          disabled={isBlocked}
          onPress={save}
          style={styles.save}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  footer: {
    gap: Spacing.sm + 2,
    paddingVertical: Spacing.sm + 2,
    paddingHorizontal: Spacing.md,
    borderTopWidth: 1,
    borderTopColor: Colors.border,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md - 4 },
  instructions: { flex: 1, minWidth: 0 },
  label: { marginBottom: 6, fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray700 },
  stepper: { height: 50 },
  cancel: { minWidth: 160 },
  total: {
    flex: 1,
    fontSize: FontSizes.xxl,
    fontWeight: '800',
    color: Colors.gray900,
    textAlign: 'right',
  },
  save: { minWidth: 300 },
});
