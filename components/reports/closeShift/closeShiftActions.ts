import { fetchOpenDriverShifts } from '../../../app/data/drivers/shifts';
import {
  closeOrdersByIds,
  type CloseShiftOrder,
  fetchCloseShiftPreview,
} from '../../../app/data/orders/shiftClose';
import { translate } from '../../../app/i18n/translate';
import { tellFailure } from '../../../app/services/failure';
import { resolveClosedOrdersDateRange } from '../../../app/shared/salesReport/closedRange';
import { showNextToast, showToast } from '../../../app/store/toasts';
import { useOrderStore } from '../../../app/store/useOrderStore';
import { getCurrentTenantScope } from '../../../app/utils/authStorage';
import { getBusinessDayBounds } from '../../../app/utils/businessDay';
import { formatUsDate } from '../../../app/utils/money';
import { getActiveStoreTimeZone } from '../../../app/utils/storeTimeZone';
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
  const { startIso: todayStartIso } = getBusinessDayBounds(getCurrentTenantScope().activeRestaurant);
  const setState = setterOfVisit();
  setState({ isCloseShiftOpen: true, closeShiftOffer: null });
  try {
    const [preview, openShifts] = await Promise.all([
      fetchCloseShiftPreview({ todayStartIso }),
      fetchOpenDriverShifts(),
    ]);
    setState({ closeShiftOffer: { preview, openShifts } });
  } catch (failure) {
    setState({ isCloseShiftOpen: false });
    const title = translate('reports.toasts.closeShiftAuditFailedTitle');
    tellFailure(title, failure, 'reports.toasts.closeShiftAuditFailedMsg');
  }
}

/** The sales of all the days that the closed orders are from. */
async function printSummaryOfDays(orders: readonly CloseShiftOrder[]): Promise<void> {
  const yesterday = resolveReportDateRange('yesterday');
  const days = resolveClosedOrdersDateRange(orders, yesterday, getActiveStoreTimeZone()) ?? yesterday;
  const { startDate, endDate, startIso, endIso } = days;
  const isYesterday = startIso === yesterday.startIso && endIso === yesterday.endIso;
  const dates = [...new Set([startDate, endDate].map((date) => formatUsDate(date)))];
  const label = isYesterday ? yesterday.label : dates.join(' - ');

  const sales = await readSales({ startIso, endIso, label });
  const { activeRestaurant } = getCurrentTenantScope();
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
  const close = async () => {
    const { closedCount: count } = await closeOrdersByIds({ orderIds: orders.map(({ id }) => id) });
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
