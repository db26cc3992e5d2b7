import type { Location } from '../../../app/data/types';
import { translate } from '../../../app/i18n/translate';
import { tellFailure } from '../../../app/services/failure';
import { openAfter } from '../../../app/store/openAfter';
import { showToast } from '../../../app/store/toasts';
import { getCurrentTenantScope } from '../../../app/utils/authStorage';
import type { TranslationKey } from '../../../locales/types';
import { printService } from '../../../services/print/PrintService';
import type { PrintResult } from '../../../services/print/types';
import { runAlone } from './runAlone';
import { setDeskState } from './state';

export async function readPrinter(): Promise<void> {
  const [printerSettings, recentPrintJobs] = await Promise.all([
    printService.getSettings(),
    printService.getRecentPrintJobs(),
  ]);
  setDeskState({ printerSettings, recentPrintJobs });
}

/** Tells what became of a slip, which the print log shows from now on. */
export async function tellPrinted(
  { success, error, job }: PrintResult,
  successTitle: TranslationKey,
): Promise<void> {
  await readPrinter();
  if (success) {
    const sent = {
      bytes: job?.byteCount ?? 0,
      target: job?.target || translate('reports.toasts.lanFallback'),
    };
    showToast('success', translate(successTitle), translate('reports.toasts.sentBytesVia', sent));
  } else {
    const text = error || translate('reports.toasts.printerUnreachableMsg');
    showToast('error', translate('reports.toasts.printFailedTitle'), text);
  }
}

/** Prints one slip at a time, whatever section it is from. */
export async function printSlip(
  print: (restaurant: Location | null) => Promise<PrintResult>,
  successTitle: TranslationKey,
  otherwise: TranslationKey,
  errorTitle: TranslationKey = 'reports.toasts.printFailedTitle',
): Promise<void> {
  const { activeRestaurant } = getCurrentTenantScope();
  const work = async () => tellPrinted(await print(activeRestaurant), successTitle);
  await runAlone('isPrinting', work, [errorTitle, otherwise]);
}

interface SlipText {
  id: string;
  title: string;
  plainTextPreview: string;
}

/** Shows a slip as text. One that could not be read whole would pass for the real one, so it is not shown at all. */
export async function previewSlip(
  layOut: (restaurant: Location | null) => SlipText | Promise<SlipText>,
): Promise<void> {
  const { activeRestaurant } = getCurrentTenantScope();
  const prepare = async () => {
    // The print service knows the paper only then.
    const { ip, port, paperWidth } = await printService.getSettings();
    const slip = await layOut(activeRestaurant);
    const target = ip ? `${ip}:${port}` : translate('reports.toasts.printerNotConfigured');
    const byteCount = slip.plainTextPreview.length;
    return { ...slip, isPreviewOnly: true, paperWidth, target, byteCount };
  };
  try {
    await openAfter(prepare(), (printPreview) => setDeskState({ printPreview }));
  } catch (failure) {
    const title = translate('reports.toasts.previewUnavailableTitle');
    tellFailure(title, failure, 'reports.toasts.previewUnavailableMsg');
  }
}
