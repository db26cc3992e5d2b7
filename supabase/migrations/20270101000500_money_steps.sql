-- Money steps of the edge functions; nobody else may call them. Each step is a pair of procedures: "begin" checks the
-- caller's rights and the request and says what to do at the card processor, the function does it, "record" writes the
-- outcome in one transaction. p_request is the body as the register sent it, p_key the idempotency key or null
-- (checkout needs one). A refusal is an exception whose message a cashier understands; its code is 42501 for missing
-- rights and 22023 or P0001 for everything else.
--
-- Every "begin" answers one of
--   {"answer": {...}}   The key was settled before: hand this on and call nothing else.
--   {"intents": [{"intent_id", "stripe_account_id", "livemode", "action", "amount", "refunded"}, ...]}
--     action "verify"   Read the intent and report it.
--            "capture"  Take `amount` cents of the hold, tip included.
--            "release"  Give back all that is left: cancel a hold, or refund a payment that succeeded. Fine if done.
--            "refund"   Refund `amount` cents; `refunded` were returned before, so both make a key for the processor.
--     The list is empty when no card is involved: call "record" with an empty list all the same.
--
-- "record" takes one entry for each intent, as the processor reports it afterwards:
--   {"intent_id", "status", "amount", "refunded"}
--     status            "requires_capture", "succeeded" or "canceled", also when a capture comes too late
--     amount            cents held or taken, tip included
--     refunded          cents returned so far, all refunds together (0 when missing)
--     and where known   "card_country", "fee_cents" (the processor's fee), "platform_fee_cents", "foreign_fee_cents",
--                       "data" (a record kept with the charge: {"brand", "last4", "can_be_raised"})
--   Leave an intent out when the processor refused; record the others without the key, which is still needed for the
--   rest, then answer with the refusal.
-- Its answer is the function's answer.

-- A merchant's connected account for the mode. Placeholders don't count; a test account never serves as the live one.
create function private.account_of(m public.merchants, p_test_mode boolean) returns text
language sql immutable set search_path = '' as $$
  with ids as (
    select trim(c.id) as id, c.is_test, c.place
    from (values
      (m.related_accounts ->> 'test_account_id', true, 1),
      (m.data ->> 'test_account_id', true, 2),
      (m.data ->> 'test_stripe_account_id', true, 3),
      (m.data #>> '{stripe,test_account_id}', true, 4),
      (m.related_accounts ->> 'live_account_id', false, 5),
      (m.data ->> 'live_account_id', false, 6),
      (m.data ->> 'stripe_account_id', false, 7),
      (m.data #>> '{stripe,account_id}', false, 8),
      (m.data ->> 'account_id', false, 9),
      (m.stripe_account_id, false, 10)
    ) c (id, is_test, place)
    where trim(c.id) <> ''
  )
  select chosen.id from (
    select i.id from ids i
    where i.is_test = p_test_mode and (p_test_mode or i.id not in (select t.id from ids t where t.is_test))
    order by i.place limit 1
  ) chosen
  where chosen.id ~ '^acct_(?!live_|test_|custom_|demo_)'
$$;

-- Whether an account of the business is one of the test mode; null for accounts of others. The business may have changed
-- its payment mode since a card was charged, so the account tells in which one that was.
create function private.is_test_account(p_business_id bigint, p_account_id text, p_test_mode boolean) returns boolean
language sql stable set search_path = '' as $$
  select mode.test from public.merchants m, (values (true), (false)) mode (test)
  where m.business_id = p_business_id and private.account_of(m, mode.test) = p_account_id
  order by mode.test = p_test_mode desc limit 1
$$;

-- The connected account that takes a location's card payments, for creating intents:
-- {"test_mode", "merchant_id", "stripe_account_id", "incremental_authorization"}, all but the first null when nothing is
-- set up.
create function public.pos_payment_account(
  p_user_id uuid, p_business_id bigint, p_location_id bigint default null, p_test_mode boolean default null
) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare
  v_test_mode boolean;
  v_merchant public.merchants;
begin
  select coalesce(p_test_mode, b.stripe_test_mode) into v_test_mode from public.businesses b
    where b.id = p_business_id and b.id in (select private.tills_of(p_user_id))
      and (p_location_id is null or exists (
        select 1 from public.locations l where l.id = p_location_id and l.business_id = b.id
      ));
  if not found then
    raise exception 'You have no access to this restaurant.' using errcode = '42501';
  end if;
  v_merchant := private.merchant_of(p_business_id, p_location_id);
  return jsonb_build_object(
    'test_mode', v_test_mode, 'merchant_id', v_merchant.id,
    'stripe_account_id', private.account_of(v_merchant, v_test_mode),
    'incremental_authorization', v_merchant.incremental_authorization
  );
end
$$;

-- The order that a request names, by itself or by its transaction, locked.
create function private.order_of_request(p_user_id uuid, p_request jsonb) returns public.orders
language plpgsql set search_path = '' as $$
declare
  v_transaction_id bigint := p_request ->> 'transaction_id';
  v_order public.orders := private.lock_order(p_user_id, coalesce(
    (p_request ->> 'order_id')::bigint, (select o.id from public.orders o where o.transaction_id = v_transaction_id)
  ));
begin
  perform private.check_till(p_user_id, v_order.business_id);
  if (p_request ->> 'business_id')::bigint <> v_order.business_id or v_transaction_id <> v_order.transaction_id then
    raise exception 'Order not found.' using errcode = '22023';
  end if;
  return v_order;
end
$$;

create function private.settled_answer(p_order public.orders, p_action text, p_key text) returns jsonb
language plpgsql stable set search_path = '' as $$
declare
  v_settled private.settled_requests;
begin
  select * into v_settled from private.settled_requests r
    where r.business_id = p_order.business_id and r.action = p_action and r.key = p_key;
  if v_settled.order_id <> p_order.id then
    raise exception 'This key has already been used for another order.' using errcode = '22023';
  end if;
  return v_settled.answer;
end
$$;

create index settled_requests_to_forget on private.settled_requests (created_at) where action <> 'create';

-- Nobody asks for a payment's answer after a month. A tablet may send an order that old, so the keys of orders stay.
-- Each payment takes a few away, so that none has to wait.
create function private.forget_old_answers() returns void language sql set search_path = '' as $$
  delete from private.settled_requests r using (
    select s.business_id, s.action, s.key from private.settled_requests s
    where s.action <> 'create' and s.created_at < now() - interval '30 days'
    order by s.created_at limit 5 for update skip locked
  ) old
  where (r.business_id, r.action, r.key) = (old.business_id, old.action, old.key)
$$;

-- Writes the order back with its payments summed up anew, keeps the answer under the key and returns it. p_more is what
-- only this action has to say.
create function private.settle(p_order public.orders, p_action text, p_key text, p_more jsonb default '{}')
returns jsonb
language plpgsql set search_path = '' as $$
declare
  v_held boolean;
  v_partly boolean;
  v_charged integer;
  v_answer jsonb;
begin
  select bool_or(c.status = 'requires_capture'), bool_or(c.refunded > 0),
    coalesce(sum(c.amount - c.refunded) filter (where c.status <> 'requires_capture'), 0)
  into v_held, v_partly, v_charged from private.standing_charges(p_order) c;
  if p_order.transaction_id is not null then
    p_order.payment_status := case
      when v_held then 'requires_capture'
      when v_partly then 'partially-refunded'
      when v_charged > 0 or p_order.total = 0 then 'paid'
      else (
        select case when bool_or(c.refunded > 0) then 'refunded' when count(*) > 0 then 'canceled' else 'pending' end
        from public.charges c where c.transaction_id = p_order.transaction_id
      )
    end;
  end if;

  update public.transactions t set
    status = replace(p_order.payment_status, 'paid', 'succeeded'), total = p_order.total, charged = v_charged
  where t.id = p_order.transaction_id;
  update public.orders o set
    transaction_id = p_order.transaction_id, status = p_order.status, closed = p_order.closed,
    created_at = p_order.created_at,
    is_returned = p_order.is_returned, payment_status = p_order.payment_status, payment_method = p_order.payment_method,
    "subTotal" = p_order."subTotal", discount = p_order.discount, delivery_fee = p_order.delivery_fee,
    "serviceFee" = p_order."serviceFee", customer_service_fee_cents = p_order.customer_service_fee_cents,
    processing_fee_cents = p_order.processing_fee_cents, tip = p_order.tip, total = p_order.total
  where o.id = p_order.id;

  v_answer := jsonb_build_object(
    'order_id', p_order.id,
    'created_at', p_order.created_at,
    'transaction_id', p_order.transaction_id,
    'charges', (
      select coalesce(jsonb_agg(c order by c.id), '[]') from public.charges c
      where c.transaction_id = p_order.transaction_id
    ),
    'total', p_order.total,
    'charged', v_charged,
    'status', p_order.status,
    'payment_status', p_order.payment_status,
    'payment_method', p_order.payment_method,
    'tip', p_order.tip,
    'service_fee_cents', p_order."serviceFee",
    'processing_fee_cents', p_order.processing_fee_cents,
    'processing_fee_payer', p_order.processing_fee_payer,
    'service_fee_payer', p_order.service_fee_payer,
    'restaurant_fee_cents', p_order.restaurant_fee_cents,
    'customer_service_fee_cents', p_order.customer_service_fee_cents,
    'platform_fee_cents', p_order.platform_fee_cents
  ) || p_more;
  if p_key <> '' then
    insert into private.settled_requests (business_id, action, key, order_id, answer)
      values (p_order.business_id, p_action, p_key, p_order.id, v_answer);
    perform private.forget_old_answers();
  end if;
  return v_answer;
end
$$;

-- Takes over what the processor says of a charge; what it has returned never becomes less.
create function private.report_charge(p_charge_id bigint, p_report jsonb) returns public.charges
language plpgsql set search_path = '' as $$
declare
  c public.charges;
begin
  if p_report ->> 'status' = 'canceled' then
    update public.charges set status = 'canceled', net_amount_cents = 0 where id = p_charge_id returning * into c;
    return c;
  end if;
  select * into c from public.charges where id = p_charge_id;
  c.amount := coalesce(private.whole(p_report, 'amount'), c.amount);
  c.refunded := greatest(c.refunded, private.whole(p_report, 'refunded'));
  c.stripe_fee_cents := coalesce(private.whole(p_report, 'fee_cents'), c.stripe_fee_cents);
  c.platform_fee_cents := coalesce(private.whole(p_report, 'platform_fee_cents'), c.platform_fee_cents);
  c.card_country := coalesce(upper(p_report ->> 'card_country'), c.card_country);
  update public.charges set
    status = case
      when c.refunded = 0 then p_report ->> 'status'
      when c.refunded < c.amount then 'partially-refunded'
      else 'refunded'
    end,
    amount = c.amount,
    refunded = c.refunded,
    stripe_fee_cents = c.stripe_fee_cents,
    processing_fee_cents = c.stripe_fee_cents,
    platform_fee_cents = c.platform_fee_cents,
    total_fee_cents = c.stripe_fee_cents + c.platform_fee_cents,
    net_amount_cents = greatest(c.amount - c.refunded - c.stripe_fee_cents - c.platform_fee_cents, 0),
    foreign_card_fee_cents = coalesce(private.whole(p_report, 'foreign_fee_cents'), c.foreign_card_fee_cents),
    card_country = c.card_country,
    is_international_card = coalesce(c.card_country <> 'US', false),
    data = c.data || coalesce(nullif(p_report -> 'data', 'null'), '{}')
  where id = p_charge_id returning * into c;
  return c;
end
$$;

create function private.card_step(
  p_action text, p_intent_id text, p_account_id text, p_livemode boolean, p_amount integer, p_refunded integer default 0
) returns jsonb language sql immutable as $$
  select jsonb_build_object(
    'action', p_action, 'intent_id', p_intent_id, 'stripe_account_id', p_account_id, 'livemode', p_livemode,
    'amount', p_amount, 'refunded', p_refunded
  )
$$;
