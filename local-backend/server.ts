import { createServer, type Server } from 'node:http';
import { getRequestListener } from '@hono/node-server';
import type { PGlite } from '@electric-sql/pglite';
import { Hono } from 'hono';
import { cors } from 'hono/cors';
import { Inbox } from './auth/inbox';
import { Keys } from './auth/keys';
import { authRoutes } from './auth/routes';
import { Sessions } from './auth/sessions';
import { readCatalogue } from './database/catalogue';
import { seedOnce } from './database/demonstration';
import { openDatabase } from './database/open';
import { consoleLog, type Log } from './log';
import { restRoutes } from './rest/routes';

export interface BackendOptions {
  /** 0 takes any free port. */
  port: number;
  /** Without a folder everything is kept in memory. */
  dataDir?: string;
  /** Fills a new database with the demonstration restaurant. */
  seed: boolean;
  /** Folder of the exported web app, served on the same address. */
  webRoot?: string;
  log?: Log;
}

export interface LocalBackend {
  url: string;
  anonKey: string;
  serviceKey: string;
  db: PGlite;
  /** The code last sent to this address. */
  codeFor: (email: string) => string | null;
  close(): Promise<void>;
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

export async function startBackend(options: BackendOptions): Promise<LocalBackend> {
  const log = options.log ?? consoleLog;
  const app = new Hono();
  const handle = getRequestListener(app.fetch);
  const server = createServer((request, response) => void handle(request, response));
  const url = `http://127.0.0.1:${await listen(server, options.port)}`;

  const db = await openDatabase(options.dataDir, log);
  if (options.seed) await seedOnce(db);
  let catalogue = await readCatalogue(db);
  await db.listen('pgrst', () => void readCatalogue(db).then((fresh) => (catalogue = fresh)));

  const keys = await Keys.open(options.dataDir);
  const inbox = new Inbox();
  app.use('*', cors({ origin: '*', exposeHeaders: ['content-range', 'x-supabase-api-version'] }));
  app.route('/auth/v1', authRoutes(new Sessions(db, keys), keys, inbox, log));
  app.route('/rest/v1', restRoutes({ db, catalogue: () => catalogue, identify: keys.identify, log }));

  return {
    url,
    anonKey: keys.anonKey,
    serviceKey: keys.serviceKey,
    db,
    codeFor: (email) => inbox.codeFor(email),
    async close() {
      server.closeAllConnections();
      await new Promise((resolve) => server.close(resolve));
      await db.close();
    },
  };
}
