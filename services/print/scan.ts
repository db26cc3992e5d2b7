import { translate } from '../../app/i18n/translate';
import type { getDeviceAddress } from '../../platform/network';
import type { TcpConnection, TcpService } from '../../platform/tcp';
import { printerOnPage } from './settings';
import type { FindTcp } from './transport';

export interface DiscoveredPrinter {
  ip: string;
  port: number;
  model: string;
}

export type ScanProgress = (done: number, total: number) => void;

const LAST_HOST = 254;
const HOSTS_AT_ONCE = 25;
const PROBE_MS = 500;

/** Whether somebody listens there. Nothing is written, so that no printer prints anything. */
function probeHost(tcp: TcpService, host: string, port: number): Promise<boolean> {
  return new Promise((resolve) => {
    let connection: TcpConnection | undefined;
    const decide = (isOpen: boolean) => {
      clearTimeout(timer);
      connection?.destroy();
      resolve(isOpen);
    };
    const timer = setTimeout(() => decide(false), PROBE_MS);
    try {
      connection = tcp.connect(
        { host, port, connectTimeoutMs: PROBE_MS },
        { onConnect: () => decide(true), onError: () => decide(false) },
      );
    } catch {
      decide(false);
    }
  });
}

async function readDeviceIP(readAddress: typeof getDeviceAddress): Promise<string | null> {
  const address = await readAddress().catch(() => '');
  return !address || address === '0.0.0.0' || address.startsWith('127.') ? null : address;
}

function subnetOf(address: string): string | null {
  const parts = address.split('.');
  return parts.length === 4 ? parts.slice(0, 3).join('.') : null;
}

/** Finds printers by trying every address of the device's subnet. */
export class PrinterScan {
  private running = { isAborted: false };

  constructor(
    private readonly findSockets: FindTcp,
    private readonly readAddress: typeof getDeviceAddress,
  ) {}

  /** The printer's address leads to the subnet when the device doesn't know its own. */
  async run(printerIP: string, port: number, onProgress?: ScanProgress): Promise<DiscoveredPrinter[]> {
    // Each scan has a flag of its own: a new one must not revive the one that was just cancelled.
    const scan = { isAborted: false };
    this.running = scan;
    const tcp = await this.findSockets();
    const deviceIP = await readDeviceIP(this.readAddress);
    const subnet = subnetOf(deviceIP ?? printerIP);
    const model = translate('reports.printService.printerModel');
    const page = await printerOnPage();
    const found: DiscoveredPrinter[] = page ? [{ ...page, model }] : [];
    if (!tcp || !subnet) {
      onProgress?.(100, 100);
      return found;
    }

    const probe = async (ip: string) => {
      if (ip === deviceIP || ip === page?.ip || !(await probeHost(tcp, ip, port))) return;
      found.push({ ip, port, model });
    };
    for (let first = 1; first <= LAST_HOST && !scan.isAborted; first += HOSTS_AT_ONCE) {
      const last = Math.min(first + HOSTS_AT_ONCE - 1, LAST_HOST);
      const hosts = Array.from({ length: last - first + 1 }, (_, index) => `${subnet}.${first + index}`);
      await Promise.all(hosts.map(probe));
      onProgress?.(last, LAST_HOST);
    }
    return found;
  }

  /** The hosts being tried still get their answer; no further ones are tried. */
  cancel(): void {
    this.running.isAborted = true;
  }
}
