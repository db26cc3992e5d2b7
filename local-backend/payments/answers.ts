import type { Card } from './cards';
import type { IntentRow, Sql } from './ledger';

type Expands = (path: string) => boolean;

/** What the processor keeps of a payment: percent and fixed cents. */
const RATES = { card_present: { percent: 2.7, cents: 10 }, card: { percent: 3.5, cents: 30 } };
const FOREIGN_PERCENT = 1.5;

function processorFee(intent: IntentRow, card: Card): number {
  const rate = intent.method_type === 'card_present' ? RATES.card_present : RATES.card;
  const percent = rate.percent + (card.country === 'US' ? 0 : FOREIGN_PERCENT);
  return Math.round((intent.captured * percent) / 100) + rate.cents;
}

function balanceOf(intent: IntentRow, card: Card) {
  const stripeFee = processorFee(intent, card);
  const fee = stripeFee + intent.application_fee;
  return {
    id: `txn_${intent.id.slice(3)}`,
    object: 'balance_transaction',
    amount: intent.captured,
    currency: 'usd',
    fee,
    fee_details: [
      { type: 'stripe_fee', amount: stripeFee, currency: 'usd' },
      { type: 'application_fee', amount: intent.application_fee, currency: 'usd' },
    ].filter((detail) => detail.amount > 0),
    net: intent.captured - fee,
  };
}

function chargeOf(intent: IntentRow, card: Card, expands: Expands) {
  const { brand, last4, country } = card;
  const incremental = {
    incremental_authorization: { status: intent.can_increment ? 'available' : 'unavailable' },
  };
  const balance = intent.captured > 0 ? balanceOf(intent, card) : null;
  return {
    id: `ch_${intent.id.slice(3)}`,
    object: 'charge',
    amount: intent.amount,
    amount_captured: intent.captured,
    amount_refunded: intent.refunded,
    application_fee_amount: intent.application_fee || null,
    balance_transaction: expands('latest_charge.balance_transaction') ? balance : (balance?.id ?? null),
    captured: intent.captured > 0,
    livemode: intent.livemode,
    paid: true,
    payment_intent: intent.id,
    payment_method_details: {
      type: intent.method_type,
      [intent.method_type]: { brand, last4, country, ...(intent.method_type === 'card' && incremental) },
    },
    refunded: intent.captured > 0 && intent.refunded === intent.captured,
    status: 'succeeded',
  };
}

export function presentCard({ id, brand, last4, country }: Card, type = 'card') {
  return { id, object: 'payment_method', type, [type]: { brand, last4, country } };
}

export async function presentIntent(sql: Sql, intent: IntentRow, expands: Expands) {
  const { rows } = await sql.query<Card>(`select * from payment_stand_in.cards where id = $1`, [
    intent.card_id,
  ]);
  const card = rows[0];
  const isAuthorized = intent.held > 0 || intent.captured > 0 || intent.status === 'canceled';
  const charge = card && isAuthorized ? chargeOf(intent, card, expands) : null;
  const method = card ? presentCard(card, intent.method_type) : null;
  return {
    id: intent.id,
    object: 'payment_intent',
    amount: intent.amount,
    amount_capturable: intent.held,
    amount_details: { tip: intent.tip > 0 ? { amount: intent.tip } : {} },
    amount_received: intent.captured,
    application_fee_amount: intent.application_fee || null,
    capture_method: intent.capture_method,
    client_secret: intent.client_secret,
    created: Math.floor(intent.created_at.getTime() / 1000),
    currency: 'usd',
    latest_charge: expands('latest_charge') ? charge : (charge?.id ?? null),
    livemode: intent.livemode,
    metadata: intent.metadata,
    payment_method: expands('payment_method') ? method : (method?.id ?? null),
    payment_method_types: [intent.method_type],
    status: intent.status,
  };
}
