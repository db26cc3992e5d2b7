import { router, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n';
import { useSession } from '../../../app/providers/SessionProvider';
import { useTenantScope } from '../../../app/providers/TenantScope';
import { Colors, FontSizes, Spacing } from '../../theme';
import { Button } from '../../ui/Button';
import { IconButton } from '../../ui/IconButton';
import { Notice } from '../../ui/Notice';
import { PageHeading } from '../PageHeading';
import { SignInPage } from '../SignInPage';
import { CodeBoxes } from './CodeBoxes';
import { maskEmailForDisplay } from './maskEmail';
import { resendOtpFlow } from './resendOtpFlow';
import { useCodeBoxes } from './useCodeBoxes';
import { useResendWait } from './useResendWait';
import { verifyOtpFlow } from './verifyOtpFlow';

/** The sign-in that opened this screen lies below it, unless the page was loaded anew. */
const goBack = () => (router.canGoBack() ? router.back() : router.replace('/login'));

export default function VerifyOTPScreen() {
  const { t } = useI18n();
  const { resolveUserBusinesses } = useSession();
  const { setActiveRestaurant } = useTenantScope();
  const { email = '' } = useLocalSearchParams<{ email?: string }>();
  const [loading, setLoading] = useState(false);
  const { sentAt, secondsLeft, canResend, restart } = useResendWait();
  const entry = useCodeBoxes();
  const { startOver } = entry;
  const handleVerifyOTP = (code: string) => {
    const session = { resolveUserBusinesses, setActiveRestaurant };
    void verifyOtpFlow({ code, email, sentAt, setLoading, startOver, ...session, t });
  };
  const onSent = () => {
    restart();
    startOver();
  };
  return (
    <SignInPage left={<IconButton icon="arrow-back" label={t('common.back')} onPress={goBack} />}>
      <PageHeading
        icon="mail-open-outline"
        title={t('auth.verifyOtp.title')}
        subtitle={t('auth.verifyOtp.subtitle')}
      >
        <Text style={styles.email}>{maskEmailForDisplay(email)}</Text>
      </PageHeading>
      <CodeBoxes entry={entry} locked={loading} onComplete={handleVerifyOTP} />
      <View style={styles.next}>
        {loading ? (
          <>
            <ActivityIndicator size="large" color={Colors.primary} />
            <Text style={styles.verifying}>{t('auth.verifyOtp.verifying')}</Text>
          </>
        ) : (
          <>
            <Text style={styles.question}>{t('auth.verifyOtp.didntReceive')}</Text>
            <Button
              look={canResend ? 'ghost' : 'secondary'}
              size="small"
              label={
                canResend
                  ? t('auth.verifyOtp.resendCode')
                  : t('auth.verifyOtp.resendIn', { seconds: secondsLeft })
              }
              disabled={!canResend}
              onPress={() => void resendOtpFlow({ canResend, email, setLoading, onSent, t })}
            />
          </>
        )}
      </View>
      <Notice text={t('auth.verifyOtp.expiryInfo')} />
    </SignInPage>
  );
}

const styles = StyleSheet.create({
  email: { marginTop: Spacing.xs, fontSize: FontSizes.lg, fontWeight: '700', color: Colors.gray900 },
  // As high as the tallest of the two, so that nothing below it moves.
  next: {
    height: 92,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    justifyContent: 'center',
    gap: Spacing.sm,
  },
  verifying: { fontSize: FontSizes.md, color: Colors.gray600 },
  question: { fontSize: FontSizes.md, color: Colors.gray600 },
});
