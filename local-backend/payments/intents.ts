import { cardDeclined, type Card } from './cards';
import type { Form } from './form';
import { randomId } from './ids';
import { type Caller, type IntentRow, type Sql, readAccount } from './ledger';
import { ProcessorError, missing, wrongState } from './processorError';

const SMALLEST_CHARGE_CENTS = 50;
const LONGEST_HOLD_MS = 7 * 24 * 60 * 60_000;
const OPEN_STATUSES = ['requires_payment_method', 'requires_confirmation'];

async function save(sql: Sql, { id }: IntentRow, change: Partial<IntentRow>): Promise<IntentRow> {
  const columns = Object.keys(change);
  const { rows } = await sql.query<IntentRow>(
    `update payment_stand_in.intents set ${columns.map((name, i) => `${name} = $${i + 2}`).join(', ')}
     where id = $1 returning *`,
    [id, ...Object.values(change)],
  );
  if (!rows[0]) throw missing('payment_intent', id);
  return rows[0];
}

/** The processor looks at the account only when a card comes. */
async function requireCardFeatures(sql: Sql, { account, can_increment }: IntentRow): Promise<void> {
  if (can_increment && !(await readAccount(sql, account)).can_increment) {
    throw new ProcessorError(400, 'This account is not eligible for the requested card features.', {
      param: 'payment_method_options',
    });
  }
}

export async function createIntent(sql: Sql, caller: Caller, form: Form): Promise<IntentRow> {
  const amount = form.cents('amount');
  if (amount < SMALLEST_CHARGE_CENTS) {
    throw new ProcessorError(400, 'Amount must be at least $0.50 usd', {
      code: 'amount_too_small',
      param: 'amount',
    });
  }
  const fee = form.has('application_fee_amount') ? form.cents('application_fee_amount') : 0;
  if (fee > amount) {
    throw new ProcessorError(400, 'The application fee cannot be greater than the amount.', {
      param: 'application_fee_amount',
    });
  }
  const canIncrement =
    form.text('payment_method_options[card][request_incremental_authorization]') === 'if_available';
  const id = randomId('pi');
  const { rows } = await sql.query<IntentRow>(
    `insert into payment_stand_in.intents
       (id, account, livemode, client_secret, method_type, capture_method, can_increment, amount, application_fee, metadata)
     values ($1, $2, $3, $4, $5, $6, $7, $8, $9, $10) returning *`,
    [
      id,
      caller.account,
      caller.livemode,
      `${id}_${randomId('secret')}`,
      form.text('payment_method_types[0]') || 'card',
      form.text('capture_method') || 'automatic',
      canIncrement,
      amount,
      fee,
      form.record('metadata'),
    ],
  );
  if (!rows[0]) throw new Error('The intent was not written.');
  return rows[0];
}

export async function findIntent(sql: Sql, caller: Caller, id: string): Promise<IntentRow> {
  const { rows } = await sql.query<IntentRow>(
    `select * from payment_stand_in.intents where id = $1 and account = $2`,
    [id, caller.account],
  );
  const intent = rows[0];
  if (!intent) throw missing('payment_intent', id);
  if (intent.livemode !== caller.livemode) {
    const [made, used] = intent.livemode ? ['live', 'test'] : ['test', 'live'];
    throw missing(
      'payment_intent',
      id,
      `; a similar object exists in ${made} mode, but a ${used} mode key was used to make this request.`,
    );
  }
  const isExpired = Date.now() > intent.created_at.getTime() + LONGEST_HOLD_MS;
  return isExpired && intent.status === 'requires_capture' ? cancelIntent(sql, intent) : intent;
}

export async function findIntentBySecret(sql: Sql, secret: unknown): Promise<IntentRow> {
  const { rows } = await sql.query<IntentRow>(
    `select * from payment_stand_in.intents where client_secret = $1 and not livemode`,
    [typeof secret === 'string' ? secret : ''],
  );
  if (!rows[0]) throw missing('payment_intent', 'with this client secret');
  return rows[0];
}

