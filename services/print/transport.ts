import { translate } from '../../app/i18n/translate';
import type { findTcp, TcpConnection } from '../../platform/tcp';
import { toBytes } from './markup';
import type { PrinterConfiguration, PrintTransportMode, SendOutcome } from './types';

export type FindTcp = typeof findTcp;
type FallbackText =
  | 'errNotConfigured'
  | 'errNativeRequired'
  | 'errTimeout'
  | 'errWriteFailed'
  | 'errWriteException'
  | 'errUnreachable'
  | 'errInitFailed';

/** Covers connecting and writing together. */
const SEND_WITHIN_MS = 3500;

/** One connection for one job, never repeated: a printer that took half of it would print that half twice. */
export function sendBytes(
  findSockets: FindTcp,
  { ip: address, port }: Pick<PrinterConfiguration, 'ip' | 'port'>,
  byteString: string,
): Promise<SendOutcome> {
  const ip = address.trim();
  return new Promise((resolve) => {
    let isFinished = false;
    let connection: TcpConnection | undefined;
    let timer: ReturnType<typeof setTimeout> | undefined;

    const finish = (outcome: SendOutcome) => {
      if (isFinished) return;
      isFinished = true;
      clearTimeout(timer);
      if (outcome.sentPhysical) connection?.end();
      else connection?.destroy();
      resolve(outcome);
    };
    const fail = (transportMode: PrintTransportMode, text: FallbackText, reason?: unknown) => {
      // The platform says it in English only.
      if (reason) console.warn('[PrintService] Not sent:', reason);
      const error = translate(`reports.printService.${text}`, { ip, port });
      finish({ sentPhysical: false, error, transportMode });
    };
    const write = () => {
      // Connected too late: nobody expects this job any more.
      if (isFinished) return;
      try {
        connection?.write(toBytes(byteString), (reason) => {
          if (reason) fail('TCP_WRITE_ERROR', 'errWriteFailed', reason);
          else finish({ sentPhysical: true, error: null, transportMode: `TCP_SOCKET_${ip}:${port}` });
        });
      } catch (reason) {
        fail('TCP_WRITE_ERROR', 'errWriteException', reason);
      }
    };
    const open = async () => {
      const tcp = await findSockets();
      if (isFinished) return;
      if (!tcp) {
        fail('UNAVAILABLE', 'errNativeRequired');
        return;
      }
      connection = tcp.connect(
        { host: ip, port, connectTimeoutMs: SEND_WITHIN_MS },
        { onConnect: write, onError: (reason) => fail('TCP_ERROR', 'errUnreachable', reason) },
      );
    };

    if (!ip) {
      fail('UNCONFIGURED', 'errNotConfigured');
      return;
    }
    timer = setTimeout(() => fail('TCP_TIMEOUT', 'errTimeout'), SEND_WITHIN_MS);
    open().catch((reason: unknown) => fail('TCP_INIT_ERROR', 'errInitFailed', reason));
  });
}
