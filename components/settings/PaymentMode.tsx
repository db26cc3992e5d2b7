import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useStripe } from '../../app/context/StripeContext';
import { useI18n } from '../../app/i18n/I18nContext';
import { useTenantScope } from '../../app/providers/TenantScope';
import { tellFailure } from '../../app/services/failure';
import { showToast } from '../../app/store/toasts';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import { ChannelMode } from './ChannelMode';
import { ConnectedAccounts } from './ConnectedAccounts';
import { AMBER, GREEN } from './tones';

const NOTICES = {
  posTest: 'settings.stripe.posSwitchedTest',
  posLive: 'settings.stripe.posSwitchedLive',
  webTest: 'settings.stripe.webSwitchedTest',
  webLive: 'settings.stripe.webSwitchedLive',
} as const;

/** Whether cards are charged real money, at the counter and on the website. */
export function PaymentMode() {
  const { business } = useTenantScope();
  // Nobody knows yet, and a guess would be read as the truth.
  return business ? <KnownMode /> : <ActivityIndicator color={Colors.primary} />;
}

function KnownMode() {
  const { t } = useI18n();
  const { activeRestaurant } = useTenantScope();
  const { isTestMode = false, websiteTestMode = false } = useStripe();
  const { switched, switchTo } = useModeSwitch();
  const store = activeRestaurant?.name;
  const webTestText = store
    ? t('settings.stripe.webTestDescWithStore', { store })
    : t('settings.stripe.webTestDesc');
  const { strong, border } = isTestMode ? AMBER : GREEN;
  return (
    <View style={[styles.card, { borderColor: border }]}>
      <View style={styles.row}>
        <Ionicons name="card-outline" size={20} color={strong} />
        <Text style={styles.title}>{t('settings.stripe.modeTitle')}</Text>
        <Text style={[styles.badge, { backgroundColor: strong }]}>
          {t(isTestMode ? 'settings.stripe.posBadgeTest' : 'settings.stripe.posBadgeLive')}
        </Text>
      </View>
      <View style={styles.channels}>
        <ChannelMode
          heading={t('settings.stripe.posModeHeading')}
          text={t(isTestMode ? 'settings.stripe.posTestDesc' : 'settings.stripe.posLiveDesc')}
          liveLabel={t('settings.stripe.posLiveBtn')}
          testLabel={t('settings.stripe.posTestBtn')}
          isTestMode={isTestMode}
          onSwitch={(testMode) => void switchTo('pos', testMode)}
        />
        <ChannelMode
          heading={t('settings.stripe.webModeHeading')}
          text={websiteTestMode ? webTestText : t('settings.stripe.webLiveDesc')}
          liveLabel={t('settings.stripe.webLiveBtn')}
          testLabel={t('settings.stripe.webTestBtn')}
          isTestMode={websiteTestMode}
          onSwitch={(testMode) => void switchTo('web', testMode)}
        />
      </View>
      <ConnectedAccounts />
      {switched ? <Text style={styles.notice}>✓ {t(NOTICES[switched])}</Text> : null}
    </View>
  );
}

function useModeSwitch() {
  const { t } = useI18n();
  const { setPosTestMode, setWebsiteTestMode } = useStripe();
  const [isSwitching, setIsSwitching] = useState(false);
  /** The last one on this visit. */
  const [switched, setSwitched] = useState<keyof typeof NOTICES | null>(null);

  const switchTo = async (channel: 'pos' | 'web', testMode: boolean) => {
    if (isSwitching) return;
    setIsSwitching(true);
    try {
      if (channel === 'pos') await setPosTestMode?.(testMode);
      else {
        const answer = await setWebsiteTestMode?.(testMode);
        if (answer?.success === false) throw new Error(answer.error);
      }
      const now = `${channel}${testMode ? 'Test' : 'Live'}` as const;
      setSwitched(now);
      showToast('success', t(`settings.stripe.${now}ToastTitle`), t(NOTICES[now]));
    } catch (error) {
      tellFailure(t('settingsTab.modeNotChanged'), error);
    }
    setIsSwitching(false);
  };
  return { switched, switchTo };
}

const styles = StyleSheet.create({
  card: { gap: Spacing.md - 4, padding: Spacing.md - 4, borderWidth: 1, borderRadius: BorderRadius.lg },
  row: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  title: { flex: 1, fontSize: FontSizes.md, fontWeight: '700', color: Colors.gray900 },
  badge: {
    overflow: 'hidden',
    paddingHorizontal: Spacing.sm + 2,
    paddingVertical: 4,
    borderRadius: BorderRadius.md,
    fontSize: FontSizes.xs,
    fontWeight: '800',
    color: Colors.white,
  },
  channels: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.md - 4 },
  notice: { fontSize: FontSizes.sm, fontWeight: '600', color: GREEN.strong },
});
