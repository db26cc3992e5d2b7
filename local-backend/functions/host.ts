import { AsyncLocalStorage } from 'node:async_hooks';
import { existsSync } from 'node:fs';
import { pathToFileURL } from 'node:url';
import { Hono } from 'hono';
import { WebSocket } from 'ws';
import { repositoryRoot } from '../database/sqlFiles';
import { type Log, messageOf } from '../log';

type Handler = (request: Request) => Response | Promise<Response>;

const settings = new AsyncLocalStorage<Record<string, string>>();
const handlers = new Map<string, Promise<Handler>>();
let served: Handler | null = null;

// What edge functions find in their own runtime, and what their client library misses in Node 20.
Object.assign(globalThis, {
  Deno: {
    serve: (handler: Handler) => {
      served = handler;
    },
    env: { get: (name: string) => settings.getStore()?.[name] },
  },
  ...(!('WebSocket' in globalThis) && { WebSocket }),
});

async function importHandler(path: string): Promise<Handler> {
  await import(/* @vite-ignore */ pathToFileURL(path).href);
  const handler = served;
  served = null;
  if (handler) return handler;
  throw new Error('It never calls Deno.serve.');
}

/** A module announces its handler while it loads, so they load one after the other. */
let loading: Promise<unknown> = Promise.resolve();

function handlerOf(path: string): Promise<Handler> {
  const known = handlers.get(path);
  if (known) return known;
  const handler = loading.then(() => importHandler(path));
  loading = handler.catch(() => {});
  handlers.set(path, handler);
  return handler;
}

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
      const handler = await handlerOf(path);
      return await settings.run(env, async () => handler(c.req.raw));
    } catch (error) {
      log(`Edge function ${name}: ${messageOf(error)}`);
      return c.json({ code: 'WORKER_ERROR', message: 'Function exited due to an error' }, 500);
    }
  });
  return app;
}
