export { foldEscPosAscii } from './encoding/ascii';
export { escapeMarkup } from './encoding/escape';
export {
  bytesToHexDump,
  DRAWER_KICK,
  INITIALIZE,
  lineWidthOf,
  parseMarkupToESCPOS,
  toBytes,
} from './encoding/escPos';
export * from './encoding/lines';
export { stripMarkupToPlainText } from './encoding/plainText';
export type { PrintMarkup } from './types';
