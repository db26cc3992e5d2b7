import { createStore } from 'zustand/vanilla';
import type { OpenOrderSummary } from '../../app/data/orders/clockOut';
import { fetchLocationById } from '../../app/data/restaurant/locations';
import type { Id, Location, WorkShift } from '../../app/data/types';
import { translate } from '../../app/i18n/translate';
import { sentenceOf, tellFailure } from '../../app/services/failure';
import { workHoursService } from '../../app/services/workHoursService';
import { openAfter } from '../../app/store/openAfter';
import { showNextToast, showToast } from '../../app/store/toasts';
import { getCurrentTenantScope } from '../../app/utils/authStorage';
import { getBusinessDayBounds } from '../../app/utils/businessDay';
import { keepAsking } from '../../app/utils/keepAsking';
import { formatUsDate } from '../../app/utils/money';
import { showNativeAlert } from '../../platform/alert';
import { inTime } from '../../platform/timeLimit';
import { printService } from '../../services/print/PrintService';
import { reportService } from '../../services/ReportService';
import { countStatuses, tellAboutOrders } from './ordersAtClockOut';

interface TimeClockState {
  /** The open one; undefined while nobody knows whether there is one. */
  shift: WorkShift | null | undefined;
  /** Of this week, such as "12.50"; null until they are known. */
  weeklyHours: string | null;
  recentShifts: readonly WorkShift[];
  isLoading: boolean;
  /** Something of the above could not be read. */
  hasFailed: boolean;
  /** From the tap until the shift has begun or ended, questions included. */
  isBusy: boolean;
}

/** Nobody who goes home waits longer for a network that hangs. */
const ASKING_MS = 4000;

/** The work hours of whoever is signed in. */
export class TimeClock {
  readonly store = createStore<TimeClockState>(() => ({
    shift: undefined,
    weeklyHours: null,
    recentShifts: [],
    isLoading: true,
    hasFailed: false,
    isBusy: false,
  }));

  constructor(
    private readonly userId: string,
    private readonly onClockedOut: () => void,
  ) {}

  private loads = 0;

  /** Resolves after the first try. What could not be read then is asked for again, until it comes or somebody leaves. */
  readonly load = async (): Promise<void> => {
    this.loads += 1;
    const load = this.loads;
    await keepAsking(() => this.read(() => load === this.loads));
  };

  readonly leave = (): void => {
    this.loads += 1;
  };

  /** Answers whether nothing is left to ask for. */
  private async read(isWanted: () => boolean): Promise<boolean> {
    if (!isWanted()) return true;
    const [shift, week, recentShifts] = await Promise.all([
      workHoursService.getActiveShift(this.userId).catch(() => undefined),
      workHoursService.getWeeklyHours(this.userId).catch(() => undefined),
      workHoursService.getRecentShifts(this.userId).catch(() => undefined),
    ]);
    if (!isWanted()) return true;
    const hasFailed = [shift, week, recentShifts].includes(undefined);
    this.store.setState((before) => ({
      // One may have begun since there was none.
      shift: shift === undefined ? (before.shift ?? undefined) : shift,
      weeklyHours: week?.totalHours ?? before.weeklyHours,
      recentShifts: recentShifts ?? before.recentShifts,
      isLoading: false,
      hasFailed,
    }));
    return !hasFailed;
  }

  /**
   * Asks anew: the shift may have begun at another register, or nobody could say before. Where there is no answer,
   * nobody is kept from going home.
   */
  readonly isClockedIn = async (): Promise<boolean> => {
    try {
      const shift = await inTime(workHoursService.getActiveShift(this.userId), ASKING_MS);
      this.store.setState({ shift });
    } catch {
      // What is known has to do.
    }
    return isOpen(this.store.getState());
  };

  readonly clockIn = async (location: Location): Promise<void> => {
    if (this.store.getState().isBusy) return;
    this.store.setState({ isBusy: true });
    const { id, latitude, longitude } = location;
    const place = latitude && longitude ? { lat: latitude, lng: longitude } : null;
    try {
      const shift = await workHoursService.clockIn(this.userId, id, place);
      this.store.setState({ shift });
      showToast('success', translate('common.success'), translate('settings.workHours.clockInSuccessMsg'));
    } catch (error) {
      tellFailure(translate('settings.workHours.clockInFailedTitle'), error);
    }
    await this.finish();
  };

