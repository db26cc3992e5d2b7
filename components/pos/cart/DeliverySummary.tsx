import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import type { CartOrder } from '../../../app/services/checkout/placing/cartOrder';
import { formatCustomerAddressDisplay } from '../../../app/services/googlePlaces/addressText';
import { addressOf } from '../../../app/store/cart/deliveryAddress';
import { deliveryTimeText } from '../../customers/searchBox/deliveryTime';
import { Colors, FontSizes, Spacing } from '../../theme';

/** In place of the customer's controls, so that nobody charges an order for the wrong door. */
export function DeliverySummary({ order }: { order: CartOrder }) {
  const { t, language } = useI18n();
  const { customer, fulfillmentTime } = order;
  const isLater = order.orderTiming === 'later';
  const time = fulfillmentTime
    ? deliveryTimeText(fulfillmentTime, language, t)
    : [t(isLater ? 'pos.cart.setTime' : 'pos.cart.asap')];
  const address = formatCustomerAddressDisplay(addressOf(customer), { compact: true });
  return (
    <View style={styles.summary}>
      <Ionicons name="person" size={20} color={Colors.primary} />
      <View style={styles.texts}>
        <View style={styles.row}>
          <Text numberOfLines={1} style={styles.name}>
            {customer ? customer.name : t('pos.cart.searchCustomerPlaceholder')}
          </Text>
          <Text style={styles.time}>{time.join(' ')}</Text>
        </View>
        {customer ? (
          <Text numberOfLines={1} style={styles.address}>
            {address || t('pos.cart.noAddress')}
          </Text>
        ) : null}
      </View>
      <Ionicons name="chevron-up" size={20} color={Colors.gray500} />
    </View>
  );
}

const styles = StyleSheet.create({
  summary: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  texts: { flex: 1, minWidth: 0 },
  row: { flexDirection: 'row', alignItems: 'baseline', gap: Spacing.sm },
  name: { flex: 1, fontSize: FontSizes.sm, fontWeight: '700', color: Colors.gray900 },
  time: { fontSize: FontSizes.sm, fontWeight: '700', color: Colors.primary },
  address: { fontSize: FontSizes.sm, color: Colors.gray700 },
});
