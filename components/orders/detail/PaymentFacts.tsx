import { StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { isPaid } from '../../../app/services/orders/statusRules';
import { getChargeMethod, isCardLikeMethod } from '../../../app/shared/paymentMethods';
import { Colors, FontSizes, Spacing } from '../../theme';
import { Button } from '../../ui/Button';
import { Section } from '../../ui/Section';
import { Tag } from '../StatusBadge';
import type { OrderDetails } from './types';

const PAID = { color: '#047857', background: Colors.successLight };
const RETURNED = { color: '#6D28D9', background: '#EDE9FE' };
const UNPAID = { color: '#B91C1C', background: Colors.errorLight };

const NAMED_CARDS = ['keyed-in', 'card-present', 'card_present'];

/** "Split" when cards and cash pay an order together, else its one kind of payment. */
function useMethodLabel({ charges, paymentMethod }: OrderDetails): string {
  const { t, formatPaymentMethod } = useI18n();
  const methods = charges.map(getChargeMethod);
  if (methods.some(isCardLikeMethod) && methods.includes('cash')) return t('orders.detail.splitCardCash');
  const card = NAMED_CARDS.find((name) => methods.includes(name)) ?? methods.find(isCardLikeMethod);
  return formatPaymentMethod(card ?? methods[0] ?? paymentMethod);
}

interface PaymentFactsProps {
  order: OrderDetails;
  isBusy: boolean;
  onCollectPayment?: () => void;
}

export function PaymentFacts({ order, isBusy, onCollectPayment }: PaymentFactsProps) {
  const { t, formatOrderStatus } = useI18n();
  const method = useMethodLabel(order);
  const isReturned = order.paymentStatus === 'refunded';
  return (
    <Section title={t('orders.detail.paymentStatus')}>
      <View style={styles.row}>
        <View>
          {isPaid(order) ? (
            <Tag text={t('common.paid')} {...PAID} />
          ) : isReturned ? (
            <Tag text={formatOrderStatus('refunded')} {...RETURNED} />
          ) : (
            <Tag text={t('common.unpaid')} {...UNPAID} />
          )}
        </View>
        {isPaid(order) || isReturned ? <Text style={styles.method}>{method}</Text> : null}
        {onCollectPayment ? (
          <Button
            label={t('orders.detail.collectPayment')}
            icon="card"
            size="small"
            disabled={isBusy}
            onPress={onCollectPayment}
          />
        ) : null}
      </View>
    </Section>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.sm + 4 },
  method: { fontSize: FontSizes.md, color: Colors.gray700 },
});
