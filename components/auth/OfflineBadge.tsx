import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { useNetwork } from '../../app/providers/NetworkProvider';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';

/** Says why no code will arrive and no location will load. */
export function OfflineBadge() {
  const { t } = useI18n();
  if (useNetwork().isConnected) return null;
  return (
    <View style={styles.badge} accessibilityRole="alert">
      <Ionicons name="cloud-offline-outline" size={18} color={Colors.gray700} />
      <Text style={styles.text}>{t('nav.header.offline')}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm - 2,
    paddingHorizontal: Spacing.md - 2,
    borderRadius: BorderRadius.full,
    backgroundColor: Colors.warningLight,
  },
  text: { fontSize: FontSizes.sm, fontWeight: '700', color: Colors.gray800 },
});
