import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import type { I18nContextValue } from '../../../app/i18n/I18nContext';
import type { CustomerRecord } from '../../../app/services/CustomerService';
import { formatUsPhone } from '../../../app/shared/formatters';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { SteadyRows } from '../../ui/SteadyRows';

interface CustomerResultsProps {
  customers: CustomerRecord[];
  hasFailed?: boolean;
  t: I18nContextValue['t'];
  onSelect: (customer: CustomerRecord) => void;
}

export function CustomerResults({ customers, hasFailed, t, onSelect }: CustomerResultsProps) {
  if (customers.length === 0) {
    return (
      <View style={[styles.panel, styles.row]}>
        <Ionicons name={hasFailed ? 'cloud-offline-outline' : 'search'} size={20} color={Colors.gray400} />
        <Text style={styles.nobody}>
          {t(hasFailed ? 'payments.unavailableOffline' : 'pos.cart.noCustomersFound')}
        </Text>
      </View>
    );
  }
  return (
    <SteadyRows rows={customers}>
      <ScrollView style={styles.panel} nestedScrollEnabled keyboardShouldPersistTaps="handled">
        {customers.map((customer) => (
          <Pressable
            key={customer.id}
            accessibilityRole="button"
            onPress={() => onSelect(customer)}
            style={({ pressed }) => [styles.row, pressed ? styles.pressed : null]}
          >
            <Ionicons name="person-circle-outline" size={26} color={Colors.gray400} />
            <View style={styles.texts}>
              <Text numberOfLines={1} style={styles.name}>
                {customer.name}
              </Text>
              {customer.phone ? <Text style={styles.phone}>{formatUsPhone(customer.phone)}</Text> : null}
            </View>
            <Ionicons name="chevron-forward" size={18} color={Colors.gray400} />
          </Pressable>
        ))}
      </ScrollView>
    </SteadyRows>
  );
}

const styles = StyleSheet.create({
  panel: {
    maxHeight: 250,
    borderWidth: 1,
    borderColor: Colors.border,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.white,
  },
  row: {
    minHeight: 54,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingHorizontal: Spacing.sm + 4,
  },
  pressed: { backgroundColor: Colors.gray100 },
  texts: { flex: 1 },
  name: { fontSize: FontSizes.md, fontWeight: '600', color: Colors.gray900 },
  phone: { fontSize: FontSizes.sm, color: Colors.gray500 },
  nobody: { fontSize: FontSizes.md, color: Colors.gray500 },
});
