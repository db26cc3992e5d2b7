import { translate } from '../../app/i18n/translate';
import { getDeviceAddress } from '../../platform/network';
import { findTcp } from '../../platform/tcp';
import { addJob, describeJob, EMPTY_LOG, readJobLog, writeJobLog, type JobLog } from './jobLog';
import { DRAWER_KICK, INITIALIZE, lineWidthOf, parseMarkupToESCPOS, stripMarkupToPlainText } from './markup';
import { SerialQueue } from './queue';
import { PrinterScan, type DiscoveredPrinter, type ScanProgress } from './scan';
import {
  completeConfiguration,
  currentPrintScope,
  DEFAULT_CONFIGURATION,
  isSameScope,
  readConfiguration,
  writeConfiguration,
  type PrinterSettingsInput,
  type PrintScope,
} from './settings';
import { sendBytes } from './transport';
import type {
  PrintMarkup,
  PrinterConfiguration,
  PrinterSettings,
  PrintJobRecord,
  PrintResult,
} from './types';

/** The printer of one location. A job keeps the one it was accepted for, whatever location is chosen meanwhile. */
export interface LocationPrinter extends PrinterConfiguration {
  scope: PrintScope;
}

interface LocationState {
  printer: LocationPrinter;
  log: JobLog;
}

/** Prints documents on the active location's printer, one after the other, and keeps their log. */
export class JobPrinter {
  private loaded: LocationState | null = null;
  private readonly sends = new SerialQueue();
  private readonly storageAccess = new SerialQueue();
  private readonly scan: PrinterScan;

  constructor(
    private readonly findSockets = findTcp,
    readAddress = getDeviceAddress,
  ) {
    this.scan = new PrinterScan(findSockets, readAddress);
  }

  async initialize(): Promise<void> {
    await this.load();
  }

  /** Ask for it when a print is wanted, and hand it to printMarkup once the document is laid out. */
  async currentPrinter(): Promise<LocationPrinter> {
    return (await this.load()).printer;
  }

  async getSettings(): Promise<PrinterSettings> {
    const { printer, log } = await this.load();
    const { scope: _scope, ...configuration } = printer;
    return { ...configuration, lastPrintedReceipt: log.last };
  }

  loadSettings(): Promise<PrinterSettings> {
    return this.getSettings();
  }

  async getRecentPrintJobs(): Promise<PrintJobRecord[]> {
    return [...(await this.load()).log.recent];
  }

  isConfigured(): boolean {
    return Boolean(this.loaded?.printer.ip.trim());
  }

  getLineWidth(): number {
    return lineWidthOf((this.loaded?.printer ?? DEFAULT_CONFIGURATION).paperWidth);
  }

  /** Takes the settings as one record, or one by one. */
  async saveSettings(
    input: PrinterSettingsInput | string | null,
    port = DEFAULT_CONFIGURATION.port,
    autoPrint = DEFAULT_CONFIGURATION.autoPrint,
    paperWidth = DEFAULT_CONFIGURATION.paperWidth,
    autoOpenCashDrawer = DEFAULT_CONFIGURATION.autoOpenCashDrawer,
  ): Promise<{ success: boolean; error?: string }> {
    const scope = currentPrintScope();
    const before = await this.load();
    const given =
      typeof input === 'object' && input
        ? input
        : { ip: input, port, autoPrint, paperWidth, autoOpenCashDrawer };
    const configuration = completeConfiguration(given, before.printer);
    try {
      await this.storageAccess.enqueue(() => writeConfiguration(scope, configuration));
    } catch (error) {
      return { success: false, error: error instanceof Error ? error.message : String(error) };
    }
    if (isSameScope(scope, currentPrintScope())) {
      this.loaded = { log: (this.loadedFor(scope) ?? before).log, printer: { scope, ...configuration } };
    }
    return { success: true };
  }

  async printMarkup(
    markup: PrintMarkup,
    title = translate('reports.printService.defaultJobTitle'),
    kickDrawer = false,
    acceptedFor?: LocationPrinter,
  ): Promise<PrintResult> {
    const printer = acceptedFor ?? (await this.currentPrinter());
    const width = lineWidthOf(printer.paperWidth);
    const document = parseMarkupToESCPOS(markup, width);
    return this.sendAndRecord(
      printer,
      title,
      stripMarkupToPlainText(markup, width),
      kickDrawer ? DRAWER_KICK + document : document,
    );
  }

  async openCashDrawer(): Promise<PrintResult> {
    return this.sendAndRecord(
      await this.currentPrinter(),
      translate('reports.printService.cashDrawerKickTitle'),
      translate('reports.printService.cashDrawerKickBody'),
      INITIALIZE + DRAWER_KICK,
    );
  }

  async discoverPrinters(
    port = DEFAULT_CONFIGURATION.port,
    onProgress?: ScanProgress,
  ): Promise<DiscoveredPrinter[]> {
    return this.scan.run((await this.currentPrinter()).ip, port, onProgress);
  }

  cancelDiscovery(): void {
    this.scan.cancel();
  }

  resetForScopeChange(): void {
    this.loaded = null;
    this.scan.cancel();
  }

  private async sendAndRecord(
    printer: LocationPrinter,
    title: string,
    plainTextPreview: string,
    byteString: string,
  ): Promise<PrintResult> {
    const outcome = await this.sends.enqueue(() => sendBytes(this.findSockets, printer, byteString));
    const job = describeJob({ title, plainTextPreview, byteString, outcome, printer });
    this.record(printer.scope, job);
    return { success: outcome.sentPhysical, ...outcome, job };
  }

  private record(scope: PrintScope, job: PrintJobRecord): void {
    const state = this.loadedFor(scope);
    if (state) state.log = addJob(state.log, job);
    this.storageAccess
      .enqueue(async () => writeJobLog(scope, addJob(await readJobLog(scope), job)))
      // A full store must not make a printed receipt look like a failure.
      .catch(() => {});
  }

  private loadedFor(scope: PrintScope): LocationState | null {
    return this.loaded && isSameScope(this.loaded.printer.scope, scope) ? this.loaded : null;
  }

  private async load(): Promise<LocationState> {
    const scope = currentPrintScope();
    const known = this.loadedFor(scope);
    if (known) return known;
    return (
      this.storageAccess
        .enqueue(async () => {
          const [configuration, log] = await Promise.all([readConfiguration(scope), readJobLog(scope)]);
          const state = this.loadedFor(scope) ?? { printer: { scope, ...configuration }, log };
          if (isSameScope(scope, currentPrintScope())) this.loaded = state;
          return state;
        })
        // Not kept: the next print reads again instead of going without a printer for the whole shift.
        .catch(() => ({ printer: { scope, ...DEFAULT_CONFIGURATION }, log: EMPTY_LOG }))
    );
  }
}
