import TcpSocket from 'react-native-tcp-socket';
import type * as Base from './tcp';

const service: Base.TcpService = {
  connect({ host, port, connectTimeoutMs }, events) {
    let isClosed = false;
    const socket = TcpSocket.createConnection({ host, port, connectTimeout: connectTimeoutMs }, () => {
      if (!isClosed) events.onConnect();
    });
    // The library hands on the reason as a text, whatever its types say.
    socket.on('error', (reason: unknown) => {
      if (isClosed) return;
      isClosed = true;
      events.onError(reason instanceof Error ? reason : new Error(String(reason)));
    });
    return {
      write: (bytes, onWritten) => void socket.write(bytes, undefined, onWritten),
      end() {
        isClosed = true;
        socket.end();
      },
      destroy() {
        isClosed = true;
        socket.destroy();
      },
    };
  },
};

export const findTcp: typeof Base.findTcp = async () => service;
