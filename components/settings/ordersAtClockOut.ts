import { getCurrentLanguage } from '../../app/i18n/activeLanguage';
import { formatOrderStatusStatic } from '../../app/i18n/formatters';
import { labelled } from '../../app/i18n/labelled';
import { sampleOf } from '../../app/i18n/sampleOf';
import { translate } from '../../app/i18n/translate';
import type { EndedShift } from '../../app/services/workHoursService';
import { formatOrderCode } from '../../app/shared/formatters';
import { showToast } from '../../app/store/toasts';

const READ_MS = 6000;
const LISTED_ORDERS = 8;

/** "2 Pending, 1 Ready"; in other languages the number would ask for another form of the word: "Listo: 19". */
export function countStatuses(statuses: readonly string[]): string {
  const counts = new Map<string, number>();
  for (const status of statuses) counts.set(status, (counts.get(status) ?? 0) + 1);
  const isEnglish = getCurrentLanguage() === 'en';
  return Array.from(counts, ([status, count]) => {
    const name = formatOrderStatusStatic(status);
    return isEnglish ? `${count} ${name}` : labelled(name, count);
  }).join(', ');
}

/** What became of the orders that were open when somebody went home. */
export function tellAboutOrders(
  { openOrderCount: openCount, heldOrders }: EndedShift,
  wantedAllDone: boolean,
): void {
  if (openCount === null) {
    showToast(
      'error',
      translate('settingsTab.ordersNotClosed'),
      translate('settingsTab.checkOrders'),
      READ_MS,
    );
  } else if (wantedAllDone && openCount > 0) {
    const title = translate('settingsTab.ordersStayOpen', { count: openCount });
    if (heldOrders.length === 0) {
      showToast('info', title, translate('settingsTab.whyOrdersStay'), READ_MS);
      return;
    }
    const codes = sampleOf(
      heldOrders.map((order) => formatOrderCode(order)),
      LISTED_ORDERS,
      translate,
    );
    const others = heldOrders.length < openCount ? ` ${translate('settingsTab.whyOthersStay')}` : '';
    showToast('info', title, translate('settingsTab.cardsHeld', { codes }) + others, 2 * READ_MS);
  }
}
