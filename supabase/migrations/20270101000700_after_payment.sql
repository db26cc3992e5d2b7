-- What becomes of a payment later: a hold is captured, or the money goes back.

-- An order whose card held nothing any more, though the register that completed it may not have learned so.
create function private.check_not_released(p_order public.orders) returns void
language plpgsql stable set search_path = '' as $$
begin
  if p_order.payment_status = 'canceled' and p_order.status not in ('cancelled', 'refunded') then
    raise exception 'The card payment of order % has expired or was released. Please collect the payment again.',
      private.order_label(p_order);
  end if;
end
$$;

create function public.pos_begin_capture(p_user_id uuid, p_request jsonb, p_key text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_order public.orders := private.order_of_request(p_user_id, p_request);
  v_answer jsonb := private.settled_answer(v_order, 'capture', p_key);
  v_tip integer := coalesce(private.whole(p_request, 'tip_amount'), 0);
begin
  if v_answer is not null then
    return jsonb_build_object('answer', v_answer);
  end if;
  perform private.check_not_released(v_order);
  -- An earlier try may have captured some of the cards, and the tip with them.
  select greatest(v_tip - coalesce(sum(c.capture_tip_cents), 0), 0) into v_tip from private.standing_charges(v_order) c;
  -- One card carries the whole tip, the first that can be charged more than it holds. With nothing held, cash or captured
  -- before, there is none to add it to.
  return jsonb_build_object('intents', (
    select coalesce(jsonb_agg(private.card_step(
      'capture', c.processor_transaction_id, c.processor_merchant_id, c.livemode,
      c.amount + case when c.place = 1 then v_tip else 0 end
    ) order by c.place), '[]')
    from (
      select *, row_number() over (order by data -> 'can_be_raised' = 'true' desc nulls last, id) as place
      from private.standing_charges(v_order) where status = 'requires_capture'
    ) c
  ));
end
$$;

create function public.pos_record_capture(p_user_id uuid, p_request jsonb, p_key text, p_results jsonb) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_order public.orders := private.order_of_request(p_user_id, p_request);
  v_answer jsonb := private.settled_answer(v_order, 'capture', p_key);
  v_held record;
  v_tip integer;
  -- Also when another register has recorded that just now: whoever completes the order has to know.
  v_expired integer := (
    select sum(private.whole(r, 'amount')) from jsonb_array_elements(p_results) r where r ->> 'status' = 'canceled'
  );
begin
  if v_answer is not null then
    return v_answer;
  end if;
  for v_held in
    select c.id, c.amount, r as report from private.standing_charges(v_order) c
      join jsonb_array_elements(p_results) r on r ->> 'intent_id' = c.processor_transaction_id
    where c.status = 'requires_capture'
  loop
    -- What was taken above the hold is the tip, whichever attempt captured it.
    v_tip := greatest((private.report_charge(v_held.id, v_held.report)).amount - v_held.amount, 0);
    update public.charges set capture_tip_cents = v_tip where id = v_held.id;
    v_order.tip := v_order.tip + v_tip;
    v_order.total := v_order.total + v_tip;
  end loop;
  if v_expired is null then
    return private.settle(v_order, 'capture', p_key);
  end if;
  -- Nothing else reminds of the money that is missing while the rest pays the order: a repetition has to hear of it, too.
  -- With nothing left, the order says so itself, until it is paid anew.
  return private.settle(
    v_order, 'capture', case when exists (select 1 from private.standing_charges(v_order)) then p_key end,
    jsonb_build_object('expired_cents', v_expired)
  );
end
$$;

-- However other programs write it; whatever they don't name is returned by the card processor.
create function private.is_cash(p_charge public.charges) returns boolean language sql immutable as $$
  select coalesce(lower(trim(p_charge.payment_method)) = 'cash', false)
$$;

-- Everything that a card still pays of the order, as steps that give it back.
create function private.release_steps(p_order public.orders) returns jsonb
language sql stable set search_path = '' as $$
  select coalesce(jsonb_agg(private.card_step(
    'release', c.processor_transaction_id, c.processor_merchant_id, c.livemode, c.amount - c.refunded, c.refunded
  ) order by c.id), '[]')
  from private.standing_charges(p_order) c where not private.is_cash(c)
$$;

-- A card payment that has paid no order yet, given up: from here on it can't.
create function private.release_unused(p_user_id uuid, p_request jsonb) returns jsonb
language plpgsql set search_path = '' as $$
declare
  v_business_id bigint := p_request ->> 'business_id';
  v_intent_id text := p_request ->> 'intent_id';
  v_account jsonb := public.pos_payment_account(p_user_id, v_business_id, null, (p_request ->> 'test_mode')::boolean);
  v_account_id text := coalesce(p_request ->> 'stripe_account_id', v_account ->> 'stripe_account_id');
  v_test_mode boolean := private.is_test_account(v_business_id, v_account_id, (v_account ->> 'test_mode')::boolean);
begin
  if v_test_mode is null then
    raise exception 'This card payment was not taken by this restaurant.' using errcode = '22023';
  end if;
  insert into private.released_intents (business_id, intent_id) values (v_business_id, v_intent_id)
    on conflict do nothing;
  return jsonb_build_array(private.card_step('release', v_intent_id, v_account_id, not v_test_mode, null));
end
$$;

-- With a key of its own, this is no repetition but a second register: it must not hand the cash out once more.
create function private.check_not_cancelled(p_order public.orders, p_key text) returns void
language plpgsql stable set search_path = '' as $$
begin
  if p_key is not null and p_order.closed and p_order.status in ('cancelled', 'refunded')
    and not exists (select 1 from private.standing_charges(p_order))
  then
    raise exception 'Order % is already %.', private.order_label(p_order), p_order.status;
  end if;
end
$$;

create function public.pos_begin_cancel(p_user_id uuid, p_request jsonb, p_key text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_intent_id text := nullif(trim(p_request ->> 'intent_id'), '');
  v_order public.orders;
  v_answer jsonb;
  v_payer public.orders;
  v_steps jsonb := '[]';
begin
  if coalesce(p_request ->> 'order_id', p_request ->> 'transaction_id') is not null then
    v_order := private.order_of_request(p_user_id, p_request);
    v_answer := private.settled_answer(v_order, 'cancel', p_key);
    if v_answer is not null then
      return jsonb_build_object('answer', v_answer);
    end if;
    perform private.check_not_cancelled(v_order, p_key);
    v_steps := private.release_steps(v_order);
  elsif v_intent_id is null then
    raise exception 'Nothing was named to cancel.' using errcode = '22023';
  end if;

  if v_intent_id is not null then
    perform private.lock_intent(v_intent_id);
    select o.* into v_payer
      from public.charges c join public.orders o on o.id = c.order_id or o.transaction_id = c.transaction_id
      where c.processor_transaction_id = v_intent_id;
    if not found then
      v_steps := v_steps || private.release_unused(p_user_id, p_request);
    elsif v_payer.id is distinct from v_order.id
      and exists (select 1 from private.standing_charges(v_payer) c where c.processor_transaction_id = v_intent_id)
    then
      raise exception 'This card payment has already paid an order. Cancel that order instead.';
    end if;
  end if;
  return jsonb_build_object('intents', v_steps);
end
$$;

-- The part refund that is between its two procedures.
create table private.refunds_under_way (
  order_id bigint primary key references public.orders (id) on delete cascade,
  key text,
  -- What is still to go back.
  amount integer not null,
  began_at timestamptz not null default now()
);

-- The card processor can't tell a second part refund from a repetition of the first one. One that was never recorded nor
-- asked for again must not block the order for ever.
create function private.begin_part_refund(p_order public.orders, p_key text, p_amount integer) returns void
language plpgsql set search_path = '' as $$
begin
  insert into private.refunds_under_way as r (order_id, key, amount) values (p_order.id, p_key, p_amount)
    on conflict (order_id) do update set key = excluded.key, amount = excluded.amount, began_at = now()
    where (r.key, r.amount) is not distinct from (excluded.key, excluded.amount)
      or r.began_at < now() - interval '2 minutes';
  if not found then
    raise exception 'Another refund of order % has just begun. Please try again in two minutes.',
      private.order_label(p_order);
  end if;
end
$$;

-- When a card has refused its part, the same refund is asked for once more: only the rest of it goes back then. That first
-- outcome is recorded without the key.
create function private.rest_of_refund(p_order public.orders, p_request jsonb, p_key text) returns jsonb
language sql stable set search_path = '' as $$
  select coalesce((
    select p_request || jsonb_build_object('amount', r.amount) from private.refunds_under_way r
    where r.order_id = p_order.id and r.key = coalesce(p_key, r.key) and p_request ->> 'amount' is not null
  ), p_request)
$$;

-- How much a refund returns: null for all that is left, or a refusal. What cards have returned already (p_results) is
-- booked whatever has become of the order since.
create function private.refund_amount(p_order public.orders, p_request jsonb, p_results jsonb default '[]')
returns integer
language plpgsql stable set search_path = '' as $$
declare
  v_amount integer := private.whole(p_request, 'amount', 1);
  v_left integer;
  v_held boolean;
begin
  select sum(c.amount - c.refunded), bool_or(c.status = 'requires_capture') into v_left, v_held
    from private.standing_charges(p_order) c;
  if v_left is null then
    raise exception 'Nothing is left to refund of order %.', private.order_label(p_order);
  end if;
  if v_amount > v_left and p_results = '[]' then
    raise exception 'At most % can be refunded.', private.dollars(v_left) using errcode = '22023';
  end if;
  if v_amount < v_left and v_held then
    raise exception 'This payment is not captured yet. It can only be cancelled as a whole.';
  end if;
  return case when v_amount < v_left then v_amount end;
end
$$;

-- For other programs: the register gives money back by cancelling the order.
create function public.pos_begin_refund(p_user_id uuid, p_request jsonb, p_key text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_order public.orders := private.order_of_request(p_user_id, p_request);
  v_answer jsonb := private.settled_answer(v_order, 'refund', p_key);
  v_amount integer;
begin
  if v_answer is not null then
    return jsonb_build_object('answer', v_answer);
  end if;
  v_amount := private.refund_amount(v_order, private.rest_of_refund(v_order, p_request, p_key));
  if v_amount is null then
    return jsonb_build_object('intents', private.release_steps(v_order));
  end if;
  perform private.begin_part_refund(v_order, p_key, v_amount);
  -- Card after card, until the amount is reached; the rest was cash.
  return jsonb_build_object('intents', (
    select coalesce(jsonb_agg(private.card_step(
      'refund', c.processor_transaction_id, c.processor_merchant_id, c.livemode,
      least(c.amount - c.refunded, v_amount - c.before)::integer, c.refunded
    ) order by c.id), '[]')
    from (
      select *, sum(amount - refunded) over (order by id) - (amount - refunded) as before
      from private.standing_charges(v_order) c where not private.is_cash(c)
    ) c where c.before < v_amount
  ));
end
$$;

-- Books what went back: the cards by the processor's reports, then the cash that the drawer gives. p_amount is null for
-- everything. An order that nothing pays any more is over.
create function private.take_back(p_order public.orders, p_request jsonb, p_results jsonb, p_amount integer)
returns public.orders
language plpgsql set search_path = '' as $$
declare
  v_cash integer;
begin
  -- Cards come first: cash gives back only what they can't. Counted before their refunds are written down.
  select case when p_amount is not null then p_amount - coalesce(sum(c.amount - c.refunded), 0) end into v_cash
    from private.standing_charges(p_order) c where not private.is_cash(c);
  -- The processor's word on each card counts, not what was asked of it: it may have refused one.
  perform private.report_charge(c.id, r)
    from public.charges c join jsonb_array_elements(p_results) r on r ->> 'intent_id' = c.processor_transaction_id
    where c.transaction_id = p_order.transaction_id or c.order_id = p_order.id;

  -- While a card still holds money of an order that is cancelled whole, its cash stays: the request comes again for all.
  if p_amount is not null or private.release_steps(p_order) = '[]' then
    -- The oldest cash is used up first, and no charge returns more than it took.
    update public.charges c set
      refunded = c.refunded + s.returned,
      status = case when c.refunded + s.returned = c.amount then 'refunded' else 'partially-refunded' end,
      net_amount_cents = c.amount - c.refunded - s.returned
    from (
      select id, least(amount - refunded, coalesce(v_cash - before, amount))::integer as returned from (
        select *, sum(amount - refunded) over (order by id) - (amount - refunded) as before
        from private.standing_charges(p_order) c where private.is_cash(c)
      ) cash
    ) s where c.id = s.id and s.returned > 0;
  end if;

  -- Food that came back once stays returned, whatever a later refund says.
  p_order.is_returned := p_order.is_returned or coalesce((p_request ->> 'is_returned')::boolean, false);
  -- After a part refund the order goes on; without any money left on it, it is over.
  if not exists (select 1 from private.standing_charges(p_order)) then
    p_order.closed := true;
    -- The first word on how it ended stays.
    if p_order.status not in ('cancelled', 'refunded') then
      -- A hold that was let go or cash from the drawer is no refund on a card's statement.
      p_order.status := case when exists (
        select 1 from public.charges c
        where c.transaction_id = p_order.transaction_id and not private.is_cash(c) and c.refunded > 0
      ) then 'refunded' else 'cancelled' end;
    end if;
  end if;
  return p_order;
end
$$;

-- What is in the drawer of an order's payment.
create function private.cash_held(p_order public.orders) returns integer
language sql stable set search_path = '' as $$
  select coalesce(sum(c.amount - c.refunded), 0)::integer
  from private.standing_charges(p_order) c where private.is_cash(c)
$$;

create function public.pos_record_cancel(p_user_id uuid, p_request jsonb, p_key text, p_results jsonb) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_order public.orders;
  v_answer jsonb;
  v_cash integer;
begin
  if coalesce(p_request ->> 'order_id', p_request ->> 'transaction_id') is null then
    return jsonb_build_object(
      'intent_id', p_request ->> 'intent_id', 'status', 'canceled',
      -- What was given back to the card.
      'amount', coalesce((p_results -> 0 ->> 'amount')::integer, 0)
    );
  end if;
  v_order := private.order_of_request(p_user_id, p_request);
  v_answer := private.settled_answer(v_order, 'cancel', p_key);
  if v_answer is not null then
    return v_answer;
  end if;
  perform private.check_not_cancelled(v_order, p_key);
  v_cash := private.cash_held(v_order);
  v_order := private.take_back(v_order, p_request, p_results, null);
  -- Some cash may have gone back before, which the register need not know of: only the rest is to be handed out.
  return private.settle(v_order, 'cancel', p_key, jsonb_build_object(
    'cash_to_return_cents', v_cash - private.cash_held(v_order)
  ));
end
$$;

create function public.pos_record_refund(p_user_id uuid, p_request jsonb, p_key text, p_results jsonb) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_order public.orders := private.order_of_request(p_user_id, p_request);
  v_answer jsonb := private.settled_answer(v_order, 'refund', p_key);
  v_returned integer;
begin
  if v_answer is not null then
    return v_answer;
  end if;
  select sum(c.amount - c.refunded) into v_returned from private.standing_charges(v_order) c;
  v_order := private.take_back(v_order, p_request, p_results, private.refund_amount(
    v_order, private.rest_of_refund(v_order, p_request, p_key), p_results
  ));
  select v_returned - coalesce(sum(c.amount - c.refunded), 0) into v_returned from private.standing_charges(v_order) c;
  update private.refunds_under_way r set amount = r.amount - v_returned, began_at = '-infinity'
    where r.order_id = v_order.id and p_key is null and r.amount > v_returned;
  if not found then
    delete from private.refunds_under_way r where r.order_id = v_order.id;
  end if;
  return private.settle(v_order, 'refund', p_key);
end
$$;

-- Before a receipt is sent by e-mail. Orders hold any text: without a limit, one of them would do to write to any number of
-- strangers in the restaurant's name.
create function public.pos_count_receipt(p_order_id bigint) returns void
language plpgsql security definer set search_path = '' as $$
begin
  insert into private.settled_requests as r (business_id, action, key, order_id, try_number)
    select o.business_id, 'receipt', o.id, o.id, 1 from public.orders o where o.id = p_order_id
    on conflict (business_id, action, key) do update set try_number = r.try_number + 1 where r.try_number < 10;
  if not found then
    raise exception 'This receipt was already sent ten times.';
  end if;
end
$$;

grant execute on function
  public.pos_count_receipt(bigint),
  public.pos_begin_capture(uuid, jsonb, text), public.pos_record_capture(uuid, jsonb, text, jsonb),
  public.pos_begin_cancel(uuid, jsonb, text), public.pos_record_cancel(uuid, jsonb, text, jsonb),
  public.pos_begin_refund(uuid, jsonb, text), public.pos_record_refund(uuid, jsonb, text, jsonb)
to service_role;
