import { StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { Colors, FontSizes, Spacing } from '../../theme';
import { Button } from '../../ui/Button';
import { Loading } from '../../ui/Loading';

interface NextStepProps {
  isVerifying: boolean;
  /** The code was sent, but nobody said whether it is right. */
  isUnanswered: boolean;
  onRetry: () => void;
  canResend: boolean;
  secondsLeft: number;
  onResend: () => void;
}

/** What comes after the code: its verification, another try of it, or another code. */
export function NextStep(props: NextStepProps) {
  return <View style={styles.area}>{stepOf(props)}</View>;
}

function stepOf(props: NextStepProps) {
  if (props.isVerifying) return <Verifying />;
  return props.isUnanswered ? <Retry {...props} /> : <Resend {...props} />;
}

function Verifying() {
  const { t } = useI18n();
  return <Loading text={t('auth.verifyOtp.verifying')} style={styles.verifying} />;
}

function Retry({ onRetry }: NextStepProps) {
  const { t } = useI18n();
  return <Button icon="refresh" label={t('common.retry')} onPress={onRetry} />;
}

function Resend({ canResend, secondsLeft, onResend }: NextStepProps) {
  const { t } = useI18n();
  const label = canResend
    ? t('auth.verifyOtp.resendCode')
    : t('auth.verifyOtp.resendIn', { seconds: secondsLeft });
  return (
    <>
      <Text style={styles.question}>{t('auth.verifyOtp.didntReceive')}</Text>
      <Button
        look={canResend ? 'ghost' : 'secondary'}
        size="small"
        label={label}
        disabled={!canResend}
        onPress={onResend}
      />
    </>
  );
}

const styles = StyleSheet.create({
  // As high as the tallest step, so that nothing below it moves.
  area: {
    height: 92,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    justifyContent: 'center',
    gap: Spacing.sm,
  },
  verifying: { flexDirection: 'row', gap: Spacing.sm },
  question: { fontSize: FontSizes.md, color: Colors.gray600 },
});
