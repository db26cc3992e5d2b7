import { View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { CardReader } from './CardReader';
import { PaymentMode } from './PaymentMode';
import { SettingsSection } from './SettingsSection';
import { SwitchRow } from './SwitchRow';
import { useTerminalPreferences } from './terminalPreferences';

/** How cards are taken, and what this device does on its own. */
export function TerminalSection() {
  const { t } = useI18n();
  const { isSimulationMode, soundEnabled, notificationsEnabled, autoRefresh, save } =
    useTerminalPreferences();
  return (
    <SettingsSection icon="settings-outline" title={t('settings.terminal.sectionTitle')}>
      <PaymentMode />
      <CardReader
        isSimulated={isSimulationMode}
        onSimulate={(isSimulated) => save({ isSimulationMode: isSimulated })}
      />
      <View>
        <SwitchRow
          icon="volume-high-outline"
          label={t('settings.terminal.soundEffects')}
          value={soundEnabled}
          onChange={(value) => save({ soundEnabled: value })}
        />
        <SwitchRow
          icon="notifications-outline"
          label={t('settings.terminal.notifications')}
          value={notificationsEnabled}
          onChange={(value) => save({ notificationsEnabled: value })}
        />
        <SwitchRow
          icon="sync-outline"
          label={t('settings.terminal.autoRefreshOrders')}
          value={autoRefresh}
          onChange={(value) => save({ autoRefresh: value })}
        />
      </View>
    </SettingsSection>
  );
}
