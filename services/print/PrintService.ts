import { translate } from '../../app/i18n/translate';
import { formatOrderCode } from '../../app/shared/formatters';
import { registerResetOnScopeChange } from '../../app/utils/authStorage';
import type { ReceiptOrderRecord } from '../receiptOrder';
import { isPaidInCash } from '../receiptPayment';
import { JobPrinter, type LocationPrinter } from './jobPrinter';
import { lineWidthOf, stripMarkupToPlainText } from './markup';
import { buildOrderReceiptMarkup } from './receipt/customerReceipt';
import { buildKitchenTicketMarkup } from './receipt/kitchenTicket';
import { buildTestOrder } from './receipt/testOrder';
import { shiftSummaryMarkup, type ShiftSummaryReport } from './reportMarkup';
import { type AuditSlipReport, deliveryAuditMarkup } from './reports/deliveryAudit';
import { driverRapport } from './reports/driverRapport';
import { type FleetDetails, type FleetRow, fleetSummaryMarkup } from './reports/fleetSummary';
import type { RapportRecord } from './reports/rapportRecord';
import type { RestaurantRecord } from './restaurantHeader';
import { slipText } from './slipLines';
import type { PrintMarkup, PrintResult } from './types';

export { foldEscPosAscii, stripMarkupToPlainText } from './markup';
export { buildOrderReceiptMarkup } from './receiptMarkup';
export type { DiscoveredPrinter } from './scan';
export type { PrinterSettings, PrintJobRecord, PrintMarkup, PrintResult, PrintTransportMode } from './types';

interface PrintDocument {
  markup: PrintMarkup;
  title: string;
  kickDrawer?: boolean;
}

interface ReceiptOptions {
  /** Decides about the cash drawer. Without it, the drawer opens for cash if the location wants that. */
  kickDrawer?: boolean;
}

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
  if (!isList(rows)) return rows ?? {};
  return rows.length === 1 ? (rows[0] ?? {}) : null;
}

const isList = (rows: FleetInput): rows is readonly FleetRow[] => Array.isArray(rows);

/**
 * Everything that goes to the receipt printer. None of the print operations rejects: the result says what went wrong.
 * Call initialize before a build operation, so that it knows the paper.
 */
export class PrintService extends JobPrinter {
  printOrderMarkup(
    order: ReceiptOrderRecord,
    restaurant?: Restaurant,
    options?: ReceiptOptions | null,
  ): Promise<PrintResult> {
    return this.printDocument((lineWidth, { autoOpenCashDrawer }) => {
      const { markup, orderCode } = buildOrderReceiptMarkup(order, restaurant, {
        lineWidth,
      });
      return {
        markup,
        title: slipText('customerReceiptTitle', { code: orderCode }),
        kickDrawer: options?.kickDrawer ?? (autoOpenCashDrawer && isPaidInCash(order)),
      };
    });
  }

  printReceipt(order: ReceiptOrderRecord, restaurant?: Restaurant): Promise<PrintResult> {
    return this.printOrderMarkup(order, restaurant);
  }

  printKitchenTicket(order: ReceiptOrderRecord, restaurant?: Restaurant): Promise<PrintResult> {
    return this.printDocument((lineWidth) => ({
      markup: buildKitchenTicketMarkup(order, restaurant, lineWidth),
      title: slipText('kitchenTicketTitle', { code: formatOrderCode(order) }),
    }));
  }

  testPrint(restaurant?: Restaurant): Promise<PrintResult> {
    return this.printOrderMarkup(buildTestOrder(), restaurant);
  }

  buildReportMarkup(report?: ShiftSummaryReport | null, restaurant?: Restaurant): SlipPreview {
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

  buildDriversReportMarkup(rows: FleetInput, restaurant?: Restaurant, details?: FleetDetails): SlipPreview {
    const driver = singleDriver(rows);
    if (driver) return this.buildDriverRapportMarkup(driver, restaurant);
    return this.preview(
      fleetSummaryMarkup(isList(rows) ? rows : [], restaurant, this.getLineWidth(), details),
    );
  }

  async printDriversReportMarkup(
    rows: FleetInput,
    restaurant?: Restaurant,
    details?: FleetDetails,
  ): Promise<PrintResult> {
    const driver = singleDriver(rows);
    if (driver) return this.printDriverRapport(driver, restaurant);
    if (!isList(rows) || rows.length === 0) {
      return { success: false, sentPhysical: false, error: slipText('errNoDriverData') };
    }
    return this.printDocument((lineWidth) => ({
      markup: fleetSummaryMarkup(rows, restaurant, lineWidth, details),
      title: slipText('fleetRapportJobTitle'),
    }));
  }

  buildDeliveryAuditMarkup(
    report?: AuditSlipReport | null,
    restaurant?: Restaurant,
    period = translate('reports.datePresets.today'),
  ): PrintMarkup {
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
    return { markup, plainTextPreview: stripMarkupToPlainText(markup, this.getLineWidth()) };
  }

  /** Lays a document out for the printer of this moment and prints it there. */
  private async printDocument(
    layOut: (lineWidth: number, printer: LocationPrinter) => PrintDocument,
  ): Promise<PrintResult> {
    try {
      const printer = await this.currentPrinter();
      const { markup, title, kickDrawer = false } = layOut(lineWidthOf(printer.paperWidth), printer);
      return await this.printMarkup(markup, title, kickDrawer, printer);
    } catch (error) {
      const message = error instanceof Error ? error.message : String(error);
      return { success: false, sentPhysical: false, error: message };
    }
  }
}

export const printService = new PrintService();
export default printService;

registerResetOnScopeChange(() => printService.resetForScopeChange());
