import { afterEach, beforeEach, describe, expect, it, test, vi } from 'vitest';
import { resetScopeCaches, setCurrentTenantScope } from '../../app/utils/authStorage';
import { storage } from '../../platform/storage';
import type { TcpConnection, TcpService } from '../../platform/tcp';
import { nodeTcp, startTestPrinter, type TestPrinter } from '../../test/testPrinter';
import { PrintService } from './PrintService';

const MAIN_STREET = { businessId: 7, locationId: 19 };
const HARBOR = { businessId: 7, locationId: 20 };

const printers: TestPrinter[] = [];
const startPrinter = async (options?: Parameters<typeof startTestPrinter>[0]) => {
  const printer = await startTestPrinter(options);
  printers.push(printer);
  return printer;
};

const serviceWith = (tcp: TcpService | null, deviceAddress = '') =>
  new PrintService(
    async () => tcp,
    async () => deviceAddress,
  );

let service: PrintService;
const setPrinter = ({ host, port }: { host: string; port: number }, paperWidth = '80mm') =>
  service.saveSettings({ ip: host, port, paperWidth });

const switchTo = async (scope: typeof HARBOR) => {
  setCurrentTenantScope(scope);
  service.resetForScopeChange();
  await resetScopeCaches(scope);
};

beforeEach(() => {
  setCurrentTenantScope(MAIN_STREET);
  service = serviceWith(nodeTcp);
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  for (const printer of printers.splice(0)) printer.close();
});

const DRAWER = '\x1Bp\x00\x19\xFA';
const START = '\x1B@\x1Ba\x00';
const LINE_END = '\x1D!\x00\x1BE\x00\n';
const CUT = '\n\n\n\n\x1DVB\x00';

describe('on the paper', () => {
  it.each([
    ['80mm', 42, false],
    ['58mm', 32, true],
  ])('a line reaches from edge to edge on %s', async (paperWidth, columns, kickDrawer) => {
    const printer = await startPrinter();
    await setPrinter(printer, paperWidth);

    const result = await service.printMarkup('[L]Total:[R]$10.00\n', 'Receipt 12', kickDrawer);

    const document = `${START}Total:${' '.repeat(columns - 12)}$10.00${LINE_END}${CUT}`;
    const bytes = kickDrawer ? DRAWER + document : document;
    await vi.waitFor(() => expect(printer.jobs).toEqual([bytes]));
    expect(result).toMatchObject({
      success: true,
      error: null,
      transportMode: `TCP_SOCKET_127.0.0.1:${printer.port}`,
      job: { title: 'Receipt 12', byteCount: bytes.length, paperWidth, target: `127.0.0.1:${printer.port}` },
    });
    expect(result.job?.plainTextPreview).toHaveLength(columns);
  });

  test('the drawer opens without a word', async () => {
    const printer = await startPrinter();
    await setPrinter(printer);
    const { success, job } = await service.openCashDrawer();
    await vi.waitFor(() => expect(printer.jobs).toEqual([`\x1B@${DRAWER}`]));
    expect([success, job?.hexDump]).toEqual([true, '1B 40 1B 70 00 19 FA']);
  });

  test('jobs of the same moment come one after the other', async () => {
    const printer = await startPrinter();
    await setPrinter(printer);
    await Promise.all(['One', 'Two', 'Three'].map((text) => service.printMarkup(text, text)));
    const texts = () => printer.jobs.map((job) => job.slice(START.length).split('\x1D')[0]);
    await vi.waitFor(() => expect(texts()).toEqual(['One', 'Two', 'Three']));
    expect((await service.getRecentPrintJobs()).map(({ title }) => title)).toEqual(['Three', 'Two', 'One']);
  });

  test('a printer that takes the bytes and never reads them has got them', async () => {
    await setPrinter(await startPrinter({ reads: false }));
    expect((await service.printMarkup('Hi')).success).toBe(true);
  });
});

