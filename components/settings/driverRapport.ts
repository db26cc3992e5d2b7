import type { Location } from '../../app/data/types';
import type { FleetDriver } from '../../app/store/drivers/types';
import { getBusinessDayBounds } from '../../app/utils/businessDay';
import type { printService } from '../../services/print/PrintService';
import { reportService } from '../../services/ReportService';

type Rapport = Parameters<typeof printService.printDriverRapport>[0];

/** What a driver brought on this business day; only who he is when that can't be read. */
export async function readDriverRapport(driver: FleetDriver, location: Location | null): Promise<Rapport> {
  const { id, name, driverProfileId, employeeId, driverPoolType, vehicleType, phone } = driver;
  const known = { driverName: name || 'Driver', driverPoolType, vehicleType, phone };
  if (!location) return known;
  const { startIso } = getBusinessDayBounds(location);
  const report = await reportService
    .generateDriverReport(location.id, id, name, { driverProfileId, employeeId, startIso })
    .catch(() => null);
  if (!report) return known;
  const { driverName, totalDeliveries, orders } = report;
  return {
    ...known,
    driverName,
    totalDeliveries,
    orders: orders.map((order) => ({ ...order, _amountsInCents: true })),
  };
}
