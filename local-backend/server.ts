import { createServer, type Server } from 'node:http';
import type { PGlite } from '@electric-sql/pglite';
import { getRequestListener } from '@hono/node-server';
import { createApp } from './app';
import { Inbox } from './auth/inbox';
import { Keys } from './auth/keys';
import { readCatalogue } from './database/catalogue';
import { seedOnce } from './database/demonstration';
import { lockFolder } from './database/lock';
import { openDatabase } from './database/open';
import { Faults } from './faults';
import { firstVisitScript } from './local/firstVisit';
import { VirtualPrinter } from './local/printer';
import { consoleLog, messageOf, type Log } from './log';
import { createPaymentStandIn } from './payments/index';
import { Realtime } from './realtime/realtime';
import { acceptSockets } from './sockets';

export interface BackendOptions {
  /** 0 takes any free port. */
  port: number;
  /** Without a folder everything is kept in memory. */
  dataDir?: string;
  /** Forgets what the data folder holds. */
  fresh?: boolean;
  /** Fills a new database with the demonstration restaurant. */
  seed: boolean;
  /** Folder of the exported web app, served on the same address. */
  webRoot?: string;
  /** In place of an exported app: the port where it is rebuilt while somebody works on it. */
  devServerPort?: number;
  log?: Log;
}

export interface LocalBackend {
  url: string;
  /** The public key, which every app has. */
  anonKey: string;
  /** The key that may do everything. */
  serviceKey: string;
  db: PGlite;
  faults: Faults;
  realtime: Realtime;
  /** The clock by which sign-ins end. */
  clock: { aheadMs: number };
  /** The code last sent to this address. */
  codeFor: (email: string) => string | null;
  close: () => Promise<void>;
}

/** On this computer only: nothing here is meant for the network. */
function listen(server: Server, port: number): Promise<number> {
  return new Promise((resolve, reject) => {
    server.once('error', reject);
    server.listen(port, '127.0.0.1', () => {
      const address = server.address();
      resolve(typeof address === 'object' && address ? address.port : port);
    });
  });
}

/** The catalogue, read again whenever somebody changes tables and says so. */
async function followCatalogue(db: PGlite, log: Log) {
  let catalogue = await readCatalogue(db);
  await db.listen('pgrst', () => {
    readCatalogue(db).then(
      (fresh) => (catalogue = fresh),
      (error: unknown) => log(messageOf(error)),
    );
  });
  return () => catalogue;
}

async function assemble(server: Server, url: string, db: PGlite, options: BackendOptions, log: Log) {
  const keys = await Keys.open(options.dataDir);
  const payments = await createPaymentStandIn({ db, baseUrl: url, log });
  if (options.seed) await seedOnce(db);
  // This database never gathers by itself what its planner needs to know.
  await db.exec('analyze');

  const catalogue = await followCatalogue(db, log);
  const realtime = new Realtime({ db, catalogue, keys, log });
  await realtime.start();
  const printer = new VirtualPrinter();
  await printer.start();
  const inbox = new Inbox();
  const faults = new Faults(keys.serviceKey);
  const { webRoot, devServerPort } = options;
  const firstScript = options.seed ? await firstVisitScript(db) : '';
  const own = { inbox, printer, faults, payments };
  const app = createApp({ url, db, catalogue, keys, ...own, webRoot, firstScript, devServerPort, log });
  const sockets = acceptSockets(server, { keys, realtime, printer, devServerPort });
  const close = async () => {
    for (const socket of sockets.clients) socket.terminate();
    printer.close();
    await realtime.stop();
  };
  return { keys, inbox, faults, realtime, fetch: app.fetch, close };
}

export async function startBackend(options: BackendOptions): Promise<LocalBackend> {
  const log = options.log ?? consoleLog;
  type Answer = ReturnType<typeof getRequestListener>;
  let open: (answer: Answer) => void = () => {};
  const opened = new Promise<Answer>((resolve) => (open = resolve));
  // Pages that are opened during the start get their answer after it.
  const server = createServer((request, response) => void opened.then((answer) => answer(request, response)));
  // Callers end idle connections. On a busy computer the server would end some just as their next request comes.
  server.keepAliveTimeout = 0;
  const port = await listen(server, options.port);
  const url = `http://127.0.0.1:${port}`;

  const cleanups: (() => unknown)[] = [() => new Promise((resolve) => server.close(resolve))];
  const close = async () => {
    server.closeAllConnections();
    for (const cleanup of cleanups.splice(0).toReversed()) await cleanup();
  };
  try {
    if (options.dataDir) cleanups.push(await lockFolder(options.dataDir, port));
    const db = await openDatabase(options, log);
    cleanups.push(async () => {
      // Lets queries that still wait finish first; under them, closing would never end.
      await db.query('select');
      await db.close();
    });
    const parts = await assemble(server, url, db, options, log);
    cleanups.push(parts.close);
    open(getRequestListener(parts.fetch, { overrideGlobalObjects: false }));
    const { keys, inbox, faults, realtime } = parts;
    const codeFor = (email: string) => inbox.codeFor(email);
    const { anonKey, serviceKey, clock } = keys;
    return { url, anonKey, serviceKey, db, faults, realtime, clock, codeFor, close };
  } catch (error) {
    await close();
    throw error;
  }
}
