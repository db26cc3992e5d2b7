import { emit } from './events';
import { outside } from './outside';

const connection = { localAddress: '127.0.0.1', localPort: 1, remoteAddress: '127.0.0.1', remotePort: 9100 };

/** Sockets. Behind every address stands a printer that takes each byte. */
export const sockets = {
  addListener() {},
  removeListeners() {},
  connect: (id: number) => emit('connect', { id, connection }),
  write(id: number, bytes: string, msgId: number) {
    outside.print(bytes);
    emit('written', { id, msgId, err: null });
  },
  end: (id: number) => emit('close', { id, hadError: false }),
  destroy: (id: number) => emit('close', { id, hadError: false }),
};
