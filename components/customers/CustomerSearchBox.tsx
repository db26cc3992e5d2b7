import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { CartCustomer } from '../../app/store/cart/types';
import { Spacing } from '../theme';
import { ClearableField } from '../ui/ClearableField';
import { shieldLastTap } from '../ui/TapGuard';
import { ChosenCustomer } from './searchBox/ChosenCustomer';
import { CustomerAction } from './searchBox/CustomerAction';
import { CustomerResults } from './searchBox/CustomerResults';
import { DeliveryNotes } from './searchBox/DeliveryNotes';
import { TimingSwitch } from './searchBox/TimingSwitch';
import type {
  ChosenCustomerProps,
  CustomerSearchProps,
  DeliveryNotesProps,
  DeliveryTimeProps,
} from './searchBox/types';
import { useCustomerSearch } from './searchBox/useCustomerSearch';

interface CustomerSearchBoxProps
  extends CustomerSearchProps, DeliveryTimeProps, ChosenCustomerProps, DeliveryNotesProps {
  selectedCustomer: CartCustomer | null;
  /** Gets what was searched for. */
  onNewCustomer: (searchText: string) => void;
  onOpenPastOrders: () => void;
}

/** From this width on, the time of a later order leaves room for symbols. */
const ROOMY_FROM = 330;

/** For whom a delivery order is, where it goes and when. The order itself is its host's. */
export function CustomerSearchBox(props: CustomerSearchBoxProps) {
  const { t, selectedCustomer, searchResetKey } = props;
  const { text, setText, results, hideResults } = useCustomerSearch(props, !selectedCustomer);

  const [width, setWidth] = useState(0);
  const isTight = props.orderTiming === 'later' && width < ROOMY_FROM;

  const removeCustomer = () => {
    setText('');
    props.onRemoveCustomer();
  };
  return (
    <View style={styles.box}>
      <View style={styles.controls} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
        <TimingSwitch {...props} isTight={isTight} />
        {selectedCustomer ? (
          <CustomerAction
            icon="receipt-outline"
            label={t('pos.cart.history')}
            onPress={props.onOpenPastOrders}
          />
        ) : (
          <CustomerAction
            icon="person-add-outline"
            label={t('pos.cart.newCustomer')}
            onPress={() => {
              hideResults();
              props.onNewCustomer(text);
            }}
          />
        )}
      </View>
      {selectedCustomer ? (
        <ChosenCustomer
          {...props}
          key={searchResetKey}
          customer={selectedCustomer}
          onRemoveCustomer={removeCustomer}
        />
      ) : (
        <ClearableField
          icon="search"
          placeholder={t('pos.cart.searchCustomerPlaceholder')}
          value={text}
          autoCapitalize="none"
          autoCorrect={false}
          autoComplete="off"
          onChangeText={setText}
        />
      )}
      {results && !selectedCustomer ? (
        <CustomerResults
          customers={results}
          hasFailed={props.hasSearchFailed}
          t={t}
          onSelect={(customer) => {
            setText('');
            props.onSelectCustomer(customer);
            // The dishes move up to the results' place.
            shieldLastTap();
          }}
        />
      ) : null}
      <DeliveryNotes {...props} />
    </View>
  );
}

const styles = StyleSheet.create({
  box: { gap: Spacing.sm },
  controls: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
});
