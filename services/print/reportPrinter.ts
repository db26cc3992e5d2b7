/*
 * Lays out shift summaries, driver statements, fleet summaries and delivery audits as print
 * markup, then either returns the layout for the screen or hands it to the inherited
 * printDocument. Both routes call the same layout functions and differ in the source of the line
 * width: build operations read getLineWidth() at once, print operations get the width as a
 * callback argument. Driver rows pass through singleDriver first, so a list of one becomes that
 * driver's full statement on screen and on paper alike.
 */
import { translate } from '../../app/i18n/translate';
import { stripMarkupToPlainText, type PrintMarkup } from './markup';
import { ReceiptPrinter } from './receiptPrinter';
import {
  type AuditSlipReport,
  deliveryAuditMarkup,
  driverRapport,
  type FleetRow,
  fleetSummaryMarkup,
  type RapportRecord,
  shiftSummaryMarkup,
  type ShiftSummaryReport,
} from './reportMarkup';
import type { RestaurantRecord } from './restaurantHeader';
import { slipText } from './slipLines';
import type { PrintResult } from './types';

interface SlipPreview {
  markup: PrintMarkup;
  plainTextPreview: string;
  /** Only of one driver's statement. */
  driverName?: string;
}

type Restaurant = RestaurantRecord | null | undefined;
type FleetInput = readonly FleetRow[] | RapportRecord | null | undefined;

/** The driver to print a statement for, unless there are several drivers or none. */
function singleDriver(rows: FleetInput): RapportRecord | null {
  // A value that is not a list is taken as one driver's record, so null becomes {} and still leads
  // to a statement, with fallback texts.
  if (!isList(rows)) return rows ?? {};
  // A null entry in a list of one also becomes {}, which is truthy, so the callers' `if (driver)`
  // test still holds.
  return rows.length === 1 ? (rows[0] ?? {}) : null;
}

const isList = (rows: FleetInput): rows is readonly FleetRow[] => Array.isArray(rows);

/**
 * Prints reports, and lays them out for the screen: call initialize before a build operation, so that it knows the
 * paper. None of the print operations rejects.
 */
export class ReportPrinter extends ReceiptPrinter {
  buildReportMarkup(report?: ShiftSummaryReport | null, restaurant?: Restaurant): SlipPreview {
    // A missing report becomes {}, which lacks the sales parts and is therefore laid out as a
    // clock-out summary.
    return this.preview(shiftSummaryMarkup(report ?? {}, restaurant, this.getLineWidth()));
  }

  printReportMarkup(report?: ShiftSummaryReport | null, restaurant?: Restaurant): Promise<PrintResult> {
    return this.printDocument((lineWidth) => ({
      markup: shiftSummaryMarkup(report ?? {}, restaurant, lineWidth),
      title: slipText('shiftSummaryJobTitle'),
    }));
  }

  buildDriverRapportMarkup(
    payload?: RapportRecord | null,
    restaurant?: Restaurant,
  ): SlipPreview & { driverName: string } {
    const { markup, driverName } = driverRapport(payload ?? {}, restaurant, this.getLineWidth());
    return { ...this.preview(markup), driverName };
  }

  printDriverRapport(payload?: RapportRecord | null, restaurant?: Restaurant): Promise<PrintResult> {
    return this.printDocument((lineWidth) => {
      const { markup, driverName } = driverRapport(payload ?? {}, restaurant, lineWidth);
      return { markup, title: slipText('driverRapportJobTitle', { driver: driverName }) };
    });
  }

  buildDriversReportMarkup(rows: FleetInput, restaurant?: Restaurant): SlipPreview {
    const driver = singleDriver(rows);
    if (driver) return this.buildDriverRapportMarkup(driver, restaurant);
    // An empty list gives a summary with zero totals here, whereas printing refuses it. The []
    // fallback only satisfies the type checker, as a value that is not a list has already returned
    // above.
    return this.preview(fleetSummaryMarkup(isList(rows) ? rows : [], restaurant, this.getLineWidth()));
  }

  async printDriversReportMarkup(rows: FleetInput, restaurant?: Restaurant): Promise<PrintResult> {
    const driver = singleDriver(rows);
    if (driver) return this.printDriverRapport(driver, restaurant);
    // An empty list resolves to a failed result before any print job is made, so callers must look
    // at `success` rather than catch.
    if (!isList(rows) || rows.length === 0) {
      return { success: false, sentPhysical: false, error: slipText('errNoDriverData') };
    }
    return this.printDocument((lineWidth) => ({
      markup: fleetSummaryMarkup(rows, restaurant, lineWidth),
      title: slipText('fleetRapportJobTitle'),
    }));
  }

  buildDeliveryAuditMarkup(
    report?: AuditSlipReport | null,
    restaurant?: Restaurant,
    period = translate('reports.datePresets.today'),
  ): PrintMarkup {
    // Returns bare markup, unlike the other build operations, which add a plain text preview.
    return deliveryAuditMarkup(report ?? {}, restaurant, period, this.getLineWidth());
  }

  printDeliveryAuditMarkup(
    report?: AuditSlipReport | null,
    restaurant?: Restaurant,
    period = translate('reports.datePresets.today'),
  ): Promise<PrintResult> {
    return this.printDocument((lineWidth) => ({
      markup: deliveryAuditMarkup(report ?? {}, restaurant, period, lineWidth),
      title: slipText('deliveryAuditJobTitle', { period }),
    }));
  }

  private preview(markup: PrintMarkup): SlipPreview {
    // The text must be stripped at the width the markup was laid out for, so both read
    // getLineWidth().
    return { markup, plainTextPreview: stripMarkupToPlainText(markup, this.getLineWidth()) };
  }
}
