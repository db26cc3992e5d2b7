import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { serveStatic } from '@hono/node-server/serve-static';
import { Hono } from 'hono';

/** These carry a hash of their content in their name. */
const HASHED = /^\/(_expo\/static|assets)\//;

/** The exported web app. Any path that is no file is one of its pages; each page runs the given script first. */
export function webRoutes(root: string, firstScript: string): Hono {
  const file = join(root, 'index.html');
  const html = existsSync(file) ? readFileSync(file, 'utf8') : 'The web app has not been built.';
  const page = html.replace('<head>', () => `<head><script>${firstScript}</script>`);

  const app = new Hono();
  app.use('*', async (c, next) => {
    await next();
    const lasting = c.res.ok && HASHED.test(c.req.path);
    c.header('cache-control', lasting ? 'public, max-age=31536000, immutable' : 'no-cache');
  });
  app.get('/', (c) => c.html(page));
  app.get('*', serveStatic({ root, precompressed: true }));
  app.get('*', (c) => (HASHED.test(c.req.path) ? c.notFound() : c.html(page)));
  return app;
}
