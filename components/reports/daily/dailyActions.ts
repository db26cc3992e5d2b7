import type { Location } from '../../../app/data/types';
import { translate } from '../../../app/i18n/translate';
import { tellFailure } from '../../../app/services/failure';
import { joined, textField } from '../../../app/shared/fields';
import { showToast } from '../../../app/store/toasts';
import { canWriteFiles, printHtml } from '../../../platform/documents';
import { shareDailySheet } from '../../../services/reports/dailySheet';
import { buildDailyReportHtml } from '../../../services/reports/salesPage';
import { shieldLastTap } from '../../ui/TapGuard';
import type { DailyReport } from './useDailyReport';

/** Where the restaurant is, short enough to stand below its name. */
export function formatAddress(address: Location['address']): string {
  const parts = ['street', 'city', 'state'].map((name) => textField(address, name));
  return (typeof address === 'string' ? address : joined(parts)) || translate('reports.dailyModal.posSystem');
}

export async function printDailyReportFlow(
  { sales, dateLabel }: DailyReport,
  { name, address }: Location,
): Promise<void> {
  // The second tap of a double one would open a second print dialog.
  shieldLastTap();
  try {
    const head = { restaurantName: name, restaurantAddress: formatAddress(address), dateLabel };
    await printHtml(buildDailyReportHtml(sales, head));
  } catch (failure) {
    const title = translate('reports.toasts.printErrorTitle');
    tellFailure(title, failure, 'reports.dailyModal.pdfErrorMsg');
  }
}

export async function exportDailyReportXlsFlow(
  { sales, dateLabel }: DailyReport,
  restaurant: Location,
): Promise<void> {
  try {
    if (!canWriteFiles()) throw new Error(translate('reports.dailyModal.fsUnavailable'));
    if (await shareDailySheet(sales, restaurant, dateLabel)) return;
    const text = translate('reports.dailyModal.shareUnavailableMsg');
    showToast('error', translate('reports.dailyModal.shareUnavailableTitle'), text);
  } catch (failure) {
    const title = translate('reports.dailyModal.exportErrorTitle');
    tellFailure(title, failure, 'reports.dailyModal.exportFailedMsg');
  }
}
