import { asRecord, findLocalBackend, localSocketUrl } from './localBackend';

export interface TcpTarget {
  host: string;
  port: number;
  /** How long connecting may take before it fails. */
  connectTimeoutMs: number;
}

/** None of these is called before `connect` has returned, nor after `end` or `destroy`. */
export interface TcpEvents {
  onConnect: () => void;
  onError: (error: Error) => void;
}

export interface TcpConnection {
  /** Throws before the connection stands. Reports when the socket has taken the bytes, or why it couldn't. */
  write: (bytes: Uint8Array, onWritten: (error?: Error) => void) => void;
  /** Closes in peace. Wait for the last write to be reported first. */
  end: () => void;
  destroy: () => void;
}

export interface TcpService {
  connect: (target: TcpTarget, events: TcpEvents) => TcpConnection;
}

/** The device's TCP sockets, or null where it has none. */
export async function findTcp(): Promise<TcpService | null> {
  return (await findLocalBackend()) ? { connect: connectThroughLocalBackend } : null;
}

const FLUSH_CHECK_MS = 5;

function connectThroughLocalBackend(target: TcpTarget, events: TcpEvents): TcpConnection {
  let socket: WebSocket | undefined;
  let state: 'connecting' | 'open' | 'closed' = 'connecting';

  const close = () => {
    state = 'closed';
    socket?.close();
  };
  const fail = (message: string) => {
    if (state === 'closed') return;
    close();
    events.onError(new Error(message));
  };
  const onMessage = ({ data }: MessageEvent<unknown>) => {
    // Nobody reads what a printer answers.
    if (typeof data !== 'string') return;
    const { event, message } = asRecord(JSON.parse(data));
    if (event === 'connect' && state === 'connecting') {
      state = 'open';
      events.onConnect();
    } else if (event === 'error') {
      fail(typeof message === 'string' ? message : 'The connection failed.');
    } else if (event === 'close') {
      fail('The connection was closed.');
    }
  };

  const open = async () => {
    const url = await localSocketUrl('/local/tcp', {
      host: target.host,
      port: String(target.port),
      timeout: String(target.connectTimeoutMs),
    });
    if (state === 'closed') return;
    socket = new WebSocket(url);
    socket.addEventListener('message', onMessage);
    socket.addEventListener('close', () => fail('The local backend refused or lost the connection.'));
  };
  open().catch((error: unknown) => fail(error instanceof Error ? error.message : String(error)));

  return {
    write(bytes, onWritten) {
      if (state !== 'open' || !socket) throw new Error('Socket is closed.');
      const openSocket = socket;
      openSocket.send(bytes.slice());
      const reportWhenSent = () => {
        if (state === 'closed') onWritten(new Error('The connection was closed.'));
        else if (openSocket.bufferedAmount > 0) setTimeout(reportWhenSent, FLUSH_CHECK_MS);
        else onWritten();
      };
      setTimeout(reportWhenSent, 0);
    },
    end() {
      if (state === 'open') socket?.send(JSON.stringify({ event: 'end' }));
      state = 'closed';
    },
    destroy: close,
  };
}
