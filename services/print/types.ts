/** Lines of text with alignment prefixes, column markers and tags; every line ends with a line feed. */
export type PrintMarkup = string;

export type PrintTransportMode =
  | 'UNCONFIGURED'
  | 'UNAVAILABLE'
  | 'TCP_TIMEOUT'
  | 'TCP_WRITE_ERROR'
  | 'TCP_ERROR'
  | 'TCP_INIT_ERROR'
  | `TCP_SOCKET_${string}:${number}`;

export interface SendOutcome {
  /** The printer's socket has taken all bytes. */
  sentPhysical: boolean;
  error: string | null;
  transportMode: PrintTransportMode;
}

export interface PrintJobRecord {
  id: string;
  title: string;
  timestamp: string;
  target: string;
  printerIP: string | null;
  printerPort: number;
  paperWidth: string;
  transportMode: PrintTransportMode;
  sentPhysical: boolean;
  error: string | null;
  byteCount: number;
  plainTextPreview: string;
  /** Kept with the last job only. */
  hexDump?: string;
}

export interface PrintResult {
  success: boolean;
  error: string | null;
  sentPhysical: boolean;
  /** These two are missing when the document failed before it could be sent. */
  job?: PrintJobRecord;
  transportMode?: PrintTransportMode;
}

export interface PrinterConfiguration {
  /** Empty while no printer is set. */
  ip: string;
  port: number;
  /** Print the receipt after a payment at the register. */
  autoPrint: boolean;
  /** "80mm" or "58mm" */
  paperWidth: string;
  /** Open the drawer for cash receipts. */
  autoOpenCashDrawer: boolean;
}

export interface PrinterSettings extends PrinterConfiguration {
  lastPrintedReceipt: PrintJobRecord | null;
}
