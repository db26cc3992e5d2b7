import { StyleSheet, Text } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { openAddress } from '../../../platform/browser';
import { Colors, FontSizes, Spacing } from '../../theme';

const MAKERS_SITE = process.env.EXPO_PUBLIC_MAKERS_SITE || 'https://zorvanik.example';

function LegalLink({ label, path }: { label: string; path: string }) {
  const open = () => {
    openAddress(`${MAKERS_SITE}${path}`).catch((error: unknown) =>
      console.warn('[LoginScreen] The page could not be opened:', error),
    );
  };
  return (
    <Text accessibilityRole="link" onPress={open} style={styles.link}>
      {label}
    </Text>
  );
}

export function LegalLine() {
  const { t } = useI18n();
  return (
    <Text style={styles.line}>
      {t('auth.login.legalPrefix')} <LegalLink label={t('auth.login.terms')} path="/legal/terms" />
      {' · '}
      <LegalLink label={t('auth.login.usPrivacy')} path="/legal/privacy" />
    </Text>
  );
}

const styles = StyleSheet.create({
  line: {
    marginTop: Spacing.lg,
    fontSize: FontSizes.xs + 1,
    // High enough for a finger on a link.
    lineHeight: 24,
    color: Colors.gray500,
    textAlign: 'center',
  },
  link: { fontWeight: '600', color: Colors.gray700, textDecorationLine: 'underline' },
});