  /** Asks about the orders of the shift's own location, wherever this register stands. */
  readonly clockOutWithConfirm = async (activeLocationId: number | null): Promise<void> => {
    const { shift, isBusy } = this.store.getState();
    if (!shift || isBusy) return;
    this.store.setState({ isBusy: true });
    const { location_id: locationId } = shift;
    const known = Promise.all([
      locationId ? workHoursService.getOpenOrders(locationId) : [],
      locationId === activeLocationId ? null : fetchLocationById(locationId).catch(() => null),
    ]);
    const isAsked = await openAfter(known, ([orders, elsewhere]) => {
      this.askToClockOut(shift, orders, elsewhere);
      return true;
    });
    if (!isAsked) this.setFree();
  };

  private askToClockOut(
    shift: WorkShift,
    orders: readonly OpenOrderSummary[],
    elsewhere: Location | null,
  ): void {
    const cancel = { text: translate('common.cancel'), style: 'cancel', onPress: this.setFree } as const;
    const clockOut = {
      text: translate('settings.workHours.clockOut'),
      onPress: () => void this.performClockOut(shift),
    };
    if (orders.length === 0) {
      const question = translate('settings.workHours.clockOutConfirmMessage');
      showNativeAlert(clockOut.text, question, [cancel, { ...clockOut, style: 'destructive' }]);
      return;
    }
    const counts = countStatuses(orders.map(({ status }) => status));
    const summary = elsewhere ? `${elsewhere.name} - ${counts}` : counts;
    const question = translate('settings.workHours.openOrdersConfirmMessage', {
      count: orders.length,
      summary,
    });
    const orderIds = orders.map(({ id }) => id);
    const markAllDone = {
      text: translate('settings.workHours.markAllDoneClose'),
      style: 'destructive',
      onPress: () => void this.performClockOut(shift, orderIds),
    } as const;
    showNativeAlert(
      translate('settings.workHours.openOrdersTitle'),
      `${question}\n\n${translate('settingsTab.leaveOrders', { action: clockOut.text })}`,
      [cancel, clockOut, markAllDone],
    );
  }

  private async performClockOut({ id }: WorkShift, knownOrderIds?: readonly Id[]): Promise<void> {
    const markOpenOrdersDone = knownOrderIds !== undefined;
    try {
      const ending = workHoursService.clockOut(id, this.userId, { markOpenOrdersDone, knownOrderIds });
      // Whoever doesn't wait for the day's figures is clocked out all the same, and told so, or below why not.
      const showFigures = () => {
        this.onClockedOut();
        return true;
      };
      const figures = openAfter(ending, showFigures, { goesOn: true }).catch(() => null);
      const ended = await ending;
      this.store.setState({ shift: null });
      if (!(await figures)) {
        showToast('success', translate('common.success'), translate('settingsTab.clockedOut'));
      }
      tellAboutOrders(ended, markOpenOrdersDone);
      void printShiftSummary().catch(tellNotPrinted);
    } catch (error) {
      tellFailure(translate('settings.workHours.clockOutFailedTitle'), error);
    }
    await this.finish();
  }

  /** Whatever came of it, the backend knows; the answer may have got lost. */
  private async finish(): Promise<void> {
    await this.load();
    this.setFree();
  }

  private readonly setFree = (): void => this.store.setState({ isBusy: false });
}

export const isOpen = ({ shift }: TimeClockState): boolean => Boolean(shift);

/** What the active location has sold today, for whoever counts the drawer. */
async function printShiftSummary(): Promise<void> {
  const { activeRestaurant: location } = getCurrentTenantScope();
  const { ip } = await printService.getSettings();
  if (!location || !ip) return;
  // After midnight the evening is still the same day's, and the slip has to say which.
  const { startIso } = getBusinessDayBounds(location);
  const periodLabel = translate('reports.datePresets.todayRange', { date: formatUsDate(startIso, location) });
  const report = await reportService.generateShiftReport(location.id, { startIso, periodLabel });
  const { success, error } = await printService.printReportMarkup(report, location);
  if (!success) throw new Error(error ?? '');
}

/** Whoever counts the drawer would look for the slip. What became of the open orders is to be read first. */
function tellNotPrinted(error: unknown): void {
  const text = translate('settings.printer.shiftReportUnavailable');
  const reason = sentenceOf(error, translate, 'reports.toasts.printerUnreachableMsg');
  showNextToast('info', translate('reports.toasts.printFailedTitle'), `${text} ${reason}`);
}
