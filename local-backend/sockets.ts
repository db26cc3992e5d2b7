import type { Server } from 'node:http';
import { connect } from 'node:net';
import { WebSocketServer, type WebSocket } from 'ws';
import type { Keys } from './auth/keys';
import { isFromHere } from './local/guard';
import type { VirtualPrinter } from './local/printer';
import { bridgeTcp } from './local/tcpBridge';
import type { Realtime } from './realtime/realtime';

interface Options {
  keys: Keys;
  realtime: Realtime;
  printer: VirtualPrinter;
  /** Port of the server that rebuilds the app while somebody works on it. */
  devServerPort?: number;
}

/** Sends each WebSocket to the one who answers it. */
export function acceptSockets(server: Server, options: Options): WebSocketServer {
  const { realtime, devServerPort } = options;
  const sockets = new WebSocketServer({ noServer: true });
  server.on('upgrade', (request, socket, head) => {
    socket.on('error', () => socket.destroy());
    const { pathname, searchParams } = new URL(`http://127.0.0.1${request.url}`);
    const accept = (answer: (webSocket: WebSocket) => void) =>
      sockets.handleUpgrade(request, socket, head, (webSocket) => {
        webSocket.on('error', () => webSocket.terminate());
        answer(webSocket);
      });
    const header = (name: string) => request.headers[name]?.toString();

    if (pathname === '/realtime/v1/websocket') {
      accept((webSocket) => realtime.accept(webSocket, searchParams.get('apikey')));
    } else if (pathname === '/local/tcp' && isFromHere(header)) {
      accept((webSocket) => void bridgeTcp(webSocket, searchParams, options));
    } else if (devServerPort && isFromHere(header)) {
      const upstream = connect(devServerPort, '127.0.0.1', () => {
        const lines = request.rawHeaders.map((text, i) => (i % 2 ? `${text}\r\n` : `${text}: `));
        upstream.write(`GET ${request.url} HTTP/1.1\r\n${lines.join('')}\r\n`);
        upstream.write(new Uint8Array(head));
        upstream.pipe(socket).pipe(upstream);
      });
      upstream.on('error', () => socket.destroy());
    } else {
      socket.destroy();
    }
  });
  return sockets;
}
