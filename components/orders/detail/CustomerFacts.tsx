import { StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { formatUsPhone } from '../../../app/shared/formatters';
import { formatUsDateTime } from '../../../app/utils/money';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { Section } from '../../ui/Section';
import type { OrderDetails } from './types';

/** Who gets the order, where and when. */
export function CustomerFacts({ order }: { order: OrderDetails }) {
  const { t } = useI18n();
  const { customerPhone, customerEmail, isWalkInCustomer, customerName } = order;
  return (
    <Section title={t('common.customer')}>
      <Text style={styles.name}>{isWalkInCustomer ? t('common.walkInCustomer') : customerName}</Text>
      {customerPhone ? <Text style={styles.text}>{formatUsPhone(customerPhone)}</Text> : null}
      {customerEmail ? <Text style={styles.text}>{customerEmail}</Text> : null}
      <Fulfillment order={order} />
    </Section>
  );
}

function Fulfillment({ order }: { order: OrderDetails }) {
  const { t } = useI18n();
  const { deliveryInstructions, notes, fulfillmentTime, fulfillmentScheduleType: schedule } = order;
  const isDelivery = (order.fulfillment_type ?? order.fulfillmentType) === 'delivery';
  if (!isDelivery && !fulfillmentTime && !schedule) return null;
  const time = () => {
    if (schedule === 'asap') return t('common.asap');
    if (!fulfillmentTime) return t('common.scheduled');
    return t('orders.detail.laterTime', { time: formatUsDateTime(fulfillmentTime) });
  };
  return (
    <View style={styles.fulfillment}>
      {isDelivery ? (
        <Text style={styles.text}>{order.customerAddress || t('orders.detail.noDeliveryAddress')}</Text>
      ) : null}
      {isDelivery && deliveryInstructions ? (
        <Text style={styles.text}>
          <Text style={styles.label}>{t('orders.detail.deliveryInstructions')}</Text> {deliveryInstructions}
        </Text>
      ) : isDelivery && notes ? (
        <Text style={styles.text}>{notes}</Text>
      ) : null}
      {fulfillmentTime || schedule ? <Text style={styles.time}>{time()}</Text> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  name: { fontSize: FontSizes.lg, fontWeight: '600', color: Colors.gray900 },
  text: { fontSize: FontSizes.md, lineHeight: 22, color: Colors.gray700 },
  label: { fontWeight: '600' },
  fulfillment: {
    gap: 2,
    marginTop: Spacing.xs,
    padding: Spacing.sm + 4,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.gray50,
  },
  time: { fontSize: FontSizes.md, fontWeight: '700', color: Colors.gray900 },
});
