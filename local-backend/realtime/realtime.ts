import type { PGlite } from '@electric-sql/pglite';
import type { WebSocket } from 'ws';
import type { Keys } from '../auth/keys';
import type { Catalogue } from '../database/catalogue';
import { messageOf, type Log } from '../log';
import { followChanges, type Change } from './changes';
import { isReadable, matching, maySee, message, type Channel, type Subscription } from './channel';

type Payload = Record<string, unknown>;
type Frame = [joinRef: string | null, ref: string | null, topic: string, event: string, payload: Payload];

interface Options {
  db: PGlite;
  catalogue: () => Catalogue;
  keys: Keys;
  log: Log;
}

const isRecord = (value: unknown): value is Payload => typeof value === 'object' && value !== null;

const textOrNull = (value: unknown) => (typeof value === 'string' ? value : null);

function readFrame(data: string): Frame | null {
  const frame: unknown = JSON.parse(data);
  if (!Array.isArray(frame)) return null;
  const [joinRef, ref, topic, event, payload] = frame as unknown[];
  if (typeof topic !== 'string' || typeof event !== 'string') return null;
  return [textOrNull(joinRef), textOrNull(ref), topic, event, isRecord(payload) ? payload : {}];
}

function isSubscription(value: unknown): value is Subscription {
  return isRecord(value) && typeof value['event'] === 'string' && typeof value['schema'] === 'string';
}

function subscriptionsOf(payload: Payload): Subscription[] {
  const config = isRecord(payload['config']) ? payload['config'] : {};
  const wanted: unknown = config['postgres_changes'];
  return Array.isArray(wanted) ? wanted.filter(isSubscription) : [];
}

/** Tells apps which rows have changed, in the frames that the client library speaks. */
export class Realtime {
  private readonly sockets = new Map<WebSocket, Map<string, Channel>>();
  private lastId = 0;
  stop: () => Promise<void> = async () => {};

  constructor(private readonly options: Options) {}

  async start(): Promise<void> {
    const { db, catalogue, log } = this.options;
    this.stop = await followChanges(db, catalogue().published, (change) => this.deliver(change), log);
  }

  private readonly isExpired = ({ caller }: Channel) =>
    Number(caller.claims['exp'] ?? Infinity) * 1000 < this.options.keys.now();

  accept(socket: WebSocket, apiKey: string | null): void {
    this.sockets.set(socket, new Map());
    socket.on('close', () => this.sockets.delete(socket));
    // Frames are answered in order, though reading a token takes a moment.
    let answered: Promise<void> = Promise.resolve();
    socket.on('message', (data: Buffer) => {
      answered = answered
        .then(() => this.answer(socket, data.toString(), apiKey))
        .catch((error: unknown) => this.options.log(`Realtime: ${messageOf(error)}`));
    });
  }

  /**
   * What the hosted service does while its database is gone for some minutes: whoever is joined hears of no further
   * change, though heartbeats are answered. Who joins anew hears again.
   */
  forgetFeeds(): void {
    for (const channel of [...this.sockets.values()].flatMap((channels) => [...channels.values()])) {
      channel.subscriptions = [];
    }
  }

  private async answer(socket: WebSocket, data: string, apiKey: string | null): Promise<void> {
    const frame = readFrame(data);
    const channels = this.sockets.get(socket);
    if (!frame || !channels) return;
    const [joinRef, ref, topic, event, payload] = frame;
    const send = (sent: Frame) => socket.send(JSON.stringify(sent));
    const reply = (status: 'ok' | 'error', response: Payload) =>
      send([joinRef, ref, topic, 'phx_reply', { status, response }]);
    const close = (channel: Channel) => {
      channels.delete(channel.topic);
      send([channel.joinRef, null, channel.topic, 'phx_close', {}]);
    };

    if (event === 'heartbeat') {
      reply('ok', {});
      for (const channel of [...channels.values()].filter(this.isExpired)) close(channel);
    } else if (event === 'phx_join') {
      const wanted = subscriptionsOf(payload);
      const token = textOrNull(payload['access_token']) ?? apiKey ?? '';
      const caller = await this.options.keys.read(token, apiKey).catch(() => null);
      if (!caller || !wanted.every(isReadable)) {
        reply('error', {
          reason: caller
            ? 'Unable to subscribe to changes with given parameters'
            : 'InvalidJWTToken: Token has expired 60 seconds ago',
        });
        return;
      }
      const subscriptions = wanted.map((entry) => ({ ...entry, id: (this.lastId += 1) }));
      channels.set(topic, { topic, joinRef, caller, subscriptions });
      reply('ok', { postgres_changes: subscriptions });
      const ready = { channel: topic.replace('realtime:', ''), extension: 'postgres_changes', status: 'ok' };
      send([joinRef, null, topic, 'system', { ...ready, message: 'Subscribed to PostgreSQL' }]);
    } else if (event === 'access_token') {
      const channel = channels.get(topic);
      const caller = await this.options.keys.read(String(payload['access_token']), apiKey).catch(() => null);
      if (channel && caller) channel.caller = caller;
      else if (channel) close(channel);
    } else if (event === 'phx_leave') {
      reply('ok', {});
      const channel = channels.get(topic);
      if (channel) close(channel);
    }
  }

  private async deliver(change: Change): Promise<void> {
    const { db, catalogue } = this.options;
    const table = catalogue().tables.get(change.table);
    if (!table) return;
    const data = message(change, table);
    const seen = new Map<unknown, Promise<boolean>>();
    for (const [socket, channels] of this.sockets) {
      for (const channel of channels.values()) {
        const ids = matching(channel, change, table);
        if (ids.length === 0 || this.isExpired(channel)) continue;
        const who = channel.caller.claims['sub'] ?? channel.caller.role;
        const visible = seen.get(who) ?? maySee(db, channel.caller, change, table);
        seen.set(who, visible);
        if (!(await visible)) continue;
        const frame: Frame = [channel.joinRef, null, channel.topic, 'postgres_changes', { ids, data }];
        socket.send(JSON.stringify(frame));
      }
    }
  }
}
