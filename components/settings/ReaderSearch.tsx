import { useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useTerminal } from '../../app/context/TerminalContext';
import { useI18n } from '../../app/i18n/I18nContext';
import { showToast } from '../../app/store/toasts';
import type { DiscoveryType } from '../../services/terminal/types';
import { Colors, FontSizes, Spacing } from '../theme';
import { Button } from '../ui/Button';
import { FoundReaders } from './FoundReaders';
import { KindTabs } from './KindTabs';
import { SwitchRow } from './SwitchRow';

const TYPES: readonly DiscoveryType[] = ['internet', 'bluetooth', 'usb'];
const KINDS = {
  internet: {
    tab: 'settings.stripe.internetTab',
    discover: 'settings.stripe.discoverSmart',
    busy: 'settingsTab.discovering',
  },
  bluetooth: {
    tab: 'settings.stripe.bluetoothTab',
    discover: 'settings.stripe.discoverBluetooth',
    busy: 'settingsTab.scanningBluetooth',
  },
  usb: {
    tab: 'settings.stripe.usbTab',
    discover: 'settings.stripe.discoverUsb',
    busy: 'settingsTab.scanningUsb',
  },
} as const;

interface ReaderSearchProps {
  isSimulated: boolean;
  onSimulate: (isSimulated: boolean) => void;
  isConnected: boolean;
}

export function ReaderSearch({ isSimulated, onSimulate, isConnected }: ReaderSearchProps) {
  const { t } = useI18n();
  const { isDiscovering, isConnecting, stripeTestMode, discoverReaders, cancelDiscoverReaders } =
    useTerminal();
  const [kind, setKind] = useState<DiscoveryType>('bluetooth');
  const isBusy = isDiscovering || isConnecting;
  const simulate = (wanted: boolean) => {
    if (!wanted || stripeTestMode) onSimulate(wanted);
    else showToast('info', t('settings.stripe.simulationMode'), t('settingsTab.simulationNeedsTest'));
  };
  const discover = `${t(KINDS[kind].discover)}${isSimulated ? t('settings.stripe.simulatedSuffix') : ''}`;
  return (
    <>
      <KindTabs
        kinds={TYPES.map((key) => ({ key, label: t(KINDS[key].tab) }))}
        chosen={kind}
        disabled={isBusy}
        onChoose={setKind}
      />
      <SwitchRow label={t('settings.stripe.simulationMode')} value={isSimulated} onChange={simulate} />
      <View style={styles.row}>
        <Button
          icon="search"
          label={isDiscovering ? t(KINDS[kind].busy) : discover}
          busy={isDiscovering}
          disabled={isConnecting}
          onPress={() => void discoverReaders(kind, isSimulated)}
          style={styles.discover}
        />
        {isDiscovering ? (
          <Button look="outline" label={t('common.cancel')} onPress={() => void cancelDiscoverReaders()} />
        ) : null}
      </View>
      <Outcome isBluetooth={kind === 'bluetooth'} />
      {isConnected ? null : <FoundReaders />}
    </>
  );
}

/** How the last search or connection goes, or went. */
function Outcome({ isBluetooth }: { isBluetooth: boolean }) {
  const { t } = useI18n();
  const { isConnecting, connectionMessage, error, discoveryNotice } = useTerminal();
  if (!isConnecting) {
    if (error) return <Text style={[styles.text, styles.error]}>{error}</Text>;
    return discoveryNotice ? <Text style={styles.text}>{discoveryNotice}</Text> : null;
  }
  return (
    <View style={styles.row}>
      <ActivityIndicator color={Colors.primary} />
      <View style={styles.texts}>
        <Text style={styles.text}>{connectionMessage || t('settingsTab.pairingReader')}</Text>
        {isBluetooth ? <Text style={styles.text}>{t('settingsTab.pairingHint')}</Text> : null}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md - 4 },
  discover: { flex: 1 },
  texts: { flex: 1 },
  text: { fontSize: FontSizes.sm, lineHeight: 20, color: Colors.gray600 },
  error: { color: Colors.primary },
});
