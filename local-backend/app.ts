import type { PGlite } from '@electric-sql/pglite';
import type { HttpBindings } from '@hono/node-server';
import { serveStatic } from '@hono/node-server/serve-static';
import { Hono } from 'hono';
import { cors } from 'hono/cors';
import { proxy } from 'hono/proxy';
import type { Inbox } from './auth/inbox';
import type { Keys } from './auth/keys';
import { authRoutes } from './auth/routes';
import { Sessions } from './auth/sessions';
import type { Catalogue } from './database/catalogue';
import { repositoryRoot } from './database/sqlFiles';
import type { Faults } from './faults';
import { functionRoutes } from './functions/host';
import { onlyFromHere } from './local/guard';
import type { VirtualPrinter } from './local/printer';
import { localRoutes } from './local/routes';
import { messageOf, type Log } from './log';
import type { PaymentStandIn } from './payments/index';
import { restRoutes } from './rest/routes';
import { webRoutes } from './web';

interface Parts {
  url: string;
  db: PGlite;
  catalogue: () => Catalogue;
  keys: Keys;
  inbox: Inbox;
  printer: VirtualPrinter;
  faults: Faults;
  payments: PaymentStandIn;
  webRoot?: string;
  firstScript: string;
  devServerPort?: number;
  log: Log;
}

/** Every address of the server: the project's API first, then what exists only here, then the web app. */
export function createApp(parts: Parts) {
  const {
    url,
    db,
    catalogue,
    keys,
    inbox,
    printer,
    faults,
    payments,
    webRoot,
    firstScript,
    devServerPort,
    log,
  } = parts;
  const app = new Hono<{ Bindings: HttpBindings }>();
  app.onError((error, c) => {
    log(`${c.req.method} ${c.req.path}: ${messageOf(error)}`);
    return c.json({ message: 'Internal server error' }, 500);
  });

  app.use('*', cors({ origin: '*', exposeHeaders: ['content-range', 'x-supabase-api-version'] }));
  for (const api of ['/auth/*', '/rest/*', '/functions/*']) app.use(api, faults.middleware);
  app.route('/auth/v1', authRoutes(new Sessions(db, keys), keys, inbox, log));
  app.route('/rest/v1', restRoutes({ db, catalogue, identify: keys.identify, log }));
  const project = {
    SUPABASE_URL: url,
    SUPABASE_PUBLISHABLE_KEYS: JSON.stringify({ default: keys.anonKey }),
    SUPABASE_SECRET_KEYS: JSON.stringify({ default: keys.serviceKey }),
  };
  app.route('/functions/v1', functionRoutes({ ...payments.env, ...project }, log));

  for (const own of ['/local/*', '/payments-stand-in/*']) app.use(own, onlyFromHere);
  app.route('/payments-stand-in', payments.app);
  app.route('/local', localRoutes({ inbox, printer, faults }));
  app.route('/local', payments.deviceRoutes);
  app.route('/local', payments.grantRoutes);
  app.get('/demo/*', serveStatic({ root: `${repositoryRoot}/supabase` }));

  if (devServerPort) {
    app.all('*', (c) => {
      const { pathname, search } = new URL(c.req.url);
      return proxy(`http://127.0.0.1:${devServerPort}${pathname}${search}`, c.req);
    });
  } else if (webRoot) {
    app.route('/', webRoutes(webRoot, firstScript));
  }
  return app;
}
