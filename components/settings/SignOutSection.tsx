import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useAlert } from '../../app/context/AlertContext';
import { useI18n } from '../../app/i18n/I18nContext';
import { useSession } from '../../app/providers/SessionProvider';
import { useCartStore } from '../../app/store/cart/store';
import { openAfter } from '../../app/store/openAfter';
import { showToast } from '../../app/store/toasts';
import { CURRENT_BINARY_VERSION, CURRENT_BUILD_NUMBER } from '../../services/updates/releases';
import { performSignOut } from '../auth/signOut';
import { sendWaitingWork } from '../auth/waitingWork';
import { ConfirmModal } from '../ConfirmModal';
import { Colors, FontSizes, Spacing } from '../theme';
import { Button, type IconName } from '../ui/Button';
import { isOpen, type TimeClock } from './timeClock';

interface Question {
  title: string;
  message: string;
  confirmText: string;
  iconName: IconName;
}

export function SignOutSection({ clock }: { clock: TimeClock }) {
  const { t } = useI18n();
  const isClockedIn = useStore(clock.store, isOpen);
  const { showAlert } = useAlert();
  const { signOut } = useSession();
  const [question, setQuestion] = useState<Question | null>(null);

  const refuse = () =>
    showToast('error', t('settings.logout.cannotLogoutTitle'), t('settings.logout.cannotLogoutMsg'));
  const prepare = async () => ((await clock.isClockedIn()) ? null : questionFor(await sendWaitingWork(), t));
  const ask = () => openAfter(prepare(), (asked) => (asked ? setQuestion(asked) : refuse()));
  const leave = async () => {
    setQuestion(null);
    // Known only by now, when it was asked without a network.
    if (isClockedIn) {
      refuse();
      return;
    }
    try {
      await performSignOut(signOut);
    } catch {
      showAlert(t('common.error'), t('settings.logout.failedMsg'), { isDestructive: true });
    }
  };
  return (
    <View style={styles.section}>
      <Button
        look="dangerOutline"
        icon="log-out-outline"
        label={t('settings.logout.button')}
        disabled={isClockedIn}
        onPress={() => void ask()}
      />
      {isClockedIn ? <Text style={styles.warning}>⚠ {t('settings.logout.clockOutWarning')}</Text> : null}
      <Text style={styles.footer}>
        {t('settings.footerVersion', { version: CURRENT_BINARY_VERSION, build: CURRENT_BUILD_NUMBER })}
      </Text>
      {question ? (
        <ConfirmModal
          visible
          {...question}
          onConfirm={() => void leave()}
          onCancel={() => setQuestion(null)}
        />
      ) : null}
    </View>
  );
}

/** What leaves work behind is asked about first. */
function questionFor(waiting: string | null, t: ReturnType<typeof useI18n>['t']): Question {
  const careful = { confirmText: t('settings.logout.proceed'), iconName: 'warning-outline' } as const;
  if (waiting !== null) return { ...careful, title: t('signOut.waitingTitle'), message: waiting };
  if (useCartStore.getState().cartItems.length > 0) {
    const title = t('settings.logout.cartNotEmptyTitle');
    return { ...careful, title, message: t('settings.logout.cartNotEmptyMessage') };
  }
  return {
    title: t('settings.logout.title'),
    message: t('settings.logout.confirmMessage'),
    confirmText: t('settings.logout.button'),
    iconName: 'log-out-outline',
  };
}

const styles = StyleSheet.create({
  section: { gap: Spacing.sm },
  warning: { fontSize: FontSizes.sm, fontWeight: '600', color: '#B45309', textAlign: 'center' },
  footer: { marginTop: Spacing.sm, fontSize: FontSizes.xs, color: Colors.gray500, textAlign: 'center' },
});
