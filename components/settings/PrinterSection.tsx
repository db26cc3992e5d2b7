import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useI18n } from '../../app/i18n/I18nContext';
import { useTenantScope } from '../../app/providers/TenantScope';
import { Colors, FontSizes, Spacing } from '../theme';
import { BusyCover } from '../ui/BusyCover';
import { Button } from '../ui/Button';
import { TextField } from '../ui/TextField';
import { DriverPicker } from './DriverPicker';
import { KindTabs } from './KindTabs';
import { LastJob } from './LastJob';
import { PrinterDesk, type PrinterForm } from './printerDesk';
import { PrinterSearch } from './PrinterSearch';
import { SettingsSection } from './SettingsSection';
import { SwitchRow } from './SwitchRow';

export function PrinterSection({ onShowReport }: { onShowReport: () => void }) {
  const { t } = useI18n();
  const [desk] = useState(() => new PrinterDesk());
  const form = useStore(desk.store, (state) => state.form);
  const isGeneratingReport = useStore(desk.store, (state) => state.isGeneratingReport);
  useEffect(() => {
    void desk.load();
  }, [desk]);
  return (
    <SettingsSection icon="print-outline" title={t('settings.printer.sectionTitle')}>
      {form ? (
        <>
          <Fields desk={desk} form={form} />
          <Actions desk={desk} onShowReport={onShowReport} />
          <LastJob desk={desk} />
        </>
      ) : null}
      <BusyCover visible={isGeneratingReport} text={t('settings.generatingReport')} />
    </SettingsSection>
  );
}

const PAPER_WIDTHS = [
  { key: '80mm', label: 'settings.printer.paperWidth80' },
  { key: '58mm', label: 'settings.printer.paperWidth58' },
] as const;

function Fields({ desk, form }: { desk: PrinterDesk; form: PrinterForm }) {
  const { t } = useI18n();
  const { ip, port, autoPrint, paperWidth, autoOpenCashDrawer } = form;
  return (
    <>
      <PrinterSearch desk={desk} ip={ip}>
        <TextField
          label={t('settings.printer.portLabel')}
          placeholder="9100"
          inputMode="numeric"
          value={port}
          onChangeText={(text) => desk.change({ port: text })}
          style={styles.port}
        />
      </PrinterSearch>
      <View style={styles.row}>
        <Text style={styles.label}>{t('settings.printer.paperWidth')}</Text>
        <View style={styles.widths}>
          <KindTabs
            kinds={PAPER_WIDTHS.map(({ key, label }) => ({ key, label: t(label) }))}
            chosen={paperWidth}
            onChoose={(width) => desk.change({ paperWidth: width })}
          />
        </View>
      </View>
      <View>
        <SwitchRow
          label={t('settings.printer.autoPrint')}
          value={autoPrint}
          onChange={(value) => desk.change({ autoPrint: value })}
        />
        <SwitchRow
          label={t('settings.printer.autoOpenDrawer')}
          value={autoOpenCashDrawer}
          onChange={(value) => desk.change({ autoOpenCashDrawer: value })}
        />
      </View>
    </>
  );
}

function Actions({ desk, onShowReport }: { desk: PrinterDesk; onShowReport: () => void }) {
  const { t } = useI18n();
  const { activeRestaurant } = useTenantScope();
  const isTesting = useStore(desk.store, (state) => state.isTesting);
  const [isPicking, setIsPicking] = useState(false);
  const button = { look: 'outline', size: 'small', style: styles.button } as const;
  return (
    <View style={styles.row}>
      <Button
        {...button}
        icon="receipt-outline"
        label={t('settings.printer.testReceipt')}
        disabled={isTesting}
        onPress={() => void desk.testReceipt(activeRestaurant)}
      />
      <Button
        {...button}
        icon="restaurant-outline"
        label={t('settings.printer.testKitchenTicket')}
        disabled={isTesting}
        onPress={() => void desk.testKitchenTicket(activeRestaurant)}
      />
      <Button
        {...button}
        icon="cash-outline"
        label={t('settings.printer.kickCashDrawer')}
        onPress={() => void desk.kickCashDrawer()}
      />
      <Button
        {...button}
        icon="bar-chart-outline"
        label={t('settings.printer.shiftReport')}
        onPress={onShowReport}
      />
      <Button
        {...button}
        icon="car-outline"
        label={t('settings.printer.driverRapport')}
        onPress={() => setIsPicking(true)}
      />
      <Button
        size="small"
        icon="save-outline"
        label={t('common.save')}
        onPress={() => void desk.save()}
        style={styles.button}
      />
      <DriverPicker
        visible={isPicking}
        onClose={() => setIsPicking(false)}
        onPick={(driver) => {
          setIsPicking(false);
          void desk.printDriverRapport(driver, activeRestaurant);
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  port: { width: 120 },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.sm },
  label: { flexGrow: 1, fontSize: FontSizes.md, fontWeight: '600', color: Colors.gray800 },
  widths: { width: 320 },
  button: { flexGrow: 1 },
});
