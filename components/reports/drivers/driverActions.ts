import type { DriverShift } from '../../../app/data/types';
import { printService } from '../../../services/print/PrintService';
import type { RestaurantRecord } from '../../../services/print/restaurantHeader';
import {
  buildDriverFleetReportRows,
  buildDriverRapportPayload,
  mapAuditRowsForDriver,
} from '../../../services/reportDocuments';
import type { ReportDateRange } from '../../../services/reportRules';
import { readShiftStatements } from '../../../services/reports/shiftStatements';
import { previewSlip, printSlip, type SlipPreviewing, type SlipPrinting } from '../desk/printing';

interface ShiftReading {
  restaurantInfo: RestaurantRecord;
  /** The fleet, for a shift that comes without its driver. */
  drivers?: Parameters<typeof buildDriverRapportPayload>[0]['drivers'];
  /** Takes over the shifts as they were read for the paper, so that the screen says the same. */
  updateShifts?: (shifts: readonly DriverShift[]) => void;
}

interface OneShift extends ShiftReading {
  shift: DriverShift;
}

interface Fleet extends ShiftReading {
  filteredShifts: readonly DriverShift[];
  activeDateRange: ReportDateRange;
  /** What the list of shifts lacks. */
  fleetNotice?: string;
}

async function readRapport({ shift, drivers, updateShifts }: OneShift) {
  const { shifts, deliveries } = await readShiftStatements([shift]);
  updateShifts?.(shifts);
  const [present = shift] = shifts;
  const orders = mapAuditRowsForDriver(deliveries, present);
  return buildDriverRapportPayload({ shift: present, orders, drivers });
}

async function readFleet({ filteredShifts, updateShifts }: Fleet) {
  const { shifts, deliveries } = await readShiftStatements(filteredShifts);
  updateShifts?.(shifts);
  return buildDriverFleetReportRows(shifts, deliveries);
}

export async function previewDriverRapport(record: OneShift & SlipPreviewing): Promise<void> {
  const { shift, restaurantInfo, t } = record;
  await previewSlip(record, async () => {
    const payload = await readRapport(record);
    return {
      id: `preview_shift_${shift.id}`,
      title: t('reports.toasts.previewDriverTitle', { driver: payload.driverName }),
      plainTextPreview: printService.buildDriverRapportMarkup(payload, restaurantInfo).plainTextPreview,
    };
  });
}

export async function printSingleDriverRapportFlow(record: OneShift & SlipPrinting): Promise<void> {
  const { restaurantInfo, t } = record;
  await printSlip(record, {
    print: async () => printService.printDriverRapport(await readRapport(record), restaurantInfo),
    successTitle: t('reports.toasts.driverRapportPrinted'),
    errorText: 'reports.toasts.printDriverRapportErrorMsg',
  });
}

const detailsOf = ({ activeDateRange, fleetNotice }: Fleet) => ({
  period: activeDateRange.label,
  notice: fleetNotice,
});

export async function previewFleetSummary(record: Fleet & SlipPreviewing): Promise<void> {
  const { filteredShifts, restaurantInfo, activeDateRange, t } = record;
  if (filteredShifts.length === 0) return;
  await previewSlip(record, async () => {
    const rows = await readFleet(record);
    return {
      id: `preview_fleet_${activeDateRange.key}`,
      title: t('reports.toasts.previewFleetTitle', { period: activeDateRange.label }),
      plainTextPreview: printService.buildDriversReportMarkup(rows, restaurantInfo, detailsOf(record))
        .plainTextPreview,
    };
  });
}

export async function printFleetSummaryFlow(record: Fleet & SlipPrinting): Promise<void> {
  const { restaurantInfo, t } = record;
  await printSlip(record, {
    print: async () =>
      printService.printDriversReportMarkup(await readFleet(record), restaurantInfo, detailsOf(record)),
    successTitle: t('reports.toasts.fleetSummaryPrinted'),
    errorText: 'reports.toasts.printFleetErrorMsg',
  });
}
