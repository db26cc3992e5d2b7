-- Paying an order with cards and cash.

-- Card payments that were given up before they paid an order: they can't pay one of that business any more.
create table private.released_intents (
  business_id bigint not null references public.businesses (id) on delete cascade,
  intent_id text not null,
  released_at timestamptz not null default now(),
  primary key (business_id, intent_id)
);

-- Paying with a card payment and giving it up exclude each other, also at the same moment.
create function private.lock_intent(p_intent_id text) returns void language sql as $$
  select pg_advisory_xact_lock(hashtextextended(p_intent_id, 0))
$$;

create function private.tenders(p_request jsonb) returns table (
  is_card boolean, intent_id text, account_id text, method text, amount integer, tip integer, data jsonb
)
language sql stable set search_path = '' as $$
  select true, t ->> 'intent_id', nullif(trim(t ->> 'stripe_account_id'), ''), coalesce(t ->> 'method', 'card-present'),
    coalesce(private.whole(t, 'amount'), 0), coalesce(private.whole(t, 'tip_cents'), 0),
    jsonb_build_object('id', t ->> 'intent_id', 'payment_intent', t ->> 'intent_id')
  from jsonb_array_elements(coalesce(nullif(p_request -> 'payments', 'null'), '[]')) t
  union all
  select false, null, null, 'cash', coalesce(private.whole(t, 'amount'), 0), 0, jsonb_strip_nulls(jsonb_build_object(
    'received_cents', private.whole(t, 'received'), 'change_cents', private.whole(t, 'change')
  ))
  from jsonb_array_elements(coalesce(nullif(p_request -> 'cash_payments', 'null'), '[]')) t
$$;

-- The order as this payment leaves it, its total computed anew, or a refusal.
create function private.priced_for_payment(p_order public.orders, p_request jsonb) returns public.orders
language plpgsql stable set search_path = '' as $$
declare
  v_service_fee integer := private.whole(p_request, 'service_fee_cents');
  v_processing_fee integer := private.whole(p_request, 'processing_fee_cents');
  v_paid bigint;
  v_tip integer;
  v_goods integer;
begin
  select coalesce(sum(t.amount), 0), coalesce(private.whole(p_request, 'tip_cents'), sum(t.tip), 0)
    into v_paid, v_tip from private.tenders(p_request) t;
  select coalesce(sum(l."subTotal"), 0) into p_order."subTotal"
    from public."orderItems" l where l.order_id = p_order.id;
  p_order.discount := least(p_order.discount, p_order."subTotal");
  p_order.delivery_fee := coalesce(
    (select f.fee from public."orderFulfillment" f where f.order_id = p_order.id order by f.id limit 1),
    p_order.delivery_fee
  );
  v_goods := p_order."subTotal" - p_order.discount + p_order."salesTax" + p_order.delivery_fee;

  -- Some callers have written this payment's fees and tip to the order already; for others they come on top of the
  -- order's own. What was paid tells which.
  select f.service, f.processing, t.tip into p_order."serviceFee", p_order.processing_fee_cents, p_order.tip
  from
    (values
      (1, coalesce(v_service_fee, p_order."serviceFee"), coalesce(v_processing_fee, p_order.processing_fee_cents)),
      (
        2, p_order."serviceFee" + coalesce(v_service_fee, 0),
        p_order.processing_fee_cents + coalesce(v_processing_fee, 0)
      )
    ) f (place, service, processing),
    (values (1, v_tip), (2, p_order.tip + v_tip)) t (place, tip)
  -- A tip that was promised is not waived by paying nothing.
  where v_paid > 0 or t.place = 2
  order by v_goods + f.service + f.processing + t.tip = v_paid desc, f.place, t.place
  limit 1;
  p_order.customer_service_fee_cents := p_order."serviceFee";
  p_order.total := private.total_owed(p_order);
  if p_order.total <> v_paid then
    raise exception 'The payments add up to %, but % is owed.', private.dollars(v_paid), private.dollars(p_order.total)
      using errcode = '22023';
  end if;
  return p_order;
