import { createHash } from 'node:crypto';
import type { PGlite } from '@electric-sql/pglite';
import { Hono, type Context } from 'hono';
import { presentIntent } from './answers';
import { KeysInUse, type SecretKeys, answerOnce, readCaller } from './callers';
import { Form } from './form';
import {
  cancelIntent,
  captureIntent,
  createIntent,
  findIntent,
  incrementHold,
  refundIntent,
} from './intents';
import { type Caller, type IntentRow, type Sql, readLedger } from './ledger';
import { ProcessorError, answerOf } from './processorError';
import { createConnectionToken, createLocation, createReader, listReaders } from './terminal';

type Operation = (sql: Sql, caller: Caller, form: Form, id: string) => Promise<object>;

const intentAnswer =
  (work: (...from: Parameters<Operation>) => Promise<IntentRow>): Operation =>
  async (sql, caller, form, id) =>
    presentIntent(sql, await work(sql, caller, form, id), (path) => form.expands(path));

const intentChange = (change: (sql: Sql, intent: IntentRow, form: Form) => Promise<IntentRow>) =>
  intentAnswer(async (sql, caller, form, id) => change(sql, await findIntent(sql, caller, id), form));

const OPERATIONS: [method: 'GET' | 'POST', path: string, operation: Operation][] = [
  ['POST', '/v1/payment_intents', intentAnswer(createIntent)],
  ['GET', '/v1/payment_intents/:id', intentChange(async (_sql, intent) => intent)],
  ['POST', '/v1/payment_intents/:id/capture', intentChange(captureIntent)],
  ['POST', '/v1/payment_intents/:id/cancel', intentChange(cancelIntent)],
  ['POST', '/v1/payment_intents/:id/increment_authorization', intentChange(incrementHold)],
  [
    'POST',
    '/v1/refunds',
    async (sql, caller, form) =>
      refundIntent(sql, await findIntent(sql, caller, form.text('payment_intent')), form),
  ],
  ['POST', '/v1/terminal/connection_tokens', createConnectionToken],
  ['POST', '/v1/terminal/locations', createLocation],
  ['POST', '/v1/terminal/readers', createReader],
  ['GET', '/v1/terminal/readers', listReaders],
];

/** The calls of the processor that the register's backend makes, and the books for whoever tests it. */
export function createProcessorApi(db: PGlite, keys: SecretKeys, log: (message: string) => void): Hono {
  const app = new Hono();
  const inUse = new KeysInUse();

  const answer = async (context: Context, operation: Operation) => {
    const { req } = context;
    const text = req.method === 'GET' ? new URL(req.url).search : await req.text();
    const form = new Form(new URLSearchParams(text));
    const key = req.header('idempotency-key');
    const request = createHash('sha256').update(`${req.path}\n${text}`).digest('hex');
    const run = () =>
      db.transaction(async (sql) => {
        const caller = await readCaller(sql, keys, req.raw.headers);
        const work = () => operation(sql, caller, form, req.param('id') ?? '');
        return key ? answerOnce(sql, caller, key, request, work) : answerOf(work);
      });
    const { status, body, isReplayed } = await (key
      ? inUse.during(`${req.header('stripe-account')} ${key}`, run)
      : run());
    if (isReplayed) context.header('Idempotent-Replayed', 'true');
    return context.json(body, status);
  };

  for (const [method, path, operation] of OPERATIONS) {
    app.on(method, path, (context) => answer(context, operation));
  }
  app.get('/ledger', async (context) => context.json({ intents: await readLedger(db) }));
  app.onError((error, context) => {
    if (error instanceof ProcessorError) return context.json(error.body, error.status);
    log(`The payment stand-in failed: ${error.message}`);
    return context.json({ error: { type: 'api_error', message: 'An unexpected error occurred.' } }, 500);
  });
  return app;
}
