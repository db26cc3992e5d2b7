import type { Transaction } from '@electric-sql/pglite';

export type Sql = Pick<Transaction, 'query'>;

/** Who asks: the connected account and the mode of the key. Nothing of one is visible to another. */
export interface Caller {
  account: string;
  livemode: boolean;
}

export interface IntentRow extends Caller {
  id: string;
  client_secret: string;
  method_type: string;
  capture_method: string;
  can_increment: boolean;
  status: string;
  amount: number;
  tip: number;
  held: number;
  captured: number;
  refunded: number;
  application_fee: number;
  card_id: string | null;
  metadata: Record<string, string>;
  created_at: Date;
}

/** What the processor has granted to an account. */
export async function readAccount(sql: Sql, id: string) {
  const { rows } = await sql.query<{ can_increment: boolean; asks_for_tips: boolean }>(
    `select can_increment, asks_for_tips from payment_stand_in.accounts where id = $1`,
    [id],
  );
  return rows[0] ?? { can_increment: false, asks_for_tips: false };
}

/** Every intent with its card and refunds, in the order of their making. */
export async function readLedger(sql: Sql) {
  const { rows } = await sql.query<IntentRow & { refunds: { id: string; amount: number }[] }>(`
    select i.*, c.brand as card_brand, c.last4 as card_last4,
      coalesce((
        select json_agg(json_build_object('id', r.id, 'amount', r.amount) order by r.created_at)
        from payment_stand_in.refunds r where r.intent_id = i.id
      ), '[]') as refunds
    from payment_stand_in.intents i left join payment_stand_in.cards c on c.id = i.card_id
    order by i.position`);
  return rows.map(({ client_secret: _secret, card_id: _card, ...intent }) => intent);
}
