import { translate, type Translate } from '../../../app/i18n/translate';
import { tellFailure } from '../../../app/services/failure';
import { showToast } from '../../../app/store/toasts';
import type { TranslationKey } from '../../../locales/types';
import {
  type PrinterSettings,
  type PrintJobRecord,
  type PrintResult,
  printService,
} from '../../../services/print/PrintService';

interface PrinterMetaSetters {
  setPrinterSettings: (settings: PrinterSettings) => void;
  setRecentPrintJobs: (jobs: PrintJobRecord[]) => void;
}

export async function loadReportsPrinterMetaFlow({
  setPrinterSettings,
  setRecentPrintJobs,
}: PrinterMetaSetters): Promise<void> {
  const [settings, jobs] = await Promise.all([printService.getSettings(), printService.getRecentPrintJobs()]);
  setPrinterSettings(settings);
  setRecentPrintJobs(jobs);
}

export async function syncReportsPrintLogFlow(
  setRecentPrintJobs: PrinterMetaSetters['setRecentPrintJobs'],
): Promise<void> {
  setRecentPrintJobs(await printService.getRecentPrintJobs());
}

/** Tells what became of a slip. */
export function reportPrintResult({ success, error, job }: PrintResult, successTitle?: string): void {
  if (!success) {
    showToast(
      'error',
      translate('reports.toasts.printFailedTitle'),
      error || translate('reports.toasts.printerUnreachableMsg'),
    );
    return;
  }
  const sent = { bytes: job?.byteCount ?? 0, target: job?.target || translate('reports.toasts.lanFallback') };
  showToast(
    'success',
    successTitle || translate('reports.toasts.sentToPrinterTitle'),
    translate('reports.toasts.sentBytesVia', sent),
  );
}

/** What every flow that prints a slip needs of the tab: one slip at a time. */
export interface SlipPrinting {
  isPrinting: boolean;
  setIsPrinting: (isPrinting: boolean) => void;
  handleThermalPrintResult: (result: PrintResult, successTitle?: string) => Promise<void>;
  t: Translate;
}

interface Slip {
  print: () => Promise<PrintResult>;
  successTitle: string;
  errorTitle?: string;
  /** For a failure without words. */
  errorText: TranslationKey;
}

export async function printSlip(
  { isPrinting, setIsPrinting, handleThermalPrintResult, t }: SlipPrinting,
  { print, successTitle, errorTitle = t('reports.toasts.printFailedTitle'), errorText }: Slip,
): Promise<void> {
  if (isPrinting) return;
  setIsPrinting(true);
  try {
    await handleThermalPrintResult(await print(), successTitle);
  } catch (failure) {
    tellFailure(errorTitle, failure, errorText);
  } finally {
    setIsPrinting(false);
  }
}

export interface SlipText {
  id: string;
  title: string;
  plainTextPreview: string;
}

export interface SlipPreviewing {
  showPrintPreview: (slip: SlipText) => void;
  t: Translate;
}

/** Shows a slip as text. One that could not be read whole would pass for the real one, so it is not shown at all. */
export async function previewSlip(
  { showPrintPreview, t }: SlipPreviewing,
  layOut: () => SlipText | Promise<SlipText>,
): Promise<void> {
  try {
    // The print service knows the paper only then.
    await printService.initialize();
    showPrintPreview(await layOut());
  } catch (failure) {
    tellFailure(t('reports.toasts.previewUnavailableTitle'), failure, 'reports.toasts.previewUnavailableMsg');
  }
}
