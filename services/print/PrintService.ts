import { registerResetOnScopeChange } from '../../app/utils/authStorage';
import { JobPrinter } from './jobPrinter';

export { foldEscPosAscii, stripMarkupToPlainText } from './markup';
export type { DiscoveredPrinter } from './scan';
export type { PrinterSettings, PrintJobRecord, PrintMarkup, PrintResult, PrintTransportMode } from './types';

/** Everything that goes to the receipt printer. */
export class PrintService extends JobPrinter {}

export const printService = new PrintService();
export default printService;

registerResetOnScopeChange(() => printService.resetForScopeChange());
