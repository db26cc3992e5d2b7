import { connect, createServer, type Socket } from 'node:net';
import type { TcpService } from '../platform/tcp';

/** The tablet's sockets, as far as a test needs them. */
export const nodeTcp: TcpService = {
  connect({ host, port }, events) {
    const socket = connect({ host, port }, () => events.onConnect());
    socket.on('error', (error) => events.onError(error));
    return {
      write: (bytes, onWritten) => void socket.write(bytes, (error) => onWritten(error ?? undefined)),
      end: () => void socket.end(),
      destroy: () => void socket.destroy(),
    };
  },
};

export interface TestPrinter {
  host: string;
  port: number;
  /** One byte string for each connection, in the order in which they were opened. */
  jobs: string[];
  close: () => void;
}

/** A printer on this computer that keeps what it is sent; one that doesn't read takes the bytes all the same. */
export async function startTestPrinter({
  host = '127.0.0.1',
  port = 0,
  reads = true,
} = {}): Promise<TestPrinter> {
  const jobs: string[] = [];
  const open = new Set<Socket>();
  const server = createServer((socket) => {
    const job = jobs.push('') - 1;
    open.add(socket);
    socket.on('error', () => {});
    if (reads) socket.setEncoding('latin1').on('data', (bytes) => (jobs[job] += String(bytes)));
  });
  await new Promise<void>((resolve) => {
    server.listen(port, host, resolve);
  });
  const address = server.address();
  return {
    host,
    port: typeof address === 'object' && address ? address.port : port,
    jobs,
    close() {
      for (const socket of open) socket.destroy();
      server.close();
    },
  };
}