end
$$;

create function private.check_payable(p_order public.orders, p_request jsonb) returns void
language plpgsql stable set search_path = '' as $$
declare
  v_intents text[] := array(select nullif(trim(t.intent_id), '') from private.tenders(p_request) t where t.is_card);
begin
  perform private.check_open(p_order);
  if array_position(v_intents, null) is not null
    or cardinality(v_intents) > (select count(distinct i) from unnest(v_intents) i)
  then
    raise exception 'Each card payment must be named once.' using errcode = '22023';
  end if;
  if exists (select 1 from public.charges c where c.processor_transaction_id = any (v_intents)) then
    raise exception 'This card payment has already paid another order.';
  end if;
  if exists (
    select 1 from private.released_intents r
    where r.business_id = p_order.business_id and r.intent_id = any (v_intents)
  ) then
    raise exception 'This card payment was given back. Please take it again.';
  end if;
end
$$;

-- The answer of a payment that was settled before, unless another card comes under its key.
create function private.settled_checkout(p_order public.orders, p_request jsonb, p_key text) returns jsonb
language sql stable set search_path = '' as $$
  select answer from private.settled_answer(p_order, 'checkout', p_key) answer
  where not exists (
    select 1 from private.tenders(p_request) t
    where t.is_card and not exists (
      select 1 from public.charges c where c.processor_transaction_id = t.intent_id and c.order_id = p_order.id
    )
  )
$$;

-- The account that a card has paid, and its mode. Callers that don't name it mean the present one (p_present).
create function private.paid_account(
  p_business_id bigint, p_present jsonb, p_account_id text, out account_id text, out livemode boolean
)
language plpgsql stable set search_path = '' as $$
declare
  v_test_mode boolean := p_present ->> 'test_mode';
begin
  account_id := coalesce(p_account_id, p_present ->> 'stripe_account_id');
  if account_id is null then
    raise exception 'Card payments are not set up for this restaurant.';
  end if;
  livemode := not private.is_test_account(p_business_id, account_id, v_test_mode);
  if livemode is null then
    raise exception 'This card payment was not taken by this restaurant.' using errcode = '22023';
  end if;
  if not livemode and not v_test_mode then
    raise exception 'This card was charged in test mode and pays nothing now. Please remove it and take the payment again.';
  end if;
end
$$;

