import { connect } from 'node:net';
import type { WebSocket } from 'ws';
import type { Keys } from '../auth/keys';
import { isNearby } from './guard';
import type { VirtualPrinter } from './printer';

const ANSWER_WITHIN_MS = 5000;

/** One TCP connection for a browser, which can't open any itself. Bytes go both ways, events as JSON texts. */
export async function bridgeTcp(
  browser: WebSocket,
  query: URLSearchParams,
  { keys, printer }: { keys: Keys; printer: VirtualPrinter },
): Promise<void> {
  const tell = (event: object) => {
    if (browser.readyState === browser.OPEN) browser.send(JSON.stringify(event));
  };
  const refuse = (code: string, message: string) => {
    tell({ event: 'error', code, message });
    tell({ event: 'close' });
    browser.close();
  };
  // Whatever the browser sends while its token is being read must not get lost.
  browser.pause();
  const caller = await keys.read(query.get('access_token') ?? '', null).catch(() => null);
  browser.resume();
  if (caller?.role !== 'authenticated') {
    refuse('EACCES', 'Please sign in again.');
    return;
  }

  const host = query.get('host') === 'localhost' ? '127.0.0.1' : (query.get('host') ?? '');
  const port = Number(query.get('port'));
  if (!isNearby(host) || !Number.isInteger(port) || port < 1 || port > 65_535) {
    refuse('EHOSTUNREACH', `${host}:${port} is not an address of this network.`);
    return;
  }

  const socket = connect({ host, port: printer.portBehind(host, port) });
  const limit = setTimeout(
    () => socket.destroy(Object.assign(new Error('Connection timed out.'), { code: 'ETIMEDOUT' })),
    Number(query.get('timeout')) || ANSWER_WITHIN_MS,
  );
  socket.on('connect', () => {
    clearTimeout(limit);
    tell({ event: 'connect' });
  });
  socket.on('data', (chunk) => browser.send(chunk));
  socket.on('error', (error: NodeJS.ErrnoException) =>
    tell({ event: 'error', code: error.code ?? 'ERROR', message: error.message }),
  );
  socket.on('close', () => {
    clearTimeout(limit);
    tell({ event: 'close' });
    browser.close();
  });
  browser.on('message', (data: Buffer, isBinary) => {
    if (isBinary) socket.write(new Uint8Array(data));
    else if (data.toString().includes('"end"')) socket.destroySoon();
  });
  browser.on('close', () => socket.destroySoon());
}