describe('a job that fails says why, and is in the log', () => {
  const silent: TcpConnection = { write: vi.fn(), end: vi.fn(), destroy: vi.fn() };
  const connectingTo = (connect: TcpService['connect']): TcpService => ({ connect });

  it.each([
    ['without an address', '', nodeTcp, 'UNCONFIGURED', 'Printer IP is not configured in Settings.'],
    [
      'without sockets',
      '10.0.0.5',
      null,
      'UNAVAILABLE',
      'Direct TCP 9100 printing requires the native tablet app.',
    ],
    ['refused', '127.0.0.1', nodeTcp, 'TCP_ERROR', 'Unable to reach printer at 127.0.0.1:1.'],
    [
      'that can not even try',
      '10.0.0.5',
      connectingTo(() => {
        throw new Error('No more sockets');
      }),
      'TCP_INIT_ERROR',
      'Failed to open printer TCP socket.',
    ],
    [
      'cut off while writing',
      '10.0.0.5',
      connectingTo((_target, { onConnect }) => {
        setTimeout(onConnect, 0);
        return { ...silent, write: (_bytes, onWritten) => onWritten(new Error('')) };
      }),
      'TCP_WRITE_ERROR',
      'Failed writing ESC/POS payload to socket.',
    ],
  ])('%s', async (_name, ip, tcp, transportMode, error) => {
    service = serviceWith(tcp);
    await service.saveSettings({ ip, port: 1 });
    const result = await service.printMarkup('Hi', 'Receipt');
    expect(result).toMatchObject({ success: false, transportMode, error });
    expect(await service.getRecentPrintJobs()).toMatchObject([
      {
        title: 'Receipt',
        transportMode,
        error,
        printerIP: ip || null,
        target: ip ? `${ip}:1` : 'Not configured',
      },
    ]);
  });

  test('after 3500 ms without an answer, and the next one runs', async () => {
    const connect = vi.fn<TcpService['connect']>(() => silent);
    service = serviceWith(connectingTo(connect));
    await service.saveSettings({ ip: '10.0.0.5' });
    await service.initialize();

    vi.useFakeTimers();
    const first = service.printMarkup('One');
    const second = service.printMarkup('Two');
    await vi.advanceTimersByTimeAsync(3499);
    expect(connect).toHaveBeenCalledTimes(1);
    await vi.advanceTimersByTimeAsync(1);
    expect(await first).toMatchObject({
      transportMode: 'TCP_TIMEOUT',
      error: 'Printer connection timed out (10.0.0.5:9100).',
    });
    expect(connect).toHaveBeenCalledTimes(2);

    // The printer wakes up too late for the first job: it must not be printed after all.
    connect.mock.calls[0]?.[1].onConnect();
    expect(silent.destroy).toHaveBeenCalledTimes(1);
    expect(silent.write).not.toHaveBeenCalled();
    connect.mock.calls[1]?.[1].onConnect();
    expect(silent.write).toHaveBeenCalledTimes(1);
    await vi.advanceTimersByTimeAsync(3500);
    await second;
  });
});

test('a job that waits stays with the location that it was printed for', async () => {
  const [here, there] = [await startPrinter(), await startPrinter()];
  await switchTo(HARBOR);
  await setPrinter(there);
  await switchTo(MAIN_STREET);
  await setPrinter(here);

  const jobs = [service.printMarkup('One', 'One'), service.printMarkup('Two', 'Two')];
  await switchTo(HARBOR);
  await Promise.all([...jobs, service.printMarkup('Three', 'Three')]);

  await vi.waitFor(() => expect([here.jobs.length, there.jobs.length]).toEqual([2, 1]));
  const titles = async () => (await service.getRecentPrintJobs()).map(({ title }) => title);
  expect(await titles()).toEqual(['Three']);
  await switchTo(MAIN_STREET);
  expect(await titles()).toEqual(['Two', 'One']);
});

describe('the job log', () => {
  const key = 'printer_recent_receipt_logs:7:19';
  const entries = Array.from({ length: 30 }, (_, index) => ({ id: `job_${index}`, title: 'Old' }));

  test('shortens a long list, and keeps the dump with the last job only', async () => {
    await storage.setItem(key, JSON.stringify(entries));
    expect(await service.getRecentPrintJobs()).toHaveLength(25);
    await service.printMarkup('x'.repeat(500), 'New');
    const [newest, ...others] = await service.getRecentPrintJobs();
    expect([newest?.title, newest?.hexDump, others.length]).toEqual(['New', undefined, 9]);
    const { lastPrintedReceipt } = await service.getSettings();
    expect(lastPrintedReceipt?.hexDump).toMatch(/^1B 40 .* \.\.\. \(\+\d+ bytes\)$/);
    await vi.waitFor(async () => expect(JSON.parse((await storage.getItem(key)) ?? '')).toHaveLength(10));
  });

  test.each(['{', '{"a":1}', '[null, 5]'])('starts anew from %s', async (stored) => {
    await storage.setItem(key, stored);
    await storage.setItem('printer_last_receipt_log:7:19', stored);
    expect(await service.getRecentPrintJobs()).toEqual([]);
    expect((await service.getSettings()).lastPrintedReceipt).toBeNull();
  });
});

