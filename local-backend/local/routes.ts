import { Hono } from 'hono';
import type { Inbox } from '../auth/inbox';
import { type Fault, FAULT_KINDS, type Faults } from '../faults';
import { privateAddress } from './guard';
import { inboxPage, printerPage } from './pages';
import type { VirtualPrinter } from './printer';

interface Options {
  inbox: Inbox;
  printer: VirtualPrinter;
  faults: Faults;
}

const KINDS = new Set<unknown>(FAULT_KINDS);

const isFault = (value: unknown): value is Fault =>
  typeof value === 'object' && value !== null && 'kind' in value && KINDS.has(value.kind);

/** What a hosted project does not have: a look into the post, the printer, and a bad network on demand. */
export function localRoutes({ inbox, printer, faults }: Options): Hono {
  const app = new Hono();
  app.get('/info', (c) =>
    c.json({ local: true, address: privateAddress(), printer: { host: printer.host, port: printer.port } }),
  );
  app.get('/inbox', (c) => c.html(inboxPage(inbox.mails)));
  app.get('/inbox.json', (c) => c.json(inbox.mails));
  app.get('/printer', (c) => c.html(printerPage(printer.tickets, printer.port)));
  app.get('/printer.json', (c) => c.json(printer.tickets));

  app.post('/faults', async (c) => {
    const fault: unknown = await c.req.json().catch(() => null);
    if (!isFault(fault)) return c.json({ message: `kind must be one of ${[...KINDS].join(', ')}` }, 400);
    faults.add(fault);
    return c.body(null, 204);
  });
  app.delete('/faults', (c) => {
    faults.clear();
    return c.body(null, 204);
  });
  return app;
}
