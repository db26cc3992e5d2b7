import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { useTerminal } from '../../app/context/TerminalContext';
import { useI18n } from '../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import { Button } from '../ui/Button';
import { Notice } from '../ui/Notice';
import { ConnectedReader } from './ConnectedReader';
import { ProgressBar } from './ProgressBar';
import { ReaderSearch } from './ReaderSearch';
import { AMBER, GREEN } from './tones';

interface CardReaderProps {
  /** Searches find simulated readers only. */
  isSimulated: boolean;
  onSimulate: (isSimulated: boolean) => void;
}

/** The reader that guests hold their cards to: found here, and then there for every tab. */
export function CardReader(simulation: CardReaderProps) {
  const { t } = useI18n();
  const { connectionStatus, connectedReader, terminalDisplayMessage, isUpdatingReader } = useTerminal();
  const isConnected = connectionStatus === 'connected';
  return (
    <View style={styles.card}>
      <View style={styles.header}>
        <Text style={styles.title}>{t('settings.stripe.readerConnectionTitle')}</Text>
        <Status />
      </View>
      {terminalDisplayMessage ? <Notice text={terminalDisplayMessage} /> : null}
      {isUpdatingReader ? <UpdateProgress /> : null}
      {isConnected && connectedReader ? (
        <ConnectedReader reader={connectedReader} />
      ) : (
        <ReaderSearch {...simulation} isConnected={isConnected} />
      )}
    </View>
  );
}

function Status() {
  const { t } = useI18n();
  const { connectionStatus, isConnecting, connectionMessage } = useTerminal();
  const [color, status] =
    connectionStatus === 'connected'
      ? [GREEN.strong, t('settings.stripe.statusConnected')]
      : isConnecting
        ? [AMBER.strong, connectionMessage || t('settings.stripe.statusConnecting')]
        : [Colors.gray500, t('settings.stripe.statusDisconnected')];
  return (
    <View style={styles.status}>
      <Ionicons name="hardware-chip-outline" size={17} color={color} />
      <Text style={[styles.statusText, { color }]}>{t('settings.stripe.statusLabel', { status })}</Text>
    </View>
  );
}

function UpdateProgress() {
  const { t } = useI18n();
  const { updateProgress, cancelReaderUpdate } = useTerminal();
  const percent = Math.round(updateProgress * 100);
  return (
    <View style={styles.update}>
      <Text style={styles.updateText}>⚡ {t('settings.stripe.updatingFirmware')}</Text>
      <ProgressBar percent={percent} color={AMBER.strong} />
      <View style={styles.header}>
        <Text style={styles.updateText}>{percent}%</Text>
        <Button
          size="small"
          look="outline"
          label={t('settings.stripe.cancelUpdateBtn')}
          onPress={() => void cancelReaderUpdate()}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: Spacing.md - 4,
    padding: Spacing.md - 4,
    borderWidth: 1,
    borderColor: Colors.border,
    borderRadius: BorderRadius.lg,
  },
  header: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.sm },
  title: { flexGrow: 1, fontSize: FontSizes.md, fontWeight: '700', color: Colors.gray900 },
  status: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 5 },
  statusText: { flexShrink: 1, fontSize: FontSizes.sm, fontWeight: '600' },
  update: {
    gap: Spacing.sm,
    padding: Spacing.md - 4,
    borderWidth: 1,
    borderColor: AMBER.border,
    borderRadius: BorderRadius.lg,
    backgroundColor: AMBER.faint,
  },
  updateText: { flexGrow: 1, fontSize: FontSizes.sm, fontWeight: '600', color: AMBER.strong },
});
