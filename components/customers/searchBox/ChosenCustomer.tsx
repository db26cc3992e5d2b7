import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { formatCustomerAddressDisplay } from '../../../app/services/googlePlaces/addressText';
import { formatUsPhone } from '../../../app/shared/formatters';
import type { CartCustomer } from '../../../app/store/cart/types';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { IconButton } from '../../ui/IconButton';
import { shieldLastTap } from '../../ui/TapGuard';
import { AddressList } from './AddressList';
import type { ChosenCustomerProps, StoredAddress } from './types';

const shortText = (address?: StoredAddress) => formatCustomerAddressDisplay(address, { compact: true });

/** Who gets the order, and at which of their addresses. */
export function ChosenCustomer({ customer, ...props }: ChosenCustomerProps & { customer: CartCustomer }) {
  const { t, selectedAddressIndex, orderAddress, onSelectAddressIndex } = props;
  const [isListOpen, setIsListOpen] = useState(false);
  const addresses = customer.addresses ?? [];
  const address =
    addresses.length > 0
      ? shortText(addresses[selectedAddressIndex]) || shortText(orderAddress) || t('pos.cart.selectAddress')
      : shortText(customer.address) || shortText(orderAddress) || t('pos.cart.noAddress');

  return (
    <View style={styles.card}>
      <View style={styles.row}>
        <Ionicons name="person" size={20} color={Colors.primary} />
        <View style={styles.who}>
          <Text numberOfLines={1} style={styles.name}>
            {customer.name}
          </Text>
          {customer.phone ? <Text style={styles.phone}>• {formatUsPhone(customer.phone)}</Text> : null}
        </View>
        <IconButton
          icon="pencil"
          size={18}
          label={t('pos.customers.updateCustomerTitle')}
          onPress={props.onEditCustomer}
        />
        <IconButton
          icon="trash-outline"
          size={20}
          color={Colors.error}
          label={t('customers.remove')}
          onPress={props.onRemoveCustomer}
        />
      </View>
      <View style={styles.row}>
        <Pressable
          accessibilityRole="button"
          aria-expanded={isListOpen}
          onPress={() => setIsListOpen(!isListOpen)}
          style={styles.selector}
        >
          <Ionicons name="location-outline" size={18} color={Colors.gray500} />
          <Text numberOfLines={1} style={styles.address}>
            {address}
          </Text>
          <Ionicons name={isListOpen ? 'chevron-up' : 'chevron-down'} size={18} color={Colors.gray500} />
        </Pressable>
        <IconButton
          icon="add"
          label={t('pos.customers.addAddressTitle')}
          background={Colors.white}
          color={Colors.primary}
          onPress={props.onAddAddress}
        />
      </View>
      {isListOpen && addresses.length > 0 ? (
        <AddressList
          texts={addresses.map(shortText)}
          selectedIndex={selectedAddressIndex}
          t={t}
          onSelect={(position) => {
            onSelectAddressIndex(position);
            setIsListOpen(false);
            // The dishes move up to the list's place.
            shieldLastTap();
          }}
          onEdit={(position) => props.onEditAddress(position, addresses[position] ?? null)}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: Spacing.sm,
    padding: Spacing.sm,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.gray100,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  who: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 6 },
  name: { flexShrink: 1, fontSize: FontSizes.md, fontWeight: '700', color: Colors.gray900 },
  phone: { fontSize: FontSizes.sm, color: Colors.gray500 },
  selector: {
    flex: 1,
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingHorizontal: Spacing.sm + 2,
    borderRadius: BorderRadius.md,
    backgroundColor: Colors.white,
  },
  address: { flex: 1, fontSize: FontSizes.sm, color: Colors.gray800 },
});
