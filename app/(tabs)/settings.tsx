import { ScrollView } from 'react-native';
import { askAndSignOut } from '../../components/auth/signOut';
import { LanguageSection } from '../../components/settings/LanguageSection';
import { TrainingSection } from '../../components/settings/TrainingSection';
import { Spacing } from '../../components/theme';
import { Button } from '../../components/ui/Button';
import { useI18n } from '../i18n';
import { useSession } from '../providers/SessionProvider';

export default function SettingsScreen() {
  const { t } = useI18n();
  const { signOut } = useSession();
  return (
    <ScrollView contentContainerStyle={{ gap: Spacing.lg, padding: Spacing.lg }}>
      <LanguageSection />
      <TrainingSection />
      <Button
        label={t('auth.enterBusiness.signOut')}
        look="outline"
        icon="log-out-outline"
        onPress={() => askAndSignOut(signOut)}
      />
    </ScrollView>
  );
}
