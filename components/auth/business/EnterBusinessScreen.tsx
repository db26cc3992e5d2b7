import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { useSession } from '../../../app/providers/SessionProvider';
import { useTenantScope } from '../../../app/providers/TenantScope';
import { Spacing } from '../../theme';
import { Button } from '../../ui/Button';
import { ClearableField } from '../../ui/ClearableField';
import { PageHeading } from '../PageHeading';
import { SignInPage } from '../SignInPage';
import { askAndSignOut } from '../signOut';
import { BusinessChips } from './BusinessChips';
import { submitEnterBusinessFlow } from './submitEnterBusinessFlow';

export default function EnterBusinessScreen() {
  const { t, formatRole } = useI18n();
  const { user, setUserProfile, signOut } = useSession();
  const { setActiveRestaurant } = useTenantScope();
  const [text, setText] = useState('');
  const [busy, setBusy] = useState(false);
  const submit = () => {
    const session = { user, setUserProfile, setActiveRestaurant };
    void submitEnterBusinessFlow({ text, setBusy, ...session, t, formatRole });
  };
  return (
    <SignInPage>
      <PageHeading
        icon="briefcase"
        title={t('auth.enterBusiness.title')}
        subtitle={t('auth.enterBusiness.subtitle')}
      />
      <BusinessChips chosen={text} onChoose={setText} />
      <ClearableField
        large
        icon="key-outline"
        placeholder={t('auth.enterBusiness.businessIdPlaceholder')}
        value={text}
        onChangeText={setText}
        editable={!busy}
        autoCapitalize="characters"
        autoCorrect={false}
        returnKeyType="go"
        submitBehavior="submit"
        onSubmitEditing={submit}
      />
      <Button
        size="large"
        label={t('auth.enterBusiness.verifyAndContinue')}
        trailingIcon="arrow-forward"
        busy={busy}
        onPress={submit}
        style={styles.submit}
      />
      <Button
        look="ghost"
        label={t('auth.enterBusiness.signInDifferentAccount')}
        disabled={busy}
        onPress={() => void askAndSignOut(signOut)}
        style={styles.signOut}
      />
    </SignInPage>
  );
}

const styles = StyleSheet.create({
  submit: { marginTop: Spacing.md },
  signOut: { marginTop: Spacing.md },
});
