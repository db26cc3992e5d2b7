-- Taking orders. A request carries a key that its tablet made before the first attempt: repeated, it changes nothing.

create table private.settled_requests (
  business_id bigint not null references public.businesses (id) on delete cascade,
  action text not null,
  key text not null,
  order_id bigint references public.orders (id) on delete cascade,
  -- Of an order: which content the key brought last, by which try of its cart, and the lines that the order had then.
  content text,
  try_number integer,
  line_ids bigint[],
  answer jsonb,
  created_at timestamptz not null default now(),
  primary key (business_id, action, key)
);

create table private.order_counters (
  location_id bigint primary key references public.locations (id) on delete cascade,
  last_number integer not null
);

create function private.next_order_number(p_location_id bigint) returns integer
language plpgsql set search_path = '' as $$
declare
  v_number integer;
begin
  update private.order_counters set last_number = last_number + 1
    where location_id = p_location_id returning last_number into v_number;
  if not found then
    insert into private.order_counters as c (location_id, last_number)
      select p_location_id, coalesce(max(o.number), 0) + 1 from public.orders o where o.location_id = p_location_id
      on conflict (location_id) do update set last_number = c.last_number + 1
      returning c.last_number into v_number;
  end if;
  return v_number;
end
$$;

-- Amounts and counts arrive as JSON, which would round a fraction silently on its way into an integer.
create function private.whole(p_record jsonb, p_field text, p_least integer default 0) returns integer
language plpgsql immutable set search_path = '' as $$
declare
  v_value jsonb := p_record -> p_field;
begin
  if v_value is null or v_value = 'null' then
    return null;
  end if;
  if jsonb_typeof(v_value) <> 'number' or v_value::numeric % 1 <> 0
    or v_value::numeric not between p_least and 2147483647
  then
    raise exception '"%" must be a whole number, % or more.', p_field, p_least using errcode = '22023';
  end if;
  return v_value::integer;
end
$$;

-- An order taken offline may arrive after its customer or an item was deleted. It is kept without that link; an id that
-- never existed or is another business's is refused.
create function private.own_or_deleted(p_table regclass, p_id bigint, p_business_id bigint) returns bigint
language plpgsql stable set search_path = '' as $$
declare
  v_owner bigint;
begin
  execute format('select business_id from %s where id = $1', p_table) into v_owner using p_id;
  if v_owner = p_business_id or p_id is null then
    return p_id;
  end if;
  if v_owner is null
    and p_id between 1 and pg_sequence_last_value(pg_get_serial_sequence(p_table::text, 'id')::regclass)
  then
    return null;
  end if;
  raise exception 'This restaurant has no % with the number %.',
    rtrim(split_part(p_table::text, '.', 2), 's'), p_id using errcode = '22023';
end
$$;

create function private.order_lines(p_business_id bigint, p_items jsonb) returns setof public."orderItems"
language plpgsql stable set search_path = '' as $$
declare
  v_item jsonb;
  v_line public."orderItems";
begin
  for v_item in select jsonb_array_elements(coalesce(nullif(p_items, 'null'), '[]')) loop
    if jsonb_typeof(v_item) <> 'object' then
      raise exception 'A line of the order can''t be read.' using errcode = '22023';
    end if;
    v_line.item_id := private.own_or_deleted('public.items', (v_item ->> 'item_id')::bigint, p_business_id);
    v_line.name := coalesce(v_item ->> 'name', (select i.name from public.items i where i.id = v_line.item_id));
    v_line.quantity := coalesce(private.whole(v_item, 'quantity', 1), 1);
    v_line.price := coalesce(private.whole(v_item, 'price'), 0);
    v_line."subTotal" := coalesce(private.whole(v_item, 'subTotal'), v_line.price * v_line.quantity);
    v_line.discount := least(coalesce(private.whole(v_item, 'discount'), 0), v_line."subTotal");
    v_line."salesTax" := coalesce(private.whole(v_item, 'salesTax'), 0);
    v_line.total := v_line."subTotal" - v_line.discount + v_line."salesTax";
    v_line.modifiers := coalesce(nullif(v_item -> 'modifiers', 'null'), '[]');
    v_line.instructions := v_item ->> 'instructions';
    v_line.done := coalesce((v_item ->> 'done')::boolean, false);
    v_line.status := coalesce(v_item ->> 'status', 'pending');
    return next v_line;
  end loop;
