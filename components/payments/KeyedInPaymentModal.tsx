import Ionicons from '@expo/vector-icons/Ionicons';
import { useContext, useEffect } from 'react';
import { StyleSheet, Text } from 'react-native';
import { resolveDefaultPublishableKey } from '../../app/context/stripe/publishableKeys';
import StripeContext from '../../app/context/StripeContext';
import { useI18n } from '../../app/i18n/I18nContext';
import { useTenantScope } from '../../app/providers/TenantScope';
import { sentenceOf } from '../../app/services/failure';
import { Colors, FontSizes, Spacing } from '../theme';
import { AppModal } from '../ui/AppModal';
import { Button } from '../ui/Button';
import { Loading } from '../ui/Loading';
import { KeyedInPaymentModalInner } from './tenders/KeyedInPaymentModalInner';
import type { CardTenderDialogProps } from './tenders/props';

/** Charges a card whose details are typed in by hand. */
export default function KeyedInPaymentModal({ visible, ...props }: CardTenderDialogProps) {
  return visible ? <KeyedInDialog {...props} /> : null;
}

type DialogProps = Omit<CardTenderDialogProps, 'visible'>;

function KeyedInDialog(props: DialogProps) {
  const { stripeTestMode } = useTenantScope();
  const { publishableKey, fetchPublishableKey, isTestMode = stripeTestMode } = useContext(StripeContext);
  const key = publishableKey || resolveDefaultPublishableKey(isTestMode);
  const isMissing = key === '';
  useEffect(() => {
    // The one time that it was asked for, the network may have been gone.
    if (isMissing) void fetchPublishableKey?.();
  }, [isMissing, fetchPublishableKey]);
  return key ? (
    <KeyedInPaymentModalInner {...props} publishableKey={key} />
  ) : (
    <NoKey onClose={props.onClose} />
  );
}

function NoKey({ onClose }: { onClose: () => void }) {
  const { t } = useI18n();
  const { error, isLoading } = useContext(StripeContext);
  const hasFailed = Boolean(error) || !isLoading;
  const notSetUp = 'payments.errors.stripeNotConfigured';
  return (
    <AppModal visible onRequestClose={onClose} cardStyle={styles.card}>
      {hasFailed ? (
        <>
          <Ionicons name="warning" size={44} color={Colors.warning} />
          <Text accessibilityRole="header" style={styles.title}>
            {t('payments.keyedIn.connectionFailed')}
          </Text>
          <Text style={styles.text}>{error ? sentenceOf(error, t, notSetUp) : t(notSetUp)}</Text>
        </>
      ) : (
        <Loading text={t('payments.keyedIn.loadingSecureContext')} />
      )}
      <Button
        label={t(hasFailed ? 'common.close' : 'payments.keyedIn.cancelLoading')}
        look="secondary"
        onPress={onClose}
        style={styles.button}
      />
    </AppModal>
  );
}

const styles = StyleSheet.create({
  card: { alignItems: 'center', gap: Spacing.md, padding: Spacing.xl },
  title: { fontSize: FontSizes.xl, fontWeight: '700', color: Colors.gray900 },
  text: { fontSize: FontSizes.md, lineHeight: 23, textAlign: 'center', color: Colors.gray600 },
  button: { alignSelf: 'stretch' },
});
