import { fetchOpenDriverShifts } from '../../../app/data/driversRepo';
import {
  closeOrdersByIds,
  type CloseShiftOrder,
  type CloseShiftPreview,
  fetchCloseShiftPreview,
} from '../../../app/data/ordersRepo';
import type { DriverShift, Id, Location } from '../../../app/data/types';
import type { Translate } from '../../../app/i18n/translate';
import { tellFailure } from '../../../app/services/failure';
import { showNextToast, showToast } from '../../../app/store/toasts';
import { useOrderStore } from '../../../app/store/useOrderStore';
import { getBusinessDayBounds } from '../../../app/utils/businessDay';
import { formatUsDate } from '../../../app/utils/money';
import { getActiveStoreTimeZone } from '../../../app/utils/storeTimeZone';
import { type PrintResult, printService } from '../../../services/print/PrintService';
import type { RestaurantRecord } from '../../../services/print/restaurantHeader';
import {
  type ReportDateRange,
  resolveClosedOrdersDateRange,
  resolveReportDateRange,
} from '../../../services/reportRules';
import { type RangeCache, readSales } from '../desk/loadSection';
import type { SectionKey } from '../desk/state';

interface Opening {
  activeRestaurant: Location | null;
  setCloseShiftPreview: (preview: CloseShiftPreview | null) => void;
  setCloseShiftOpenDrivers: (shifts: DriverShift[]) => void;
  setCloseShiftLoading: (isLoading: boolean) => void;
  setCloseShiftModalVisible: (isVisible: boolean) => void;
  t: Translate;
}

/**
 * Opens the dialog and reads what it offers: the unclosed orders from before this business day, and who still drives.
 * At one in the morning the evening's guests have yet to pay.
 */
export async function openCloseShiftFlow({
  activeRestaurant,
  setCloseShiftPreview,
  setCloseShiftOpenDrivers,
  setCloseShiftLoading,
  setCloseShiftModalVisible,
  t,
}: Opening): Promise<void> {
  if (!activeRestaurant) return;
  const { business_id: businessId, id: locationId } = activeRestaurant;
  const { startIso } = getBusinessDayBounds(activeRestaurant);
  setCloseShiftPreview(null);
  setCloseShiftOpenDrivers([]);
  setCloseShiftLoading(true);
  setCloseShiftModalVisible(true);
  try {
    const [preview, shifts] = await Promise.all([
      fetchCloseShiftPreview({ businessId, locationId, todayStartIso: startIso }),
      fetchOpenDriverShifts(businessId, locationId),
    ]);
    setCloseShiftPreview(preview);
    setCloseShiftOpenDrivers(shifts);
  } catch (failure) {
    setCloseShiftModalVisible(false);
    tellFailure(
      t('reports.toasts.closeShiftAuditFailedTitle'),
      failure,
      'reports.toasts.closeShiftAuditFailedMsg',
    );
  } finally {
    setCloseShiftLoading(false);
  }
}

interface SummaryPrinting {
  restaurantInfo: RestaurantRecord;
  handleThermalPrintResult: (result: PrintResult, successTitle?: string) => Promise<void>;
  t: Translate;
}

/** The sales of all the days that the closed orders are from. */
async function printSummaryOfDays(
  orders: readonly CloseShiftOrder[],
  location: Location,
  { restaurantInfo, handleThermalPrintResult, t }: SummaryPrinting,
): Promise<void> {
  const timeZone = getActiveStoreTimeZone(location);
  const yesterday = resolveReportDateRange('yesterday', null, null, timeZone);
  const days = resolveClosedOrdersDateRange(orders, yesterday, timeZone) ?? yesterday;
  const { startDate, endDate, startIso, endIso } = days;
  const isYesterday = startIso === yesterday.startIso && endIso === yesterday.endIso;
  const dates = [...new Set([startDate, endDate].map((date) => formatUsDate(date, timeZone)))];
  const periodLabel = isYesterday ? yesterday.label : dates.join(' - ');

  const report = await readSales(location.id, { startIso, endIso, periodLabel, timeZone });
  const result = await printService.printReportMarkup(report, restaurantInfo);
  await handleThermalPrintResult(result, t('reports.toasts.shiftSummaryPrinted'));
}

interface Confirming extends SummaryPrinting {
  /** All that the dialog offered, when none are named. */
  orderIds?: readonly Id[] | null;
  printSummary?: boolean;
  activeRestaurant: Location | null;
  closeShiftSubmitting: boolean;
  closeShiftPreview: CloseShiftPreview | null;
  rangeCacheRef: { current: RangeCache };
  loadSectionData: (section: SectionKey, range: ReportDateRange) => Promise<void>;
  activeSection: SectionKey;
  activeDateRange: ReportDateRange;
  setCloseShiftSubmitting: (isSubmitting: boolean) => void;
  setCloseShiftModalVisible: (isVisible: boolean) => void;
  setCloseShiftPreview: (preview: CloseShiftPreview | null) => void;
}

export async function confirmCloseShiftFlow(record: Confirming): Promise<void> {
  const { orderIds, printSummary, activeRestaurant, closeShiftSubmitting, closeShiftPreview, t } = record;
  if (!activeRestaurant || closeShiftSubmitting || !closeShiftPreview) return;
  const wanted = orderIds && new Set(orderIds.map(Number));
  const orders = closeShiftPreview.eligibleOrders.filter(({ id }) => wanted?.has(id) ?? true);
  if (orders.length === 0) return;

  record.setCloseShiftSubmitting(true);
  try {
    const { business_id: businessId, id: locationId } = activeRestaurant;
    const ids = orders.map(({ id }) => id);
    const { closedCount } = await closeOrdersByIds({ businessId, locationId, orderIds: ids });
    record.rangeCacheRef.current.clear();
    await Promise.all([
      record.loadSectionData(record.activeSection, record.activeDateRange),
      useOrderStore.getState().refreshOrders(businessId, locationId),
    ]);
    if (printSummary) {
      await printSummaryOfDays(orders, activeRestaurant, record).catch((failure: unknown) =>
        tellFailure(t('reports.toasts.printFailedTitle'), failure, 'reports.toasts.printShiftErrorMsg'),
      );
    }
    record.setCloseShiftModalVisible(false);
    record.setCloseShiftPreview(null);
    const outcome = t('reports.toasts.shiftClosedMsg', { count: closedCount });
    // The outcome of the print is to be read first.
    const show = printSummary ? showNextToast : showToast;
    show('success', t('reports.toasts.shiftClosedTitle'), outcome);
  } catch (failure) {
    tellFailure(t('reports.toasts.closeShiftFailedTitle'), failure, 'reports.toasts.closeShiftFailedMsg');
  } finally {
    record.setCloseShiftSubmitting(false);
  }
}
