import { getCurrentTenantScope, scopedStorageKey, type TenantScopeState } from '../../app/utils/authStorage';
import { findLocalBackend } from '../../platform/localBackend';
import { storage } from '../../platform/storage';
import type { PrinterConfiguration } from './types';

/** Every business and location has its own printer and job log. */
export type PrintScope = Pick<TenantScopeState, 'businessId' | 'locationId'>;

export function currentPrintScope(): PrintScope {
  const { businessId, locationId } = getCurrentTenantScope();
  return { businessId, locationId };
}

export const isSameScope = (one: PrintScope, other: PrintScope): boolean =>
  one.businessId === other.businessId && one.locationId === other.locationId;

export const scopedKey = (base: string, { businessId, locationId }: PrintScope): string =>
  scopedStorageKey(base, businessId, locationId);

/** What a form hands over: texts as typed, and only what it knows. */
export interface PrinterSettingsInput {
  ip?: string | null;
  port?: number | string | null;
  autoPrint?: boolean;
  paperWidth?: string;
  autoOpenCashDrawer?: boolean;
}

export const DEFAULT_CONFIGURATION: PrinterConfiguration = {
  ip: '',
  port: 9100,
  autoPrint: false,
  paperWidth: '80mm',
  autoOpenCashDrawer: true,
};

const readPort = (port: number | string | null | undefined) =>
  Number.parseInt(String(port), 10) || DEFAULT_CONFIGURATION.port;

/** Whether printers can have it, once a text without a number has become the usual one. */
export function isUsablePort(typed: string): boolean {
  const port = readPort(typed);
  return port > 0 && port < 65_536;
}

export function completeConfiguration(
  input: PrinterSettingsInput,
  current: PrinterConfiguration,
): PrinterConfiguration {
  return {
    ip: (input.ip ?? '').trim(),
    port: readPort(input.port),
    autoPrint: input.autoPrint ?? DEFAULT_CONFIGURATION.autoPrint,
    paperWidth: input.paperWidth || current.paperWidth,
    autoOpenCashDrawer: input.autoOpenCashDrawer ?? current.autoOpenCashDrawer,
  };
}

const KEYS: Record<keyof PrinterConfiguration, string> = {
  ip: 'printer_ip',
  port: 'printer_port',
  autoPrint: 'printer_auto_print',
  paperWidth: 'printer_paper_width',
  autoOpenCashDrawer: 'printer_auto_cash_drawer',
};

/** The one that the local backend shows as a page. */
export async function printerOnPage(): Promise<Pick<PrinterConfiguration, 'ip' | 'port'> | null> {
  const printer = (await findLocalBackend())?.printer;
  return printer ? { ip: printer.host, port: printer.port } : null;
}

/** A browser that never had a printer prints on the page. */
export async function readConfiguration(scope: PrintScope): Promise<PrinterConfiguration> {
  const read = (field: keyof PrinterConfiguration) => storage.getItem(scopedKey(KEYS[field], scope));
  const [ip, port, autoPrint, paperWidth, autoOpenCashDrawer] = await Promise.all([
    read('ip'),
    read('port'),
    read('autoPrint'),
    read('paperWidth'),
    read('autoOpenCashDrawer'),
  ]);
  const page = ip === null ? await printerOnPage() : null;
  return {
    ip: ip ?? DEFAULT_CONFIGURATION.ip,
    port: readPort(port),
    autoPrint: autoPrint === 'true',
    paperWidth: paperWidth || DEFAULT_CONFIGURATION.paperWidth,
    autoOpenCashDrawer: (autoOpenCashDrawer ?? 'true') === 'true',
    ...(page && { ...page, autoPrint: true }),
  };
}

export async function writeConfiguration(
  scope: PrintScope,
  configuration: PrinterConfiguration,
): Promise<void> {
  const { ip, port, autoPrint, paperWidth, autoOpenCashDrawer } = configuration;
  const write = (field: keyof PrinterConfiguration, value: string | number | boolean) =>
    storage.setItem(scopedKey(KEYS[field], scope), String(value));
  await Promise.all([
    write('ip', ip),
    write('port', port),
    write('autoPrint', autoPrint),
    write('paperWidth', paperWidth),
    write('autoOpenCashDrawer', autoOpenCashDrawer),
  ]);
}
