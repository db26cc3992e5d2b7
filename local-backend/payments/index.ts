import type { PGlite } from '@electric-sql/pglite';
import type { Hono } from 'hono';
import { createDeviceRoutes } from './deviceRoutes';
import { createGrantRoutes } from './grants';
import { randomId } from './ids';
import { createProcessorApi } from './processorApi';
import { LEDGER_SCHEMA } from './schema';

export interface PaymentStandIn {
  /** Answers the card processor's library; belongs at /payments-stand-in. */
  app: Hono;
  /** The simulated reader and card field of the browser; belongs at /local. */
  deviceRoutes: Hono;
  /** Where people change what the accounts may do; belongs at /local. */
  grantRoutes: Hono;
  /** Settings that point the edge functions here. */
  env: Record<string, string>;
}

interface Options {
  db: PGlite;
  baseUrl: string;
  log: (message: string) => void;
}

/**
 * Takes the place of the card processor, and of the mail service for receipts, on this computer. Its books survive
 * restarts, its keys don't.
 */
export async function createPaymentStandIn({ db, baseUrl, log }: Options): Promise<PaymentStandIn> {
  await db.exec(LEDGER_SCHEMA);
  const keys = { test: randomId('sk_test'), live: randomId('sk_live') };
  const isSignedIn = async (authorization: string) => {
    const answer = await fetch(new URL('/auth/v1/user', baseUrl), { headers: { authorization } });
    return answer.ok;
  };
  const app = createProcessorApi(db, keys, log);
  const mailKey = randomId('mail');
  app.post('/mail', async (context) => {
    if (context.req.header('authorization') !== `Bearer ${mailKey}`) return context.body(null, 401);
    const { to, text } = await context.req.json<{ to: string; text: string }>();
    log(`Receipt for ${to}:\n${text}`);
    return context.json({});
  });
  return {
    app,
    deviceRoutes: createDeviceRoutes(db, isSignedIn),
    grantRoutes: createGrantRoutes(db),
    env: {
      PAYMENTS_API_URL: `${baseUrl}/payments-stand-in`,
      STRIPE_SECRET_KEY_TEST: keys.test,
      STRIPE_SECRET_KEY_LIVE: keys.live,
      STRIPE_PUBLISHABLE_KEY_TEST: randomId('pk_test'),
      STRIPE_PUBLISHABLE_KEY_LIVE: randomId('pk_live'),
      MAIL_API_URL: `${baseUrl}/payments-stand-in/mail`,
      MAIL_API_KEY: mailKey,
      MAIL_FROM: 'receipts@localhost',
    },
  };
}
