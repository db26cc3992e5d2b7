import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import type { SettlementCase } from './settlement';

const AMBER = { background: '#FEF3C7', edge: '#F59E0B', icon: 'arrow-down-circle' } as const;
const LOOKS = {
  floatHeld: { ...AMBER, text: 'FloatHeld' },
  driverOwes: { ...AMBER, text: 'DriverOwes' },
  restaurantOwes: { background: '#DBEAFE', edge: '#3B82F6', icon: 'arrow-up-circle', text: 'RestaurantOwes' },
  even: { background: '#D1FAE5', edge: '#10B981', icon: 'checkmark-circle', text: 'Even' },
} as const;

/** Who owes whom, at a glance. */
export function SettlementBanner({ kind, amount }: { kind: SettlementCase; amount: string }) {
  const { t } = useI18n();
  const { background, edge, icon, text } = LOOKS[kind];
  return (
    <View style={[styles.banner, { backgroundColor: background, borderColor: edge }]}>
      <Ionicons name={icon} size={26} color={edge} />
      <View style={styles.texts}>
        <Text style={styles.title}>{t(`dispatch.settlementModal.banner${text}Title`, { amount })}</Text>
        <Text style={styles.subtitle}>{t(`dispatch.settlementModal.banner${text}Sub`)}</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm + 4,
    paddingVertical: Spacing.sm,
    paddingHorizontal: Spacing.sm + 4,
    borderWidth: 1,
    borderRadius: BorderRadius.lg,
  },
  texts: { flex: 1 },
  title: { fontSize: FontSizes.md, fontWeight: '800', color: Colors.gray900 },
  subtitle: { fontSize: FontSizes.sm, lineHeight: 19, color: Colors.gray700 },
});
