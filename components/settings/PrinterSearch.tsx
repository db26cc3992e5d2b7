import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useAlert } from '../../app/context/AlertContext';
import { useI18n } from '../../app/i18n/I18nContext';
import { showToast } from '../../app/store/toasts';
import type { DiscoveredPrinter } from '../../services/print/scan';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import { Button } from '../ui/Button';
import { TextField } from '../ui/TextField';
import type { PrinterDesk } from './printerDesk';
import { ProgressBar } from './ProgressBar';

interface PrinterSearchProps {
  desk: PrinterDesk;
  ip: string;
  /** Stands beside the address. */
  children: ReactNode;
}

/** The printer's address, typed or found in the network. */
export function PrinterSearch({ desk, ip, children }: PrinterSearchProps) {
  const { t } = useI18n();
  const { showAlert } = useAlert();
  const { scanProgress, found } = useStore(desk.store);
  const isScanning = scanProgress !== null;
  const scan = async () => {
    if (await desk.scan()) return;
    // No dialog: who searched may be at another tab by now.
    showToast('info', t('settings.printer.noPrintersFoundTitle'), t('settings.printer.noPrintersFoundMsg'));
  };
  const pick = (printer: DiscoveredPrinter) => {
    desk.pick(printer);
    const { ip: address, port } = printer;
    const text = t('settings.printer.printerSelectedMsg', { ip: address, port });
    showAlert(t('settings.printer.printerSelectedTitle'), text);
  };
  return (
    <>
      <View style={styles.row}>
        <TextField
          label={t('settings.printer.ipLabel')}
          placeholder="192.168.1.100"
          inputMode="decimal"
          autoCapitalize="none"
          autoCorrect={false}
          value={ip}
          onChangeText={(text) => desk.change({ ip: text })}
          style={styles.address}
        />
        {children}
        {isScanning ? (
          <Button look="danger" icon="stop" label={t('settings.printer.stopScan')} onPress={desk.stopScan} />
        ) : (
          <Button
            look="outline"
            icon="search"
            label={t('settings.printer.scan')}
            onPress={() => void scan()}
          />
        )}
      </View>
      {isScanning ? (
        <View style={styles.progress}>
          <ProgressBar percent={scanProgress} />
          <Text style={styles.small}>
            {t('settings.printer.scanningProgress', { progress: scanProgress })}
          </Text>
        </View>
      ) : null}
      {found.length > 0 ? (
        <View style={styles.found}>
          <Text style={styles.small}>{t('settings.printer.foundPrinters', { count: found.length })}</Text>
          {found.map((printer) => (
            <Pressable
              key={printer.ip}
              accessibilityRole="button"
              onPress={() => pick(printer)}
              style={({ pressed }) => [
                styles.printer,
                printer.ip === ip && styles.present,
                pressed && styles.pressed,
              ]}
            >
              <Ionicons name="print-outline" size={20} color={Colors.gray500} />
              <Text style={styles.name}>{printer.ip}</Text>
              <Text style={styles.small}>{t('settings.printer.portValue', { port: printer.port })}</Text>
              <Ionicons name="chevron-forward" size={20} color={Colors.gray400} />
            </Pressable>
          ))}
        </View>
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: Spacing.sm },
  address: { minWidth: 220, flex: 1 },
  progress: { gap: 6 },
  small: { fontSize: FontSizes.sm, color: Colors.gray600 },
  found: { gap: Spacing.sm },
  printer: {
    minHeight: 50,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingHorizontal: Spacing.md - 4,
    borderWidth: 1.5,
    borderColor: Colors.border,
    borderRadius: BorderRadius.lg,
  },
  present: { borderColor: Colors.primary },
  pressed: { backgroundColor: Colors.gray50 },
  name: { flex: 1, fontSize: FontSizes.md, fontWeight: '600', color: Colors.gray900 },
});
