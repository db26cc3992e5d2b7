import { router, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { useSession } from '../../../app/providers/SessionProvider';
import { useTenantScope } from '../../../app/providers/TenantScope';
import { Colors, FontSizes, Spacing } from '../../theme';
import { IconButton } from '../../ui/IconButton';
import { Notice } from '../../ui/Notice';
import { PageHeading } from '../PageHeading';
import { SignInPage } from '../SignInPage';
import { CodeBoxes } from './CodeBoxes';
import { maskEmailForDisplay } from './maskEmail';
import { NextStep } from './NextStep';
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
  const [isUnanswered, setIsUnanswered] = useState(false);
  const { sentAt, secondsLeft, canResend, restart } = useResendWait();
  const entry = useCodeBoxes();
  const { otp, startOver } = entry;
  const handleVerifyOTP = async (code: string) => {
    const session = { resolveUserBusinesses, setActiveRestaurant };
    setIsUnanswered(!(await verifyOtpFlow({ code, email, sentAt, setLoading, startOver, ...session, t })));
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
      <CodeBoxes entry={entry} locked={loading} onComplete={(code) => void handleVerifyOTP(code)} />
      <NextStep
        isVerifying={loading}
        isUnanswered={isUnanswered}
        onRetry={() => void handleVerifyOTP(otp.join(''))}
        canResend={canResend}
        secondsLeft={secondsLeft}
        onResend={() => void resendOtpFlow({ canResend, email, setLoading, onSent, t })}
      />
      <Notice text={t('auth.verifyOtp.expiryInfo')} />
    </SignInPage>
  );
}

const styles = StyleSheet.create({
  email: { marginTop: Spacing.xs, fontSize: FontSizes.lg, fontWeight: '700', color: Colors.gray900 },
});
