import type { Id } from '../app/data/types';
import { translate } from '../app/i18n/translate';
import { getBusinessId } from '../app/services/getBusinessId';
import { formatUsDate } from '../app/utils/money';
import type { ZoneSource } from '../app/utils/storeTimeZone';
import { fetchDeliveryAuditAssignments } from '../data/reports/deliveryAudit';
import {
  type DriverIds,
  fetchDriverDeliveryOrders,
  fetchDriverProfileOrEmployee,
} from '../data/reports/drivers';
import { fetchShiftOrdersAndCharges } from '../data/reports/sales';
import { type DeliveryAuditReport, makeDeliveryAudit } from './reports/deliveryAudit';
import { type DriverReport, makeDriverReport } from './reports/driverReport';
import { periodOf, type ReportPeriod, startOfStoreDay } from './reports/period';
import { makeShiftReport, type ShiftReport } from './reports/shiftReport';

/** @public Named here for other programs. */
export type { DeliveryAuditReport, DeliveryAuditRow } from './reports/deliveryAudit';
export type { DriverReport } from './reports/driverReport';
/** @public Named here for other programs. */
export type { ShiftReport, ShiftReportItem } from './reports/shiftReport';

type MaybeId = Id | null;

interface ShiftReportOptions extends ReportPeriod {
  periodLabel?: string | null;
}

/** Which kind of id a driver has. One that is given alone is a profile's. */
type DriverReportOptions = ReportPeriod & DriverIds;

const numberOrNull = (id: MaybeId) => (id == null ? null : Number(id));

/** Reads a location's rows of a period and folds them into reports. Each call reads afresh. */
export class ReportService {
  getBusinessId(): Promise<number | null> {
    return getBusinessId();
  }

  getStartOfDay(timeZone: ZoneSource = null): string {
    return startOfStoreDay(timeZone);
  }

  async generateShiftReport(
    locationId: MaybeId = null,
    options: ShiftReportOptions | null = null,
  ): Promise<ShiftReport> {
    const businessId = await this.requireBusinessId('shift report');
    const period = periodOf(options);
    const { signal } = options ?? {};
    const rows = await fetchShiftOrdersAndCharges({ businessId, locationId, ...period, signal });
    const label = options?.periodLabel;
    const head = {
      businessId,
      locationId: numberOrNull(locationId),
      period: label || translate('reports.datePresets.today'),
      ...period,
      date: label || formatUsDate(new Date(), options?.timeZone),
    };
    return makeShiftReport(head, rows);
  }

  async generateDriverReport(
    locationId: MaybeId = null,
    driverId: MaybeId = null,
    driverName: string | null = null,
    options: DriverReportOptions | null = null,
  ): Promise<DriverReport> {
    const businessId = await this.requireBusinessId('driver report');
    if (!driverId) throw new Error('driverId is required for driver report.');
    const { driverProfileId, employeeId } = options ?? {};
    const ids =
      driverProfileId || employeeId ? { driverProfileId, employeeId } : { driverProfileId: driverId };
    const [driver, orders] = await Promise.all([
      fetchDriverProfileOrEmployee({ businessId, ...ids }),
      fetchDriverDeliveryOrders({ businessId, locationId, ...ids, ...periodOf(options) }),
    ]);
    const head = {
      businessId,
      locationId: numberOrNull(locationId),
      driverId,
      driverName: driver?.name || driverName || `Driver #${driverId}`,
      driver,
      date: formatUsDate(new Date(), options?.timeZone),
    };
    return makeDriverReport(head, orders);
  }

  async generateDeliveryAuditReport(
    locationId: MaybeId = null,
    options: ReportPeriod | null = null,
  ): Promise<DeliveryAuditReport> {
    const businessId = await this.requireBusinessId('delivery audit report');
    const period = periodOf(options);
    const assignments = await fetchDeliveryAuditAssignments({ businessId, locationId, ...period });
    return makeDeliveryAudit({ businessId, locationId: numberOrNull(locationId), ...period }, assignments);
  }

  private async requireBusinessId(report: string): Promise<number> {
    const businessId = await getBusinessId();
    if (!businessId) throw new Error(`Missing active business_id for ${report}.`);
    return businessId;
  }
}

export const reportService = new ReportService();
/** @public Named here for other programs. */
export default reportService;