/** A card is presented on the reader, with the tip that the customer chose there. */
export async function collectCard(sql: Sql, intent: IntentRow, card: Card, tip: number): Promise<IntentRow> {
  if (!OPEN_STATUSES.includes(intent.status)) throw cannot('collect a card for', intent);
  return save(sql, intent, {
    card_id: card.id,
    status: 'requires_confirmation',
    amount: intent.amount - intent.tip + tip,
    tip,
  });
}

export async function forgetCard(sql: Sql, intent: IntentRow): Promise<IntentRow> {
  return intent.status === 'requires_confirmation' ? save(sql, intent, withoutCard(intent)) : intent;
}

const withoutCard = ({ amount, tip }: IntentRow) => ({
  card_id: null,
  status: 'requires_payment_method',
  amount: amount - tip,
  tip: 0,
});

export async function confirmIntent(sql: Sql, intent: IntentRow, card: Card): Promise<IntentRow> {
  if (!OPEN_STATUSES.includes(intent.status)) throw cannot('confirm', intent);
  await requireCardFeatures(sql, intent);
  if (card.declined) {
    await save(sql, intent, withoutCard(intent));
    throw cardDeclined();
  }
  const paid =
    intent.capture_method === 'manual'
      ? { status: 'requires_capture', held: intent.amount }
      : { status: 'succeeded', captured: intent.amount };
  return save(sql, intent, { card_id: card.id, ...paid });
}

export async function incrementHold(sql: Sql, intent: IntentRow, form: Form): Promise<IntentRow> {
  if (intent.status !== 'requires_capture') throw cannot('increment', intent);
  const amount = form.cents('amount');
  if (!intent.can_increment) {
    throw new ProcessorError(400, 'This PaymentIntent is not eligible for incremental authorization.');
  }
  if (amount <= intent.amount) {
    throw new ProcessorError(400, 'The new amount must be greater than the current one.', {
      param: 'amount',
    });
  }
  return save(sql, intent, { amount, held: amount });
}

export async function captureIntent(sql: Sql, intent: IntentRow, form: Form): Promise<IntentRow> {
  if (intent.status !== 'requires_capture') throw cannot('capture', intent);
  const amount = form.has('amount_to_capture') ? form.cents('amount_to_capture') : intent.held;
  if (amount > intent.held || amount === 0) {
    throw new ProcessorError(400, 'The amount to capture must be within the authorized amount.', {
      code: amount === 0 ? 'amount_too_small' : 'amount_too_large',
      param: 'amount_to_capture',
    });
  }
  return save(sql, intent, { status: 'succeeded', held: 0, captured: amount });
}

export async function cancelIntent(sql: Sql, intent: IntentRow): Promise<IntentRow> {
  if (![...OPEN_STATUSES, 'requires_capture'].includes(intent.status)) throw cannot('cancel', intent);
  const card = intent.status === 'requires_capture' ? {} : withoutCard(intent);
  return save(sql, intent, { ...card, status: 'canceled', held: 0 });
}

export async function refundIntent(sql: Sql, intent: IntentRow, form: Form) {
  const left = intent.captured - intent.refunded;
  if (intent.captured === 0) {
    throw new ProcessorError(
      400,
      `This PaymentIntent (${intent.id}) does not have a successful charge to refund.`,
    );
  }
  if (left === 0) {
    throw new ProcessorError(400, `The charge of ${intent.id} has already been refunded.`, {
      code: 'charge_already_refunded',
    });
  }
  const amount = form.has('amount') ? form.cents('amount') : left;
  if (amount > left || amount === 0) {
    throw new ProcessorError(400, 'The refund must be within the unrefunded amount of the charge.', {
      param: 'amount',
    });
  }
  const id = randomId('re');
  await sql.query(`insert into payment_stand_in.refunds (id, intent_id, amount) values ($1, $2, $3)`, [
    id,
    intent.id,
    amount,
  ]);
  await save(sql, intent, { refunded: intent.refunded + amount });
  return { id, object: 'refund', amount, currency: 'usd', payment_intent: intent.id, status: 'succeeded' };
}

const cannot = (verb: string, { status }: IntentRow) =>
  wrongState(`You cannot ${verb} this PaymentIntent because it has a status of ${status}.`);
