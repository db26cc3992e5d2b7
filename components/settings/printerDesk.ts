import { createStore } from 'zustand/vanilla';
import type { Location } from '../../app/data/types';
import { formatRoleStatic } from '../../app/i18n/formatters';
import { translate } from '../../app/i18n/translate';
import type { FleetDriver } from '../../app/store/drivers/types';
import { showToast } from '../../app/store/toasts';
import { printService } from '../../services/print/PrintService';
import type { DiscoveredPrinter } from '../../services/print/scan';
import { isUsablePort } from '../../services/print/settings';
import type { PrintJobRecord, PrintResult } from '../../services/print/types';
import { readDriverRapport } from './driverRapport';

const USUAL_PORT = 9100;

/** As typed, and stored only by a save or a print. */
export interface PrinterForm {
  ip: string;
  port: string;
  autoPrint: boolean;
  paperWidth: string;
  autoOpenCashDrawer: boolean;
}

interface PrinterDeskState {
  /** Null until it was read. */
  form: PrinterForm | null;
  lastJob: PrintJobRecord | null;
  isTesting: boolean;
  isGeneratingReport: boolean;
  /** In percent; null while nobody looks for printers. */
  scanProgress: number | null;
  found: readonly DiscoveredPrinter[];
}

const kitchenTest = (station: string | undefined) => ({
  orderNumber: 'TEST-KDS',
  fulfillment_type: 'PICKUP',
  customerName: 'Kitchen Printer Test',
  station: station || 'MAIN KITCHEN',
  items: [{ quantity: 1, name: 'Kitchen Printer Connection Test', modifiers: ['ESC/POS Port 9100'] }],
});

/** Stored, it would let every later print fail. */
function refusesPort(form: PrinterForm | null): boolean {
  if (!form || isUsablePort(form.port)) return false;
  showToast('error', translate('common.error'), translate('settingsTab.portRefused'));
  return true;
}

/** Sets up the location's printer and tries it out. */
export class PrinterDesk {
  readonly store = createStore<PrinterDeskState>(() => ({
    form: null,
    lastJob: null,
    isTesting: false,
    isGeneratingReport: false,
    scanProgress: null,
    found: [],
  }));

  readonly load = async (): Promise<PrinterForm> => {
    const { lastPrintedReceipt, port, ...rest } = await printService.getSettings();
    const form = { ...rest, port: String(port) };
    this.store.setState({ form, lastJob: lastPrintedReceipt });
    return form;
  };

  readonly change = (changes: Partial<PrinterForm>): void =>
    this.store.setState(({ form }) => ({ form: form && { ...form, ...changes } }));

  readonly save = async (): Promise<void> => {
    const { form } = this.store.getState();
    if (refusesPort(form)) return;
    const { success } = await printService.saveSettings(form);
    if (!success) {
      showToast('error', translate('common.error'), translate('settings.printer.saveFailedMsg'));
      return;
    }
    // What is stored, since a port may be no number.
    const { ip, port, paperWidth: width } = await this.load();
    const text = ip
      ? translate('settings.printer.savedMsg', { ip, port, width })
      : translate('reports.toasts.printerNotConfigured');
    showToast('success', translate('settings.printer.savedTitle'), text);
  };

  readonly testReceipt = (location: Location | null): Promise<void> =>
    this.test(async () => {
      const result = await printService.testPrint(location);
      this.tell(result, 'receiptPrinted', 'unreachableMsg');
    });

  readonly testKitchenTicket = (location: Location | null): Promise<void> =>
    this.test(async () => {
      const result = await printService.printKitchenTicket(kitchenTest(location?.name), location);
      this.tell(result, 'kitchenPrinted', 'kitchenUnreachableMsg');
    });

  readonly kickCashDrawer = async (): Promise<void> => {
    const result = await printService.openCashDrawer();
    this.tell(result, 'drawerOpened', 'drawerUnreachableMsg', 'drawerUnavailableTitle');
  };

  readonly printDriverRapport = async (driver: FleetDriver, location: Location | null): Promise<void> => {
    if (refusesPort(this.store.getState().form)) return;
    this.store.setState({ isGeneratingReport: true });
    await this.keepForm();
    const rapport = await readDriverRapport(driver, location);
    const result = await printService.printDriverRapport(rapport, location);
    this.store.setState({ isGeneratingReport: false });
    const name = driver.name || formatRoleStatic('driver');
    this.tell(result, 'driverRapportPrinted', 'driverRapportUnavailable', 'unavailableTitle', name);
  };

  private scans = 0;

  /** Resolves to false when there is none. One that was followed by another has nothing to say. */
  readonly scan = async (): Promise<boolean> => {
    this.scans += 1;
    const scan = this.scans;
    // One that was stopped ends only after a while, when another may be running.
    const isLatest = () => scan === this.scans;
    this.store.setState({ scanProgress: 0, found: [] });
    const found = await printService.discoverPrinters(USUAL_PORT, (done, total) => {
      if (!isLatest() || this.store.getState().scanProgress === null) return;
      this.store.setState({ scanProgress: Math.round((done / total) * 100) });
    });
    if (!isLatest()) return true;
    this.store.setState({ scanProgress: null, found });
    return found.length > 0;
  };

  readonly stopScan = (): void => {
    printService.cancelDiscovery();
    this.store.setState({ scanProgress: null });
  };

  readonly pick = ({ ip, port }: DiscoveredPrinter): void => {
    this.change({ ip, port: String(port) });
    this.store.setState({ found: [] });
  };

  private async test(print: () => Promise<void>): Promise<void> {
    if (refusesPort(this.store.getState().form)) return;
    this.store.setState({ isTesting: true });
    await this.keepForm();
    await print();
    this.store.setState({ isTesting: false });
  }

  /** A try would say nothing about settings that only stand on the screen. */
  private async keepForm(): Promise<void> {
    await printService.saveSettings(this.store.getState().form);
  }

  private tell(
    { success, error, job }: PrintResult,
    done: 'receiptPrinted' | 'kitchenPrinted' | 'drawerOpened' | 'driverRapportPrinted',
    failure: 'unreachableMsg' | 'kitchenUnreachableMsg' | 'drawerUnreachableMsg' | 'driverRapportUnavailable',
    failureTitle: 'unavailableTitle' | 'drawerUnavailableTitle' = 'unavailableTitle',
    driver = '',
  ): void {
    if (job) this.store.setState({ lastJob: job });
    if (!success) {
      const reason = error || translate(`settings.printer.${failure}`);
      showToast('error', translate(`settings.printer.${failureTitle}`), reason);
      return;
    }
    const sent = { bytes: job?.byteCount, ip: job?.printerIP, port: job?.printerPort, driver };
    showToast(
      'success',
      translate(`settings.printer.${done}Title`),
      translate(`settings.printer.${done}Msg`, sent),
    );
  }
}