create function public.pos_begin_checkout(p_user_id uuid, p_request jsonb, p_key text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_order public.orders := private.order_of_request(p_user_id, p_request);
  v_answer jsonb := private.settled_checkout(v_order, p_request, p_key);
  v_account jsonb := public.pos_payment_account(p_user_id, v_order.business_id, v_order.location_id);
begin
  if v_answer is not null then
    return jsonb_build_object('answer', v_answer);
  end if;
  if coalesce(trim(p_key), '') = '' then
    raise exception 'A payment needs a key that tells it from a repeated one.' using errcode = '22023';
  end if;
  perform private.check_payable(v_order, p_request);
  perform private.priced_for_payment(v_order, p_request);
  return jsonb_build_object('intents', (
    select coalesce(jsonb_agg(private.card_step(
      'verify', t.intent_id, paid.account_id, paid.livemode, t.amount
    )), '[]')
    from private.tenders(p_request) t, private.paid_account(v_order.business_id, v_account, t.account_id) paid
    where t.is_card
  ));
end
$$;

-- What an order's payments belong to; the first one opens it.
create function private.transaction_of(p_order public.orders) returns bigint
language plpgsql set search_path = '' as $$
begin
  if p_order.transaction_id is null then
    insert into public.transactions (business_id, location_id) values (p_order.business_id, p_order.location_id)
      returning id into p_order.transaction_id;
  end if;
  return p_order.transaction_id;
end
$$;

create function private.add_charge(
  p_order public.orders, p_method text, p_amount integer, p_data jsonb, p_intent_id text default null,
  p_account_id text default null, p_livemode boolean default null, p_taken_at timestamptz default now()
) returns bigint
language sql set search_path = '' as $$
  insert into public.charges (
    order_id, transaction_id, business_id, location_id, payment_method, amount, net_amount_cents, status, livemode,
    processor_transaction_id, processor_merchant_id, data, created_at
  )
  select
    p_order.id, p_order.transaction_id, b.id, p_order.location_id, p_method, p_amount, p_amount, 'succeeded',
    coalesce(p_livemode, not b.stripe_test_mode), p_intent_id, p_account_id, p_data, p_taken_at
  from public.businesses b where b.id = p_order.business_id
  returning id
$$;

create function public.pos_record_checkout(p_user_id uuid, p_request jsonb, p_key text, p_card_payments jsonb)
returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_order public.orders := private.order_of_request(p_user_id, p_request);
  v_answer jsonb := private.settled_checkout(v_order, p_request, p_key);
  v_account jsonb := public.pos_payment_account(p_user_id, v_order.business_id, v_order.location_id);
  v_tender record;
  v_paid record;
  v_report jsonb;
  v_charge_id bigint;
begin
  if v_answer is not null then
    return v_answer;
  end if;
  perform private.lock_intent(t.intent_id)
    from (select intent_id from private.tenders(p_request) where is_card order by intent_id) t;
  perform private.check_payable(v_order, p_request);
  v_order := private.priced_for_payment(v_order, p_request);
  v_order.transaction_id := private.transaction_of(v_order);

  for v_tender in select * from private.tenders(p_request) loop
    if not v_tender.is_card then
      perform private.add_charge(
        v_order, v_tender.method, v_tender.amount, v_tender.data, p_taken_at => private.taken_at(p_request)
      );
      continue;
    end if;
    select * into v_paid from private.paid_account(v_order.business_id, v_account, v_tender.account_id);
    v_charge_id := private.add_charge(
      v_order, v_tender.method, v_tender.amount, v_tender.data, v_tender.intent_id, v_paid.account_id, v_paid.livemode
    );
    select r into v_report from jsonb_array_elements(p_card_payments) r where r ->> 'intent_id' = v_tender.intent_id;
    if not found or v_report ->> 'status' not in ('succeeded', 'requires_capture')
      or private.whole(v_report, 'refunded') > 0
    then
      raise exception 'A card payment was not completed. Please take it again.';
    end if;
    if private.whole(v_report, 'amount') is distinct from v_tender.amount then
      raise exception 'The card was charged %, not %.',
        private.dollars(private.whole(v_report, 'amount')), private.dollars(v_tender.amount);
    end if;
    perform private.report_charge(v_charge_id, v_report);
  end loop;

  v_order.payment_method := coalesce(
    (select t.method from private.tenders(p_request) t where t.is_card limit 1), 'cash'
  );
  if v_order.status in ('draft', 'abandoned') then
    v_order.status := 'pending';
    v_order.created_at := private.taken_at(p_request);
  end if;
  -- It may have been filed away unpaid; now the kitchen has to see it, or its hold has to be captured.
  v_order.closed := false;
  return private.settle(v_order, 'checkout', p_key);
end
$$;

-- Cash that a driver took at the door pays the order as cash at the counter does. Who holds it is written on the shift.
create function private.book_door_cash(p_order_id bigint, p_cents integer) returns void
language plpgsql set search_path = '' as $$
declare
  v_order public.orders;
begin
  select * into v_order from public.orders o where o.id = p_order_id;
  if p_cents > 0 and not private.is_paid(v_order) then
    v_order.transaction_id := private.transaction_of(v_order);
    v_order.payment_method := 'cash';
    perform private.add_charge(
      v_order, 'cash', p_cents, jsonb_build_object('received_cents', p_cents, 'change_cents', 0)
    );
    perform private.settle(v_order, 'checkout', null);
  end if;
end
$$;

grant execute on function
  public.pos_payment_account(uuid, bigint, bigint, boolean),
  public.pos_begin_checkout(uuid, jsonb, text), public.pos_record_checkout(uuid, jsonb, text, jsonb)
to service_role;
