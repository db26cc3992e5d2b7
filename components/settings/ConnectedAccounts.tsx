import { StyleSheet, Text, View } from 'react-native';
import { useStripe } from '../../app/context/StripeContext';
import { useI18n } from '../../app/i18n/I18nContext';
import { Colors, FontSizes } from '../theme';

/** Where the money of cards goes. */
export function ConnectedAccounts() {
  const { t } = useI18n();
  const { isTestMode = false, liveAccountId, testAccountId, stripeAccountId } = useStripe();
  const describe = (id: string | null | undefined, isInForce: boolean) => ({
    id: id || (isInForce && stripeAccountId) || t('settings.stripe.notConfigured'),
    active: isInForce ? ` ${t('settings.stripe.activeOnPos')}` : '',
  });
  return (
    <View>
      <Text style={styles.heading}>{t('settings.stripe.connectedAccountsHeading')}</Text>
      <Text selectable style={styles.line}>
        {t('settings.stripe.liveAccountLine', describe(liveAccountId, !isTestMode))}
      </Text>
      <Text selectable style={styles.line}>
        {t('settings.stripe.testAccountLine', describe(testAccountId, isTestMode))}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  heading: { fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray700 },
  line: { fontSize: FontSizes.sm, lineHeight: 21, color: Colors.gray500 },
});
