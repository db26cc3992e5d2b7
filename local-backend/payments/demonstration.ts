import type { Sql } from './ledger';

const CARD = 'pm_demonstration';

/**
 * Enters the demonstration's accounts, readers' locations and card payments into the books, so that cards can be taken,
 * captured, released and refunded.
 */
export async function enterDemonstrationPayments(sql: Sql): Promise<void> {
  await sql.query(
    `insert into payment_stand_in.accounts (id, livemode, can_increment, asks_for_tips)
     select m.related_accounts ->> mode.name, mode.is_live, true, true
     from public.merchants m, (values ('test_account_id', false), ('live_account_id', true)) mode (name, is_live)`,
  );
  await sql.query(
    `insert into payment_stand_in.terminal_locations (id, account, livemode, display_name)
     select t.stripe_id, m.related_accounts ->> 'test_account_id', false, l.name
     from public.terminal_locations t join public.locations l on l.id = t.location_id
     join public.merchants m on m.id = l.merchant_id`,
  );
  await sql.query(
    `insert into payment_stand_in.cards (id, brand, last4, country, declined)
     values ($1, 'visa', '4242', 'US', false) on conflict do nothing`,
    [CARD],
  );
  await sql.query(
    `insert into payment_stand_in.intents (
       id, account, livemode, client_secret, method_type, capture_method, can_increment, status, amount, held, captured,
       refunded, card_id, created_at
     )
     select
       c.processor_transaction_id, c.processor_merchant_id, c.livemode, c.processor_transaction_id || '_secret',
       case c.payment_method when 'card-present' then 'card_present' else 'card' end,
       case c.payment_method when 'card-present' then 'automatic' else 'manual' end, true,
       case when c.refunded > 0 then 'succeeded' else c.status end, c.amount,
       case c.status when 'requires_capture' then c.amount else 0 end,
       case when c.status = 'succeeded' or c.refunded > 0 then c.amount else 0 end, c.refunded, $1, c.created_at
     from public.charges c
     where c.processor_transaction_id like 'pi\\_demo%'`,
    [CARD],
  );
  await sql.query(
    `insert into payment_stand_in.refunds (id, intent_id, amount, created_at)
     select 're' || substr(id, 3), id, refunded, created_at from payment_stand_in.intents
     where id like 'pi\\_demo%' and refunded > 0`,
  );
}
