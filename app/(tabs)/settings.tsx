import { askAndSignOut } from '../../components/auth/signOut';
import { TabPlaceholder } from '../../components/shell/TabPlaceholder';
import { Button } from '../../components/ui/Button';
import { useI18n } from '../i18n';
import { useSession } from '../providers/SessionProvider';

export default function SettingsScreen() {
  const { t } = useI18n();
  const { signOut } = useSession();
  return (
    <TabPlaceholder name="settings">
      <Button
        label={t('auth.enterBusiness.signOut')}
        look="outline"
        icon="log-out-outline"
        onPress={() => askAndSignOut(signOut)}
      />
    </TabPlaceholder>
  );
}
