import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { useAlert } from '../../../app/context/AlertContext';
import { useI18n } from '../../../app/i18n/I18nContext';
import { Colors, FontSizes, Spacing } from '../../theme';
import { Button } from '../../ui/Button';
import { ClearableField } from '../../ui/ClearableField';
import { Notice } from '../../ui/Notice';
import { PageHeading } from '../PageHeading';
import { SignInPage } from '../SignInPage';
import { LanguageSelector } from './LanguageSelector';
import { LegalLine } from './LegalLine';
import { sendOtpFlow } from './sendOtpFlow';

export default function LoginScreen() {
  const { t } = useI18n();
  const { hideAlert } = useAlert();
  const { email: typedBefore } = useLocalSearchParams<{ email?: string }>();
  const [email, setEmail] = useState(typedBefore ?? '');
  const [loading, setLoading] = useState(false);
  const send = () => void sendOtpFlow({ email, setLoading, hideAlert, t });
  return (
    <SignInPage right={<LanguageSelector />}>
      <PageHeading icon="restaurant" title={t('auth.login.title')} subtitle={t('auth.login.subtitle')} />
      <ClearableField
        large
        icon="mail-outline"
        placeholder={t('auth.login.emailPlaceholder')}
        value={email}
        onChangeText={setEmail}
        editable={!loading}
        keyboardType="email-address"
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="email"
        returnKeyType="send"
        submitBehavior="submit"
        onSubmitEditing={send}
      />
      <Button
        size="large"
        label={t('auth.login.sendCode')}
        trailingIcon="arrow-forward"
        busy={loading}
        onPress={send}
        style={styles.send}
      />
      <Notice text={t('auth.login.codeInfo')} style={styles.info} />
      <Text style={styles.note}>{t('auth.login.noAccountNote')}</Text>
      <LegalLine />
    </SignInPage>
  );
}

const styles = StyleSheet.create({
  send: { marginTop: Spacing.md },
  info: { marginTop: Spacing.lg },
  note: { marginTop: Spacing.md, fontSize: FontSizes.md, color: Colors.gray600, textAlign: 'center' },
});
