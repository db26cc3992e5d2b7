import { AsyncLocalStorage } from 'node:async_hooks';
import { existsSync } from 'node:fs';
import { pathToFileURL } from 'node:url';
import { Hono } from 'hono';
import { WebSocket } from 'ws';
import { repositoryRoot } from '../database/sqlFiles';
import { type Log, messageOf } from '../log';

type Handler = (request: Request) => Response | Promise<Response>;

class Runtime {
  readonly settings = new AsyncLocalStorage<Record<string, string>>();
  readonly env = { get: (name: string) => this.settings.getStore()?.[name] };
  private readonly handlers = new Map<string, Promise<Handler>>();
  private served: Handler | null = null;
  /** A module announces its handler while it loads, so they load one after the other. */
  private loading: Promise<unknown> = Promise.resolve();

  readonly serve = (handler: Handler) => {
    this.served = handler;
  };

  handlerOf(path: string): Promise<Handler> {
    const known = this.handlers.get(path);
    if (known) return known;
    const handler = this.loading.then(() => this.load(path));
    this.loading = handler.catch(() => {});
    this.handlers.set(path, handler);
    return handler;
  }

  private async load(path: string): Promise<Handler> {
    await import(/* @vite-ignore */ pathToFileURL(path).href);
    const handler = this.served;
    this.served = null;
    if (handler) return handler;
    throw new Error('It never calls Deno.serve.');
  }
}

// One for the process, even where tests load this module several times: the functions ask for it by name.
const shared = globalThis as typeof globalThis & { edgeRuntime?: Runtime };
const runtime = (shared.edgeRuntime ??= new Runtime());
Object.assign(globalThis, { Deno: runtime });

// Their client library misses it in Node 20.
if (!('WebSocket' in globalThis)) Object.assign(globalThis, { WebSocket });

/** Runs supabase/functions as a hosted project does: each function gets the request and its settings. */
export function functionRoutes(env: Record<string, string>, log: Log): Hono {
  const app = new Hono();
  app.all('/:name', async (c) => {
    const name = c.req.param('name');
    const path = `${repositoryRoot}/supabase/functions/${name}/index.ts`;
    if (!/^[a-z][\w-]*$/.test(name) || !existsSync(path)) {
      return c.json({ code: 'NOT_FOUND', message: 'Requested function was not found' }, 404);
    }
    try {
      const handler = await runtime.handlerOf(path);
      return await runtime.settings.run(env, async () => handler(c.req.raw));
    } catch (error) {
      log(`Edge function ${name}: ${messageOf(error)}`);
      return c.json({ code: 'WORKER_ERROR', message: 'Function exited due to an error' }, 500);
    }
  });
  return app;
}
