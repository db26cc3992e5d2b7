import { createServer, type Server } from 'node:net';
import { plainText, readTicket, type Ticket } from './ticket';

export interface PrintedTicket extends Ticket {
  printedAt: string;
  byteCount: number;
  text: string;
}

const KEPT = 50;
const USUAL_PORT = 9100;

/** A receipt printer without paper: takes what a register sends and shows it on a page. */
export class VirtualPrinter {
  readonly host = '127.0.0.1';
  /** What registers know it by, also when another program was faster to take that port. */
  readonly port = USUAL_PORT;
  private openPort = USUAL_PORT;
  /** Newest first. */
  readonly tickets: PrintedTicket[] = [];
  private readonly server: Server;

  constructor() {
    this.server = createServer((socket) => {
      const chunks: Uint8Array[] = [];
      socket.on('data', (chunk) => chunks.push(new Uint8Array(chunk)));
      socket.on('error', () => {});
      socket.on('close', () => this.print(chunks));
    });
    // It must not keep a process alive that has nothing else to do.
    this.server.unref();
  }

  async start(): Promise<void> {
    for (const port of [USUAL_PORT, 0]) {
      const opened = await new Promise<boolean>((resolve) => {
        this.server.once('error', () => resolve(false));
        this.server.listen(port, this.host, () => resolve(true));
      });
      const address = this.server.address();
      if (opened && typeof address === 'object' && address) {
        this.openPort = address.port;
        return;
      }
    }
  }

  /** Where a register gets through to that asks for this address. */
  portBehind(host: string, port: number): number {
    return host === this.host && port === this.port ? this.openPort : port;
  }

  close(): void {
    this.server.close();
  }

  private print(chunks: Uint8Array[]): void {
    const bytes = new Uint8Array(chunks.flatMap((chunk) => [...chunk]));
    if (bytes.length === 0) return;
    const ticket = readTicket(bytes);
    this.tickets.unshift({
      printedAt: new Date().toISOString(),
      byteCount: bytes.length,
      text: plainText(ticket),
      ...ticket,
    });
    this.tickets.length = Math.min(this.tickets.length, KEPT);
  }
}
