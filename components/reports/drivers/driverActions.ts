import type { DriverShift } from '../../../app/data/types';
import { translate } from '../../../app/i18n/translate';
import { printService } from '../../../services/print/PrintService';
import { buildDriverFleetReportRows } from '../../../services/reports/driverPayloads';
import { readShiftStatements, toDriverRapport } from '../../../services/reports/shiftStatements';
import { previewSlip, printSlip } from '../desk/printing';
import { chosenPeriod, currentRecords, setDeskState, useDeskState } from '../desk/state';
import { filterShifts, shiftsNotice } from './shiftFilter';

/** Reads shifts for the paper as they stand by now, and has the screen say the same. */
async function readStatements(listed: readonly DriverShift[]) {
  const statements = await readShiftStatements(listed);
  const newer = new Map(statements.shifts.map((shift) => [shift.id, shift]));
  setDeskState(({ shown }) => {
    if (!shown.drivers) return {};
    const records = shown.drivers.records.map((shift) => newer.get(shift.id) ?? shift);
    return { shown: { ...shown, drivers: { ...shown.drivers, records } } };
  });
  return statements;
}

const readRapport = async (shift: DriverShift) => toDriverRapport(await readStatements([shift]));

export async function previewDriverRapport(shift: DriverShift): Promise<void> {
  await previewSlip(async (restaurant) => {
    const rapport = await readRapport(shift);
    return {
      id: `preview_shift_${shift.id}`,
      title: translate('reports.toasts.previewDriverTitle', { driver: rapport.driverName }),
      plainTextPreview: printService.buildDriverRapportMarkup(rapport, restaurant).plainTextPreview,
    };
  });
}

export async function printSingleDriverRapportFlow(shift: DriverShift): Promise<void> {
  await printSlip(
    async (restaurant) => printService.printDriverRapport(await readRapport(shift), restaurant),
    'reports.toasts.driverRapportPrinted',
    'reports.toasts.printDriverRapportErrorMsg',
  );
}

/** What the fleet's slip is made of: the shifts that the filters keep. */
function chosenFleet() {
  const shifts = currentRecords('drivers') ?? [];
  const { key, label: period } = chosenPeriod();
  return {
    shifts: filterShifts(shifts, useDeskState.getState()),
    details: { period, notice: shiftsNotice(shifts) },
    key,
  };
}

async function readFleet(listed: readonly DriverShift[]) {
  const { shifts, deliveries } = await readStatements(listed);
  return buildDriverFleetReportRows(shifts, deliveries);
}

export async function previewFleetSummary(): Promise<void> {
  const { shifts, details, key } = chosenFleet();
  if (shifts.length === 0) return;
  await previewSlip(async (restaurant) => ({
    id: `preview_fleet_${key}`,
    title: translate('reports.toasts.previewFleetTitle', { period: details.period }),
    plainTextPreview: printService.buildDriversReportMarkup(await readFleet(shifts), restaurant, details)
      .plainTextPreview,
  }));
}

export async function printFleetSummaryFlow(): Promise<void> {
  const { shifts, details } = chosenFleet();
  await printSlip(
    async (restaurant) => printService.printDriversReportMarkup(await readFleet(shifts), restaurant, details),
    'reports.toasts.fleetSummaryPrinted',
    'reports.toasts.printFleetErrorMsg',
  );
}
