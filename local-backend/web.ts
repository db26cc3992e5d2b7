import { serveStatic } from '@hono/node-server/serve-static';
import { Hono } from 'hono';

/** These carry a hash of their content in their name. */
const HASHED = /^\/(_expo\/static|assets)\//;

/** The exported web app. Any path that is no file is one of its pages. */
export function webRoutes(root: string): Hono {
  const app = new Hono();
  app.use('*', async (c, next) => {
    await next();
    const lasting = c.res.ok && HASHED.test(c.req.path);
    c.header('cache-control', lasting ? 'public, max-age=31536000, immutable' : 'no-cache');
  });
  app.get('*', serveStatic({ root, precompressed: true }));
  app.get('*', (c, next) => (HASHED.test(c.req.path) ? c.notFound() : next()));
  app.get('*', serveStatic({ root, path: 'index.html', precompressed: true }));
  return app;
}
