import { StyleSheet, View } from 'react-native';
import { useCustomers } from '../../../app/context/CustomerContext';
import { useI18n } from '../../../app/i18n/I18nContext';
import { addressIndexOf, addressOf } from '../../../app/store/cart/deliveryAddress';
import { useCartStore } from '../../../app/store/cart/store';
import { CustomerSearchBox } from '../../customers/CustomerSearchBox';
import { Colors, Spacing } from '../../theme';
import type { CustomerDialogs } from './useCustomerDialogs';

export function DeliveryCustomer({ dialogs }: { dialogs: CustomerDialogs }) {
  const { t, language } = useI18n();
  const { searchCustomers, error } = useCustomers();
  const cart = useCartStore();
  const { selectedCustomer } = cart;
  return (
    <View style={styles.customer}>
      <CustomerSearchBox
        t={t}
        language={language}
        orderTiming={cart.orderTiming}
        fulfillmentTime={cart.fulfillmentTime}
        deliveryInstructions={cart.deliveryInstructions}
        selectedCustomer={selectedCustomer}
        selectedAddressIndex={addressIndexOf(selectedCustomer)}
        orderAddress={addressOf(selectedCustomer)}
        searchResetKey={dialogs.searchResetKey}
        searchCustomers={searchCustomers}
        hasSearchFailed={Boolean(error)}
        onSelectCustomer={dialogs.selectCustomer}
        onRemoveCustomer={dialogs.removeCustomer}
        onNewCustomer={dialogs.newCustomer}
        onEditCustomer={dialogs.editCustomer}
        onOpenPastOrders={dialogs.openPastOrders}
        onSelectAddressIndex={dialogs.chooseAddress}
        onAddAddress={dialogs.addAddress}
        onEditAddress={dialogs.editAddress}
        onSetOrderTiming={cart.setOrderTiming}
        onSetFulfillmentTime={cart.setFulfillmentTime}
        onSetDeliveryInstructions={cart.setDeliveryInstructions}
        onOpenTimeModal={dialogs.openTime}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  customer: { padding: Spacing.sm + 2, borderBottomWidth: 1, borderBottomColor: Colors.border },
});
