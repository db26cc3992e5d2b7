import { registerResetOnScopeChange } from '../../app/utils/authStorage';
import { ReportPrinter } from './reportPrinter';

export { foldEscPosAscii, stripMarkupToPlainText } from './markup';
export { buildOrderReceiptMarkup } from './receiptMarkup';
export type { DiscoveredPrinter } from './scan';
export type { PrinterSettings, PrintJobRecord, PrintMarkup, PrintResult, PrintTransportMode } from './types';

/** Everything that goes to the receipt printer. */
export class PrintService extends ReportPrinter {}

export const printService = new PrintService();
export default printService;

registerResetOnScopeChange(() => printService.resetForScopeChange());