describe('settings', () => {
  const DEFAULTS = {
    ip: '',
    port: 9100,
    autoPrint: false,
    paperWidth: '80mm',
    autoOpenCashDrawer: true,
    lastPrintedReceipt: null,
  };

  test('belong to their location and survive a restart', async () => {
    expect(await service.getSettings()).toEqual(DEFAULTS);
    await service.saveSettings({
      ip: ' 10.0.0.5 ',
      port: '9101',
      autoPrint: true,
      paperWidth: '58mm',
      autoOpenCashDrawer: false,
    });
    const saved = {
      ip: '10.0.0.5',
      port: 9101,
      autoPrint: true,
      paperWidth: '58mm',
      autoOpenCashDrawer: false,
    };
    expect(await service.getSettings()).toMatchObject(saved);
    await switchTo(HARBOR);
    expect(await service.getSettings()).toEqual(DEFAULTS);
    await switchTo(MAIN_STREET);
    expect(await serviceWith(null).getSettings()).toMatchObject(saved);
  });

  test('fill in what a form leaves out', async () => {
    await service.saveSettings({ ip: '10.0.0.5', paperWidth: '58mm', autoOpenCashDrawer: false });
    for (const port of [0, '', 'printer']) {
      await service.saveSettings({ ip: '10.0.0.5', port });
      expect(await storage.getItem('printer_port:7:19')).toBe('9100');
    }
    expect(await service.getSettings()).toMatchObject({ paperWidth: '58mm', autoOpenCashDrawer: false });
    await service.saveSettings('10.0.0.6');
    expect(await service.getSettings()).toEqual({ ...DEFAULTS, ip: '10.0.0.6' });
  });

  test('that could not be written are not in force', async () => {
    await service.saveSettings({ ip: '10.0.0.5' });
    vi.spyOn(storage, 'setItem').mockRejectedValue(new Error('The disk is full'));
    expect(await service.saveSettings({ ip: '10.0.0.6' })).toEqual({
      success: false,
      error: 'The disk is full',
    });
    expect((await service.getSettings()).ip).toBe('10.0.0.5');
  });

  test('are read again after a failed read', async () => {
    await storage.setItem('printer_ip:7:19', '10.0.0.5');
    vi.spyOn(storage, 'getItem').mockRejectedValueOnce(new Error('The store is locked'));
    expect((await service.getSettings()).ip).toBe('');
    expect((await service.getSettings()).ip).toBe('10.0.0.5');
  });
});

describe('the scan', () => {
  test('finds a listener in the subnet of the configured printer', async () => {
    const printer = await startPrinter({ host: '127.0.0.77' });
    await service.saveSettings({ ip: '127.0.0.1' });
    const onProgress = vi.fn();
    expect(await service.discoverPrinters(printer.port, onProgress)).toEqual([
      { ip: '127.0.0.77', port: printer.port, model: 'ESC/POS Network Thermal Printer' },
    ]);
    expect(onProgress.mock.calls).toEqual(
      [25, 50, 75, 100, 125, 150, 175, 200, 225, 250, 254].map((n) => [n, 254]),
    );
    expect(printer.jobs).toEqual(['']);
  });

  test('stops when cancelled, and a new one does not revive it', async () => {
    const tried: string[] = [];
    const refusing: TcpService = {
      connect({ host }, { onError }) {
        tried.push(host);
        setTimeout(() => onError(new Error('refused')), 0);
        return { write() {}, end() {}, destroy() {} };
      },
    };
    service = serviceWith(refusing, '10.0.0.57');
    const onProgress = vi.fn((done: number) => {
      if (done !== 75) return;
      service.cancelDiscovery();
      again = service.discoverPrinters();
    });
    let again: Promise<unknown> | undefined;
    await service.discoverPrinters(9100, onProgress);
    expect(onProgress).toHaveBeenCalledTimes(3);
    tried.length = 0;
    await again;
    expect(tried).toHaveLength(253);
    expect(tried).not.toContain('10.0.0.57');
  });

  it.each([
    ['without sockets', null, '10.0.0.57'],
    ['without a network', nodeTcp, '127.0.0.1'],
    ['on an IPv6 network', nodeTcp, 'fe80::1'],
  ])('ends at once %s', async (_name, tcp, address) => {
    service = serviceWith(tcp, address);
    const onProgress = vi.fn();
    expect(await service.discoverPrinters(9100, onProgress)).toEqual([]);
    expect(onProgress.mock.calls).toEqual([[100, 100]]);
  });
});
