import type { PGlite } from '@electric-sql/pglite';
import { Hono } from 'hono';
import { presentCard, presentIntent } from './answers';
import { type Card, cardDeclined, isTestCardName, keepTestCard, readTypedCard } from './cards';
import { collectCard, confirmIntent, findIntentBySecret, forgetCard } from './intents';
import { type IntentRow, type Sql, readAccount } from './ledger';
import { ProcessorError, answerOf, missing } from './processorError';

type Body = Record<string, unknown>;

async function findCard(sql: Sql, id: unknown): Promise<Card> {
  const { rows } = await sql.query<Card>(`select * from payment_stand_in.cards where id = $1`, [
    typeof id === 'string' ? id : '',
  ]);
  if (!rows[0]) throw missing('payment_method', typeof id === 'string' ? id : '');
  return rows[0];
}

async function payWithTypedCard(sql: Sql, body: Body): Promise<IntentRow> {
  const intent = await findIntentBySecret(sql, body['client_secret']);
  return confirmIntent(sql, intent, await findCard(sql, body['payment_method']));
}

async function collectOnReader(sql: Sql, body: Body): Promise<IntentRow> {
  const tip = body['tip_cents'] ?? 0;
  const card = body['card'] ?? 'success';
  if (typeof tip !== 'number' || !Number.isInteger(tip) || tip < 0) {
    throw new ProcessorError(400, 'The tip must be a whole number of cents.', { param: 'tip_cents' });
  }
  if (!isTestCardName(card)) throw new ProcessorError(400, 'No such test card.', { param: 'card' });
  const intent = await findIntentBySecret(sql, body['client_secret']);
  return collectCard(sql, intent, await keepTestCard(sql, card), tip);
}

async function confirmOnReader(sql: Sql, body: Body): Promise<IntentRow> {
  const intent = await findIntentBySecret(sql, body['client_secret']);
  if (!intent.card_id) throw cardDeclined();
  return confirmIntent(sql, intent, await findCard(sql, intent.card_id));
}

const cancelOnReader = async (sql: Sql, body: Body) =>
  forgetCard(sql, await findIntentBySecret(sql, body['client_secret']));

const INTENT_STEPS = {
  '/cards/confirm': payWithTypedCard,
  '/reader/collect': collectOnReader,
  '/reader/confirm': confirmOnReader,
  '/reader/cancel': cancelOnReader,
};

/** What a card reader and the processor's card field do on a tablet, for the browser. Test mode only. */
export function createDeviceRoutes(
  db: PGlite,
  isSignedIn: (authorization: string) => Promise<boolean>,
): Hono {
  const app = new Hono();

  const route = (path: string, step: (sql: Sql, body: Body) => Promise<object>) =>
    app.post(path, async (context) => {
      if (!(await isSignedIn(context.req.header('authorization') ?? ''))) {
        return context.json({ error: { code: 'unauthorized', message: 'Please sign in again.' } }, 401);
      }
      const input: unknown = await context.req.json().catch(() => null);
      const body = typeof input === 'object' && input !== null ? { ...input } : {};
      const answer = await db.transaction((sql) => answerOf(() => step(sql, body)));
      return context.json(answer.body, answer.status);
    });

  route('/cards/payment-method', async (sql, body) =>
    presentCard(await keepTestCard(sql, readTypedCard(body))),
  );
  route('/reader/settings', async (sql, body) => {
    const { account } = await findIntentBySecret(sql, body['client_secret']);
    return { asks_for_tips: (await readAccount(sql, account)).asks_for_tips };
  });
  for (const [path, step] of Object.entries(INTENT_STEPS)) {
    route(path, async (sql, body) => ({
      payment_intent: await presentIntent(sql, await step(sql, body), () => true),
    }));
  }
  return app;
}
