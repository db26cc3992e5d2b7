import { fetchOpenDriverShifts } from '../../../app/data/drivers/shifts';
import {
  closeOrdersByIds,
  type CloseShiftOrder,
  fetchCloseShiftPreview,
} from '../../../app/data/orders/shiftClose';
import { translate } from '../../../app/i18n/translate';
import { tellFailure } from '../../../app/services/failure';
import { showNextToast, showToast } from '../../../app/store/toasts';
import { useOrderStore } from '../../../app/store/useOrderStore';
import { getCurrentTenantScope } from '../../../app/utils/authStorage';
import { getBusinessDayBounds } from '../../../app/utils/businessDay';
import { formatUsDate } from '../../../app/utils/money';
import { printService } from '../../../services/print/PrintService';
import { resolveReportDateRange } from '../../../services/reportRules';
import { readSales, reload } from '../desk/loadSection';
import { tellPrinted } from '../desk/printing';
import { runAlone } from '../desk/runAlone';
import { setDeskState, setterOfVisit, useDeskState } from '../desk/state';

/**
 * Opens the dialog and reads what it offers: the unclosed orders from before this business day, and who still drives.
 * At one in the morning the evening's guests have yet to pay.
 */
export async function openCloseShiftFlow(): Promise<void> {
  try {
    await offerOrders(setterOfVisit());
  } catch (failure) {
    const title = translate('reports.toasts.closeShiftAuditFailedTitle');
    tellFailure(title, failure, 'reports.toasts.closeShiftAuditFailedMsg');
  }
}

/** Without a list to choose from, the dialog closes. */
async function offerOrders(setState: ReturnType<typeof setterOfVisit>): Promise<void> {
  const { startIso: todayStartIso } = getBusinessDayBounds(getCurrentTenantScope().activeRestaurant);
  // Closed and opened anew, the dialog may have a list already, from which staff choose.
  const isListed = () => useDeskState.getState().closeShiftOffer !== null;
  setState({ isCloseShiftOpen: true, closeShiftOffer: null });
  try {
    const [preview, openShifts] = await Promise.all([
      fetchCloseShiftPreview({ todayStartIso }),
      fetchOpenDriverShifts(),
    ]);
    if (!isListed()) setState({ closeShiftOffer: { preview, openShifts } });
  } catch (failure) {
    if (isListed()) return;
    setState({ isCloseShiftOpen: false });
    throw failure;
  }
}

/** The sales of all the business days that the closed orders are from. */
async function printSummaryOfDays(orders: readonly CloseShiftOrder[]): Promise<void> {
  const { activeRestaurant } = getCurrentTenantScope();
  const days = orders
    .map((order) => getBusinessDayBounds(activeRestaurant, order.created_at))
    .toSorted((a, b) => a.startMs - b.startMs);
  const [{ startDate, startIso }, { startDate: lastDate, endIso }] = [days[0], days[days.length - 1]];
  const dates = [...new Set([startDate, lastDate].map((date) => formatUsDate(date)))].join(' - ');
  const yesterday = resolveReportDateRange('yesterday');
  const label = dates === formatUsDate(yesterday.startDate) ? yesterday.label : dates;

  const sales = await readSales({ startIso, endIso, label });
  const result = await printService.printReportMarkup(sales, activeRestaurant);
  await tellPrinted(result, 'reports.toasts.shiftSummaryPrinted');
}

/** Closes those of the offered orders that somebody chose. */
export async function confirmCloseShiftFlow(
  chosen: ReadonlySet<number>,
  printSummary: boolean,
): Promise<void> {
  const offered = useDeskState.getState().closeShiftOffer?.preview.eligibleOrders ?? [];
  const orders = offered.filter(({ id }) => chosen.has(id));
  if (orders.length === 0) return;
  const setState = setterOfVisit();
  const close = async () => {
    const { closedCount: count } = await closeOrdersByIds({ orderIds: orders.map(({ id }) => id) }).catch(
      (failure: unknown) => {
        // Some may be closed, or all of them when only the answer got lost: the list shows which ones are left.
        offerOrders(setState).catch(() => {});
        throw failure;
      },
    );
    setDeskState({ known: {} });
    const { businessId, locationId } = getCurrentTenantScope();
    await Promise.all([reload(), useOrderStore.getState().refreshOrders(businessId, locationId)]);
    if (printSummary) {
      const title = translate('reports.toasts.printFailedTitle');
      await printSummaryOfDays(orders).catch((failure: unknown) =>
        tellFailure(title, failure, 'reports.toasts.printShiftErrorMsg'),
      );
    }
    setDeskState({ isCloseShiftOpen: false });
    // The outcome of the print is to be read first.
    const tell = printSummary ? showNextToast : showToast;
    const text = translate('reports.toasts.shiftClosedMsg', { count });
    tell('success', translate('reports.toasts.shiftClosedTitle'), text);
  };
  await runAlone('isClosingShift', close, [
    'reports.toasts.closeShiftFailedTitle',
    'reports.toasts.closeShiftFailedMsg',
  ]);
}