end
$$;

create function private.add_order_lines(p_order_id bigint, p_lines public."orderItems"[])
returns setof public."orderItems"
language sql set search_path = '' as $$
  insert into public."orderItems" (
    order_id, item_id, name, quantity, price, "subTotal", discount, "salesTax", total, modifiers, instructions, done,
    status
  )
  select
    p_order_id, l.item_id, l.name, l.quantity, l.price, l."subTotal", l.discount, l."salesTax", l.total, l.modifiers,
    l.instructions, l.done, l.status
  from unnest(p_lines) l
  returning *
$$;

create function private.total_owed(o public.orders) returns integer language sql immutable as $$
  select o."subTotal" - o.discount + o."salesTax" + o.delivery_fee + o."serviceFee" + o.processing_fee_cents + o.tip
$$;

-- What the kitchen makes of a line: equal for the same dish, whichever program wrote it down.
create function private.dish_of(l public."orderItems") returns jsonb
language sql immutable set search_path = '' as $$
  select jsonb_build_array(
    coalesce(l.item_id::text, l.name), coalesce(l.instructions, ''), jsonb_agg(option.name order by option.name)
  )
  from jsonb_array_elements(case jsonb_typeof(l.modifiers) when 'array' then l.modifiers else '[]' end) entry,
    jsonb_array_elements(
      case jsonb_typeof(entry -> 'items') when 'array' then entry -> 'items' else jsonb_build_array(entry) end
    ) chosen,
    lateral (select case jsonb_typeof(chosen)
      when 'object' then concat_ws('*', nullif(chosen ->> 'quantity', '1'), chosen ->> 'name')
      else regexp_replace(chosen #>> '{}', '^(1\*|[^_]+_)\s*', '')
    end) option (name)
$$;

-- Whether the new lines ask for more of a dish than the former ones.
create function private.is_more_to_cook(p_former public."orderItems"[], p_new public."orderItems"[]) returns boolean
language sql immutable set search_path = '' as $$
  select exists (
    select 1 from (
      select private.dish_of(l) as dish, l.quantity from unnest(p_new) l
      union all
      select private.dish_of(l), -l.quantity from unnest(p_former) l
    ) change group by dish having sum(quantity) > 0
  )
$$;

create function private.line_ids(p_order_id bigint) returns bigint[] language sql stable set search_path = '' as $$
  select array(select l.id from public."orderItems" l where l.order_id = p_order_id order by l.id)
$$;

-- Whether others have given the order lines that the cart has neither sent nor seen. Every change gives it new ones.
create function private.has_other_lines(p_request private.settled_requests, p_payload jsonb) returns boolean
language sql stable set search_path = '' as $$
  select private.line_ids(p_request.order_id) not in (
    coalesce(p_request.line_ids, '{}'),
    array(select id::bigint from jsonb_array_elements_text(p_payload -> 'seen_line_ids') id order by id::bigint)
  )
$$;

-- The order as the one who placed it reads it, whatever has become of it since. A cart that counts its tries learns which
-- of them the order has taken last, and whether it has lines of others.
create function private.placed_order(p_request private.settled_requests, p_payload jsonb) returns jsonb
language sql stable set search_path = '' as $$
  select to_jsonb(o) || jsonb_build_object(
    'customer', (select to_jsonb(c) from public.customers c where c.id = o.customer_id),
    'orderFulfillment', (select jsonb_agg(f) from public."orderFulfillment" f where f.order_id = o.id),
    'orderItems', (select coalesce(jsonb_agg(l order by l.id), '[]') from public."orderItems" l where l.order_id = o.id)
  ) || case when p_payload ? 'cart_try' then jsonb_build_object(
    'taken_try', p_request.try_number, 'has_other_lines', private.has_other_lines(p_request, p_payload)
  ) else '{}' end
  from public.orders o where o.id = p_request.order_id
$$;

-- The order with what the register says of it; what it leaves out stays as it is.
create function private.with_content(o public.orders, p_payload jsonb) returns public.orders
language plpgsql stable set search_path = '' as $$
declare
  v_status text := p_payload ->> 'status';
begin
  if v_status not in ('draft', 'pending', 'abandoned') then
    raise exception 'A new order can''t have the status "%".', v_status using errcode = '22023';
  end if;
  -- An order that the kitchen has got is no cart any more.
  if coalesce(o.status, 'draft') in ('draft', 'abandoned') then
    o.status := coalesce(v_status, o.status, 'draft');
    o.closed := false;
    -- It counts for the day on which it is sold, not for that on which it was parked.
    if o.status = 'pending' then
      o.created_at := private.taken_at(p_payload);
    end if;
  end if;
  o.source := coalesce(o.source, p_payload ->> 'source', 'pos');
  o.payment_method := coalesce(o.payment_method, p_payload ->> 'payment_method', 'cash');
  o.fulfillment_type := coalesce(p_payload ->> 'fulfillment_type', o.fulfillment_type, 'pickup');
  o.coupon := coalesce(nullif(p_payload -> 'coupon', 'null'), o.coupon);

  o.discount := least(coalesce(private.whole(p_payload, 'discount'), o.discount, 0), o."subTotal");
  o."salesTax" := coalesce(private.whole(p_payload, 'salesTax'), o."salesTax", 0);
  o.delivery_fee := coalesce(private.whole(p_payload, 'delivery_fee'), o.delivery_fee, 0);
  o."serviceFee" := coalesce(private.whole(p_payload, 'serviceFee'), o."serviceFee", 0);
  o.processing_fee_cents := coalesce(private.whole(p_payload, 'processing_fee_cents'), o.processing_fee_cents, 0);
  o.tip := coalesce(private.whole(p_payload, 'tip'), o.tip, 0);
  o.total := private.total_owed(o);
  o.customer_service_fee_cents := coalesce(private.whole(p_payload, 'customer_service_fee_cents'), o."serviceFee");
  o.restaurant_fee_cents := coalesce(private.whole(p_payload, 'restaurant_fee_cents'), o.restaurant_fee_cents, 0);
  o.platform_fee_cents := coalesce(private.whole(p_payload, 'platform_fee_cents'), o.platform_fee_cents, 0);
  o.processing_fee_payer := coalesce(p_payload ->> 'processing_fee_payer', o.processing_fee_payer, 'merchant');
  o.service_fee_payer := coalesce(p_payload ->> 'service_fee_payer', o.service_fee_payer, 'customer');

  if p_payload ? 'customer_id' then
    o.customer_id :=
      private.own_or_deleted('public.customers', (p_payload ->> 'customer_id')::bigint, o.business_id);
  end if;
  if p_payload ? 'table_number' then
    o.table_number := private.whole(p_payload, 'table_number');
  end if;
  if p_payload ? 'instructions' then
    o.instructions := p_payload ->> 'instructions';
  end if;
  if p_payload ? 'delivery_address' then
    o.delivery_address := nullif(p_payload -> 'delivery_address', 'null');
  end if;
  if p_payload ? 'scheduled_time' then
    o.scheduled_time := p_payload ->> 'scheduled_time';
  end if;
  return o;
end
$$;

-- When something was done on a tablet that had to wait for the network. Its clock may be wrong.
create function private.taken_at(p_record jsonb) returns timestamptz language sql stable as $$
  select case when taken between now() - interval '7 days' and now() then taken else now() end
  from (select (p_record ->> 'taken_at')::timestamptz) t (taken)
$$;

create function private.add_order(p_payload jsonb, p_subtotal_cents integer) returns public.orders
language plpgsql set search_path = '' as $$
declare
  v_order public.orders;
begin
  v_order.id := nextval(pg_get_serial_sequence('public.orders', 'id'));
  v_order.business_id := p_payload ->> 'business_id';
  v_order.location_id := p_payload ->> 'location_id';
  v_order.number := private.next_order_number(v_order.location_id);
  v_order.created_at := private.taken_at(p_payload);
  v_order."subTotal" := p_subtotal_cents;
  v_order := private.with_content(v_order, p_payload);
  -- Named one by one, so that a column that is added later gets its default.
  insert into public.orders (
    id, number, business_id, location_id, customer_id, status, closed, source, payment_method, fulfillment_type,
    table_number, instructions, delivery_address, scheduled_time, coupon, "subTotal", discount, "salesTax",
    delivery_fee, "serviceFee", processing_fee_cents, tip, total, customer_service_fee_cents, restaurant_fee_cents,
    platform_fee_cents, processing_fee_payer, service_fee_payer, created_at
  ) values (
    v_order.id, v_order.number, v_order.business_id, v_order.location_id, v_order.customer_id, v_order.status,
    v_order.closed, v_order.source, v_order.payment_method, v_order.fulfillment_type, v_order.table_number,
    v_order.instructions, v_order.delivery_address, v_order.scheduled_time, v_order.coupon, v_order."subTotal",
    v_order.discount, v_order."salesTax", v_order.delivery_fee, v_order."serviceFee", v_order.processing_fee_cents,
    v_order.tip, v_order.total, v_order.customer_service_fee_cents, v_order.restaurant_fee_cents,
    v_order.platform_fee_cents, v_order.processing_fee_payer, v_order.service_fee_payer, v_order.created_at
  ) returning * into v_order;
  insert into public."orderFulfillment" (order_id, method, address, contact, instructions, fee, tip, "fulfillmentTime")
  values (
    v_order.id, v_order.fulfillment_type, v_order.delivery_address, nullif(p_payload -> 'customer', 'null'),
    v_order.instructions, v_order.delivery_fee, v_order.tip, v_order.scheduled_time
  );
  return v_order;
end
$$;

-- The order must be locked.
create function private.change_order(
  o public.orders, p_payload jsonb, p_lines public."orderItems"[], p_subtotal_cents integer
) returns void
language plpgsql set search_path = '' as $$
declare
  v_former public."orderItems"[] := array(select l from public."orderItems" l where l.order_id = o.id);
begin
  -- The cart can't hold a guest who is no customer of the register's, so it has not sent them away either.
  if o.customer_id is null and coalesce(p_payload -> 'customer', 'null') = 'null' then
    p_payload := p_payload - 'customer'
      - case when p_payload ->> 'fulfillment_type' = 'delivery' then 'delivery_address' else '' end;
  end if;
  o."subTotal" := p_subtotal_cents;
  if o.status not in ('draft', 'abandoned') and private.is_more_to_cook(v_former, p_lines) then
    o.status := 'pending';
  end if;
  -- It may have been filed away while it was in the cart, where nobody would look for it.
  o.closed := false;
  o := private.with_content(o, p_payload);
  update public.orders set
    status = o.status, closed = o.closed, created_at = o.created_at,
    fulfillment_type = o.fulfillment_type, customer_id = o.customer_id,
    table_number = o.table_number, instructions = o.instructions, delivery_address = o.delivery_address,
    scheduled_time = o.scheduled_time, coupon = o.coupon,
    "subTotal" = o."subTotal", discount = o.discount, "salesTax" = o."salesTax", delivery_fee = o.delivery_fee,
    "serviceFee" = o."serviceFee", processing_fee_cents = o.processing_fee_cents, tip = o.tip, total = o.total,
    customer_service_fee_cents = o.customer_service_fee_cents, restaurant_fee_cents = o.restaurant_fee_cents,
    platform_fee_cents = o.platform_fee_cents, processing_fee_payer = o.processing_fee_payer,
    service_fee_payer = o.service_fee_payer
  where id = o.id;
  update public."orderFulfillment" f set
    method = o.fulfillment_type, instructions = o.instructions, fee = o.delivery_fee, tip = o.tip,
    "fulfillmentTime" = o.scheduled_time,
    address = case when p_payload ? 'delivery_address' then o.delivery_address else f.address end,
    contact = case when p_payload ? 'customer' then nullif(p_payload -> 'customer', 'null') else f.contact end
  where f.order_id = o.id;
  -- The driver may be on the way already.
  update public.delivery_assignments a set
    dropoff_address = guest.address, customer_name = guest.name, customer_phone = guest.phone
  from private.guest_of(o) guest
  where a.order_id = o.id and a.status not in ('delivered', 'cancelled');
  delete from public."orderItems" l where l.order_id = o.id;
  perform private.add_order_lines(o.id, p_lines);
  -- What the kitchen has made stays made, but only as often as it was made.
  update public."orderItems" l set done = true, status = made.status
  from (
    select i.id, d.dish, sum(i.quantity) over (partition by d.dish order by i.id) as needed
    from public."orderItems" i, private.dish_of(i) d (dish) where i.order_id = o.id
  ) line
  join (
    select private.dish_of(f) as dish, sum(f.quantity) as quantity, max(f.status) as status
    from unnest(v_former) f where f.done group by 1
  ) made on made.dish = line.dish and made.quantity >= line.needed
  where l.id = line.id;
end
$$;

-- Every later step works on a locked order, so that two tablets can't change or pay it at the same moment.
create function private.lock_order(p_user_id uuid, p_order_id bigint) returns public.orders
language plpgsql set search_path = '' as $$
declare
  v_order public.orders;
begin
  select * into v_order from public.orders o
    where o.id = p_order_id and o.business_id in (select private.businesses_of(p_user_id)) for update;
  if not found then
    raise exception 'Order not found.' using errcode = '22023';
  end if;
  return v_order;
end
$$;

create function private.dollars(p_cents bigint) returns text language sql immutable as $$
  select '$' || to_char(p_cents / 100.0, 'FM999999990.00')
$$;

create function private.order_label(p_order public.orders) returns text language sql immutable as $$
  select '#' || coalesce(p_order.number, p_order.id)
$$;

-- Payments that still stand: held or taken, and not wholly returned.
create function private.standing_charges(p_order public.orders) returns setof public.charges
language sql stable set search_path = '' as $$
  select * from public.charges c
  where (c.transaction_id = p_order.transaction_id or c.order_id = p_order.id)
    and c.status in ('requires_capture', 'succeeded', 'captured', 'done', 'partially-refunded', 'partially_refunded')
    and c.refunded < c.amount
  order by c.id
$$;

create function private.is_paid(p_order public.orders) returns boolean
language sql stable set search_path = '' as $$
  select p_order.payment_status is not distinct from 'paid' or exists (select 1 from private.standing_charges(p_order))
$$;

-- Why an order can be neither changed nor paid any more; null when it can.
create function private.end_of(p_order public.orders) returns text
language sql stable set search_path = '' as $$
  select case
    when p_order.status in ('cancelled', 'refunded') then p_order.status
    when private.is_paid(p_order) then 'already paid'
  end
$$;

create function private.check_open(p_order public.orders) returns void
language plpgsql stable set search_path = '' as $$
begin
  if private.end_of(p_order) is not null then
    raise exception 'Order % is %.', private.order_label(p_order), private.end_of(p_order);
  end if;
end
$$;

-- Brings an order to what the cart holds. The cart has one key, whatever is done with it: the first request makes its
-- order, or takes up the one that was put back into the cart (p_order_id), and each later one changes that order.
--
-- Requests get lost, come late or twice, and other registers work on the same order. So the cart counts its tries, one for
-- each content that differs ("cart_try"), and names the order's lines as it has seen them last ("seen_line_ids"). A try
-- that is older than the last one taken changes nothing; nor does one that would replace lines of others. The answer
-- says so. Programs that don't count are taken at their word, but the same content again is a repetition.
create function private.place_order(p_order_id bigint, p_payload jsonb, p_key text) returns jsonb
language plpgsql set search_path = '' as $$
declare
  v_business_id bigint := p_payload ->> 'business_id';
  v_content text := md5((p_payload - '{taken_at,cart_try,seen_line_ids}'::text[])::text);
  v_try integer := private.whole(p_payload, 'cart_try', 1);
  v_request private.settled_requests;
  v_order public.orders;
  v_lines public."orderItems"[];
  v_subtotal integer;
begin
  -- Without a key, a request that is repeated after a lost answer would be a second order.
  if coalesce(trim(p_key), '') = '' then
    raise exception 'An order needs a key that tells it from a repeated one.' using errcode = '22023';
  end if;
  -- The procedure acts with all rights, so nobody else asks who the caller is.
  if not exists (
    select 1 from public.locations l
    where l.id = (p_payload ->> 'location_id')::bigint and l.business_id = v_business_id
      and private.is_member(v_business_id)
  ) then
    raise exception 'You have no access to this location.' using errcode = '42501';
  end if;
  perform private.check_till(auth.uid(), v_business_id);

  -- The requests of one cart wait here for each other, also while its order doesn't exist yet.
  insert into private.settled_requests (business_id, action, key)
    values (v_business_id, 'create', p_key) on conflict do nothing;
  select * into v_request from private.settled_requests r
    where r.business_id = v_business_id and r.action = 'create' and r.key = p_key for update;
  -- A late try must not undo a newer one. What the order holds already is a repetition, whichever try brings it again. Its
  -- number counts all the same, so that the tries in between stay late.
  if v_try < v_request.try_number
    or v_content = v_request.content and (
      v_try is null or v_try = v_request.try_number
      or private.line_ids(v_request.order_id) = v_request.line_ids
    )
  then
    update private.settled_requests r set try_number = greatest(r.try_number, v_try)
      where r.business_id = v_business_id and r.action = 'create' and r.key = p_key returning * into v_request;
    return private.placed_order(v_request, p_payload);
  end if;

  -- A key stands for one order, whichever a later request names.
  v_request.order_id := coalesce(v_request.order_id, p_order_id);
  if v_request.order_id is not null then
    v_order := private.lock_order(auth.uid(), v_request.order_id);
    -- Whoever works for two businesses must not carry an order from one to the other.
    if v_order.business_id <> v_business_id then
      raise exception 'Order not found.' using errcode = '22023';
    end if;
    -- It takes nothing more. A cart that counts its tries learns how far it got, and makes an order of the rest.
    if private.end_of(v_order) is not null and (p_order_id is null or v_try is not null) then
      return private.placed_order(v_request, p_payload);
    end if;
    -- A program that doesn't count would take that answer for success.
    perform private.check_open(v_order);
    -- The cart asks again with the dishes of both.
    if v_try is not null and private.has_other_lines(v_request, p_payload) then
      return private.placed_order(v_request, p_payload);
    end if;
  end if;
  -- Refuses what can't be read or sold here, before the order is touched.
  v_lines := array(select l from private.order_lines(v_business_id, p_payload -> 'items') l);
  -- Amounts that tablets send may be outdated or rounded otherwise; what is owed follows from the lines.
  select coalesce(sum(l."subTotal"), 0) into v_subtotal from unnest(v_lines) l;
  if v_order.id is null then
    v_order := private.add_order(p_payload, v_subtotal);
    perform private.add_order_lines(v_order.id, v_lines);
  else
    perform private.change_order(v_order, p_payload, v_lines, v_subtotal);
  end if;
  -- What the next request of the cart is compared with.
  update private.settled_requests r set
    order_id = v_order.id, content = v_content, try_number = coalesce(v_try, r.try_number),
    line_ids = private.line_ids(v_order.id)
  where r.business_id = v_business_id and r.action = 'create' and r.key = p_key returning * into v_request;
  return private.placed_order(v_request, p_payload);
end
$$;

-- Answers with the order as it is when others have cancelled it meanwhile or when it is paid: look at what comes back.
create function public.create_pos_order_idempotent(p_payload jsonb, p_idempotency_key text) returns jsonb
language sql security definer set search_path = '' as $$
  select private.place_order(null, p_payload, p_idempotency_key)
$$;

-- Gives an order that was taken back into the cart its lines, amounts and way to the guest, all of it or nothing.
create function public.rewrite_pos_order(p_order_id bigint, p_payload jsonb, p_idempotency_key text) returns jsonb
language sql security definer set search_path = '' as $$
  select private.place_order(p_order_id, p_payload, p_idempotency_key)
$$;

-- The register writes its orders itself, within these bounds.
create function private.check_order_change() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if new.customer_id is distinct from old.customer_id then
    new.customer_id := private.own_or_deleted('public.customers', new.customer_id, new.business_id);
  end if;
  -- Its money went back and its food was thrown away: a tablet that has not noticed must not bring it back.
  if old.status in ('cancelled', 'refunded') and (new.status <> old.status or (old.closed and not new.closed)) then
    raise exception 'Order % is %.', private.order_label(old), old.status;
  end if;
  if coalesce(new.driver_id, old.driver_id) is distinct from old.driver_id
    or coalesce(new.driver_profile_id, old.driver_profile_id) is distinct from old.driver_profile_id
  then
    raise exception 'A driver comes with a delivery.' using errcode = '42501';
  end if;
  if old.status in ('draft', 'abandoned') and new.status not in ('draft', 'abandoned', 'cancelled') then
    new.created_at := now();
  end if;
  if (
    new."subTotal", new.discount, new."salesTax", new.delivery_fee, new."serviceFee", new.processing_fee_cents, new.tip,
    new.total, new.restaurant_fee_cents, new.customer_service_fee_cents, new.platform_fee_cents
  ) is distinct from (
    old."subTotal", old.discount, old."salesTax", old.delivery_fee, old."serviceFee", old.processing_fee_cents, old.tip,
    old.total, old.restaurant_fee_cents, old.customer_service_fee_cents, old.platform_fee_cents
  ) then
    perform private.check_till(auth.uid(), old.business_id);
    if private.is_paid(old) then
      raise exception 'Order % is already paid. Its amounts can''t be changed.', private.order_label(old);
    end if;
  end if;
  -- Nobody asks for the money of a closed order any more; that of a returned one counts as given back. By the way to the guest
  -- a driver is paid, and he brings cash only for what is still delivered. Neither he nor the kitchen works on the orders of
  -- earlier days, or says whose an order is and who pays its fees.
  if new.closed and not old.closed and old.total > 0 and private.end_of(old) is null
    or old.closed and coalesce(old.finished_at, old.created_at) < now() - interval '1 day'
    or (
      new.is_returned, new.fulfillment_type, new.delivery_address, new.customer_id, new.instructions, new.table_number,
      new.processing_fee_payer, new.service_fee_payer
    ) is distinct from (
      old.is_returned, old.fulfillment_type, old.delivery_address, old.customer_id, old.instructions, old.table_number,
      old.processing_fee_payer, old.service_fee_payer
    )
  then
    perform private.check_till(auth.uid(), old.business_id);
  end if;
  -- Anything but a step of the kitchen's says whether the order is owed.
  if new.status <> old.status and new.status not in ('pending', 'in-process', 'ready', 'done') then
    perform private.check_till(auth.uid(), old.business_id);
    if new.status <> 'paid' and private.is_paid(old) then
      raise exception 'Order % is already paid. It can only be cancelled with its payment.', private.order_label(old);
    end if;
  end if;
  return new;
end
$$;
create trigger check_order_change before update on public.orders for each row
  when (current_user = 'authenticated') execute function private.check_order_change();

create function public.replace_order_items(p_order_id bigint, p_items jsonb) returns setof public."orderItems"
language plpgsql security definer set search_path = '' as $$
declare
  v_order public.orders := private.lock_order(auth.uid(), p_order_id);
begin
  perform private.check_till(auth.uid(), v_order.business_id);
  perform private.check_open(v_order);
  delete from public."orderItems" l where l.order_id = p_order_id;
  update public.orders o set updated_at = now() where o.id = p_order_id;
  return query select * from private.add_order_lines(
    p_order_id, array(select l from private.order_lines(v_order.business_id, p_items) l)
  );
end
$$;

grant execute on function
  public.create_pos_order_idempotent(jsonb, text), public.rewrite_pos_order(bigint, jsonb, text),
  public.replace_order_items(bigint, jsonb)
to authenticated, service_role;
