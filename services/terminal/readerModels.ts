import type { TerminalReader } from '../../platform/readerRecords';

const MODEL_NAMES = new Map<string | undefined, string>([
  ['chipper2X', 'BBPOS Chipper 2X BT'],
  ['chipper1X', 'BBPOS Chipper 1X'],
  ['stripeM2', 'Stripe Reader M2'],
  ['wisePad3', 'BBPOS WisePad 3'],
  ['wisePad3s', 'BBPOS WisePad 3'],
  ['wisePosE', 'BBPOS WisePOS E'],
  ['wisePosEDevkit', 'BBPOS WisePOS E'],
  ['stripeS700', 'Stripe Reader S700'],
  ['stripeS700Devkit', 'Stripe Reader S700'],
  ['stripeS710', 'Stripe Reader S710'],
  ['stripeS710Devkit', 'Stripe Reader S710'],
  ['tapToPay', 'Tap to Pay'],
  ['cotsDevice', 'Tap to Pay'],
]);

export function formatTerminalReaderModel(reader: TerminalReader | null | undefined): string {
  return MODEL_NAMES.get(reader?.deviceType) ?? (reader?.label || 'Stripe Terminal Reader');
}

/** What staff call the reader: its own name, else its model. */
export const readerLabel = (reader: TerminalReader) => reader.label || formatTerminalReaderModel(reader);

export function getReaderSoftwareVersion(reader: TerminalReader | null | undefined): string | null {
  return reader?.deviceSoftwareVersion || reader?.firmwareVersion || null;
}

/** The reader's library may answer with an error record in place of a reader. */
export function isValidNativeReader(reader: TerminalReader | null | undefined): reader is TerminalReader {
  return Boolean(reader && !reader.error && (reader.serialNumber || reader.id || reader.deviceType));
}
