import Ionicons from '@expo/vector-icons/Ionicons';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { useTerminal } from '../../app/context/TerminalContext';
import { useI18n } from '../../app/i18n/I18nContext';
import { tellFailure } from '../../app/services/failure';
import { showToast } from '../../app/store/toasts';
import type { TerminalReader } from '../../platform/readerRecords';
import { formatTerminalReaderModel } from '../../services/terminal/readerModels';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';

export function FoundReaders() {
  const { t } = useI18n();
  const { discoveredReaders: readers, connectReader } = useTerminal();
  if (readers.length === 0) return null;

  const connect = async (reader: TerminalReader) => {
    try {
      const connected = await connectReader(reader);
      if (!connected) return;
      const serial = connected.serialNumber ?? reader.serialNumber;
      const text = t('settings.stripe.connectedToastMsg', { serial });
      showToast('success', t('settings.stripe.connectedToastTitle'), text);
    } catch (error) {
      tellFailure(t('settings.stripe.connectionFailedTitle'), error);
    }
  };
  return (
    <View style={styles.list}>
      <Text style={styles.heading}>{t('settings.stripe.availableReaders')}</Text>
      {readers.map((reader) => (
        <ReaderRow
          key={reader.serialNumber ?? reader.id}
          reader={reader}
          onPress={() => void connect(reader)}
        />
      ))}
    </View>
  );
}

function ReaderRow({ reader, onPress }: { reader: TerminalReader; onPress: () => void }) {
  const { t } = useI18n();
  const { isConnecting, connectingReaderSerial } = useTerminal();
  const { deviceType, serialNumber } = reader;
  const isPairing = isConnecting && connectingReaderSerial === serialNumber;
  return (
    <Pressable
      accessibilityRole="button"
      disabled={isConnecting}
      onPress={onPress}
      style={({ pressed }) => [
        styles.row,
        pressed && styles.pressed,
        isPairing && styles.pairing,
        isConnecting && !isPairing && styles.dimmed,
      ]}
    >
      <Text style={styles.name}>
        {deviceType ? `${formatTerminalReaderModel(reader)} • ${serialNumber}` : serialNumber}
      </Text>
      {isPairing ? (
        <>
          <ActivityIndicator size="small" color={Colors.primary} />
          <Text style={styles.heading}>{t('settingsTab.pairing')}</Text>
        </>
      ) : (
        <Ionicons name="link-outline" size={20} color={Colors.primary} />
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  list: { gap: Spacing.sm },
  heading: { fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray600 },
  row: {
    minHeight: 50,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingHorizontal: Spacing.md - 4,
    borderWidth: 1,
    borderColor: Colors.border,
    borderRadius: BorderRadius.lg,
  },
  pressed: { backgroundColor: Colors.gray50 },
  pairing: { borderColor: Colors.primary, backgroundColor: '#FEF2F2' },
  dimmed: { opacity: 0.5 },
  name: { flex: 1, fontSize: FontSizes.md, fontWeight: '600', color: Colors.gray800 },
});
