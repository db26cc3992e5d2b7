import type { Location } from '../../../app/data/types';
import type { Translate } from '../../../app/i18n/translate';
import { tellFailure } from '../../../app/services/failure';
import { at, joined, textField } from '../../../app/shared/fields';
import type { UnifiedSalesReport } from '../../../app/shared/salesReport';
import { showToast } from '../../../app/store/toasts';
import { canWriteFiles, printHtml } from '../../../platform/documents';
import { buildDailyReportHtml, shareDailySheet } from '../../../services/reportDocuments';

interface DailyDocument {
  unifiedReport: UnifiedSalesReport | null;
  restaurant: Pick<Location, 'name' | 'address'> | null;
  dateLabel: string;
  t: Translate;
}

/** Where the restaurant is, short enough to stand below its name. */
export function formatAddress(address: unknown, t: Translate): string {
  const parts = ['street', 'city', 'state'].map((name) => textField(address, name));
  return (typeof address === 'string' ? address : joined(parts)) || t('reports.dailyModal.posSystem');
}

export async function printDailyReportFlow({
  unifiedReport,
  restaurant,
  dateLabel,
  t,
}: DailyDocument): Promise<void> {
  if (!unifiedReport) return;
  try {
    const head = {
      restaurantName: restaurant?.name,
      restaurantAddress: formatAddress(at(restaurant, 'address'), t),
      dateLabel,
    };
    await printHtml(buildDailyReportHtml(unifiedReport, head));
  } catch (failure) {
    tellFailure(t('reports.toasts.printErrorTitle'), failure, 'reports.dailyModal.pdfErrorMsg');
  }
}

export async function exportDailyReportXlsFlow({
  unifiedReport,
  restaurant,
  dateLabel,
  t,
}: DailyDocument): Promise<void> {
  if (!unifiedReport) return;
  try {
    if (!canWriteFiles()) throw new Error(t('reports.dailyModal.fsUnavailable'));
    if (await shareDailySheet(unifiedReport, restaurant, dateLabel)) return;
    const text = t('reports.dailyModal.shareUnavailableMsg');
    showToast('error', t('reports.dailyModal.shareUnavailableTitle'), text);
  } catch (failure) {
    tellFailure(t('reports.dailyModal.exportErrorTitle'), failure, 'reports.dailyModal.exportFailedMsg');
  }
}
