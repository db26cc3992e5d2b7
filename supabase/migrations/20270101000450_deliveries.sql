-- Deliveries: who brings which order, and what is collected at the door.

-- What the driver has to collect at the door: everything, or nothing once the order is paid.
create function private.cash_due(p_order public.orders) returns integer
language sql stable set search_path = '' as $$
  select case when private.is_paid(p_order) then 0 else p_order.total end
$$;

-- Ends a delivery once and for all: books the cash from the door, frees the driver and brings the shift up to date. A
-- second end changes nothing. The order must be locked, as it always is before its deliveries.
create function private.end_delivery(
  p_assignment_id bigint, p_status text, p_note text default null, p_cash_cents integer default null
) returns public.delivery_assignments
language plpgsql set search_path = '' as $$
declare
  v_before public.delivery_assignments;
  v_after public.delivery_assignments;
begin
  select * into v_before from public.delivery_assignments a where a.id = p_assignment_id for update;
  if v_before.status in ('delivered', 'cancelled') then
    return v_before;
  end if;
  -- Of two deliveries that end together, the second one sees that the first one has ended.
  perform 1 from public.driver_profiles d where d.id = v_before.driver_id for no key update;
  if p_status = 'delivered' then
    update public.delivery_assignments a set
      status = 'delivered', delivered_at = now(),
      cash_collected_cents = coalesce(p_cash_cents, a.cash_to_collect_cents),
      proof_of_delivery_note = coalesce(p_note, a.proof_of_delivery_note)
    where a.id = p_assignment_id returning * into v_after;
    perform private.book_door_cash(v_after.order_id, v_after.cash_collected_cents);
  else
    update public.delivery_assignments a set
      status = 'cancelled', driver_id = null, shift_id = null,
      proof_of_delivery_note = coalesce(p_note, a.proof_of_delivery_note)
    where a.id = p_assignment_id returning * into v_after;
  end if;

  update public.driver_profiles d set
    completed_deliveries_count = d.completed_deliveries_count + (p_status = 'delivered')::integer,
    status = case
      when d.status = 'on_delivery' and not exists (
        select 1 from public.delivery_assignments a
        where a.driver_id = d.id and a.status not in ('offered', 'delivered', 'cancelled')
      ) then 'available' else d.status end
  where d.id = v_before.driver_id;
  perform private.recalculate_shift(v_before.shift_id);
  return v_after;
end
$$;

create function private.open_deliveries(p_order_id bigint) returns bigint[]
language sql stable set search_path = '' as $$
  select array(
    select a.id from public.delivery_assignments a
    where a.order_id = p_order_id and a.status not in ('delivered', 'cancelled') order by a.id
  )
$$;

-- Takes the driver off an order; one who has delivered it keeps it. Returns how many deliveries were cancelled.
create function private.take_off_driver(p_order_id bigint) returns integer
language plpgsql set search_path = '' as $$
declare
  v_open bigint[] := private.open_deliveries(p_order_id);
begin
  perform private.end_delivery(id, 'cancelled') from unnest(v_open) id;
  update public.orders o set driver_id = null, driver_profile_id = null
  where o.id = p_order_id and (o.driver_id is not null or o.driver_profile_id is not null) and not exists (
    select 1 from public.delivery_assignments a where a.order_id = p_order_id and a.status = 'delivered'
  );
  return cardinality(v_open);
end
$$;

-- Refuses to take an order from somebody whom the register doesn't show yet. p_shown_driver_id is the driver that it
-- shows on the order, 0 for nobody, or null if it doesn't say.
create function private.check_shown_driver(
  p_order public.orders, p_shown_driver_id bigint, p_chosen_driver_id bigint default null
) returns void
language plpgsql stable set search_path = '' as $$
declare
  v_name text;
begin
  select coalesce(d.name, '#' || d.id) into v_name
    from public.delivery_assignments a join public.driver_profiles d on d.id = a.driver_id
    where a.order_id = p_order.id and a.status <> 'cancelled' and d.id <> p_shown_driver_id
      and d.id is distinct from p_chosen_driver_id
    limit 1;
  if found then
    raise exception 'Order % was given to % meanwhile.', private.order_label(p_order), v_name
      using errcode = 'PT409', detail = v_name;
  end if;
end
$$;

-- Where the driver finds the guest.
create function private.guest_of(p_order public.orders, out address jsonb, out name text, out phone text)
language sql stable set search_path = '' as $$
  select
    coalesce(f.address, p_order.delivery_address), coalesce(f.contact ->> 'name', c.name),
    coalesce(f.contact ->> 'phone', c.phone)
  from (values (p_order.id, p_order.customer_id)) o (id, customer_id)
    left join public."orderFulfillment" f on f.order_id = o.id
    left join public.customers c on c.id = o.customer_id
  order by f.id limit 1
$$;

create function public.assign_delivery_driver(
  p_order_id bigint, p_driver_id bigint, p_distance_miles numeric default 2.5, p_pool_source text default null,
  p_shown_driver_id bigint default null
) returns public.delivery_assignments
language plpgsql security definer set search_path = '' as $$
declare
  v_order public.orders := private.lock_order(auth.uid(), p_order_id);
  v_driver public.driver_profiles;
  v_delivery public.delivery_assignments;
  v_shift_id bigint;
begin
  -- Its miles are paid, and its cash is owed: no driver decides on either himself.
  perform private.check_till(auth.uid(), v_order.business_id);
  if v_order.status in ('done', 'cancelled', 'refunded', 'abandoned', 'draft') then
    raise exception 'Cannot assign driver for an order in "%" status.', v_order.status;
  end if;
  select * into v_delivery from public.delivery_assignments a
    where a.order_id = p_order_id and a.status <> 'cancelled'
    order by a.status = 'delivered' desc, a.id desc limit 1 for update;
  if v_delivery.status = 'delivered' then
    raise exception 'Cannot assign driver for an already delivered order.';
  end if;
  perform private.check_shown_driver(v_order, p_shown_driver_id, p_driver_id);
  -- Always in this order, or two tablets that swap drivers would wait for each other.
  perform 1 from public.driver_profiles d
    where d.id in (p_driver_id, v_delivery.driver_id) order by d.id for no key update;
  select * into v_driver from public.driver_profiles d
    where d.id = p_driver_id and d.active
      and (d.driver_pool_type = 'pooled' or d.assigned_business_id = v_order.business_id);
  if not found then
    raise exception 'Driver not found.' using errcode = '22023';
  end if;
  -- "NaN", too, is more than any number.
  if p_distance_miles not between 0 and 999999 or p_pool_source not in ('internal', 'pooled') then
    raise exception 'The distance or the kind of driver is not valid.' using errcode = '22023';
  end if;
  if v_delivery.driver_id = v_driver.id and v_delivery.status <> 'offered' then
    return v_delivery;
  end if;
  perform private.take_off_driver(p_order_id);

  select s.id into v_shift_id from public.driver_shifts s
    where s.driver_id = v_driver.id and s.location_id = v_order.location_id and s.status = 'open'
    for no key update;
  if not found then
    insert into public.driver_shifts (driver_id, business_id, location_id, settlement_direction)
      values (v_driver.id, v_order.business_id, v_order.location_id, 'EVEN_SETTLEMENT') returning id into v_shift_id;
  end if;

  insert into public.delivery_assignments (
    order_id, driver_id, shift_id, business_id, location_id, pool_source, distance_miles, payment_method,
    order_total_cents, cash_to_collect_cents, is_cash_order, dropoff_address, customer_name, customer_phone
  )
  select
    p_order_id, v_driver.id, v_shift_id, v_order.business_id, v_order.location_id,
    coalesce(p_pool_source, v_driver.driver_pool_type), coalesce(p_distance_miles, 2.5), v_order.payment_method,
    v_order.total, cash.due, cash.due > 0, guest.address, guest.name, guest.phone
  from private.cash_due(v_order) cash (due), private.guest_of(v_order) guest
  returning * into v_delivery;

  update public.orders o set driver_id = v_driver.employee_id, driver_profile_id = v_driver.id
    where o.id = p_order_id;
  update public.driver_profiles d set status = 'on_delivery' where d.id = v_driver.id;
  return v_delivery;
end
$$;

create function public.unassign_delivery_driver(p_order_id bigint, p_shown_driver_id bigint default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_order public.orders := private.lock_order(auth.uid(), p_order_id);
begin
  perform private.check_till(auth.uid(), v_order.business_id);
  if p_shown_driver_id is not null and exists (
    select 1 from public.delivery_assignments a where a.order_id = p_order_id and a.status = 'delivered'
  ) then
    raise exception 'Cannot unassign driver for an already delivered order.';
  end if;
  perform private.check_shown_driver(v_order, p_shown_driver_id);
  return jsonb_build_object('order_id', v_order.id, 'cancelled_count', private.take_off_driver(v_order.id));
end
$$;

create function public.update_delivery_status(
  p_assignment_id bigint, p_new_status text, p_cash_collected_cents integer default null, p_pod_note text default null
) returns public.delivery_assignments
language plpgsql security definer set search_path = '' as $$
declare
  v_delivery public.delivery_assignments;
begin
  select * into v_delivery from public.delivery_assignments a
    where a.id = p_assignment_id and private.is_member(a.business_id);
  if not found then
    raise exception 'Delivery not found.' using errcode = '22023';
  end if;
  perform private.lock_order(auth.uid(), v_delivery.order_id);
  select * into v_delivery from public.delivery_assignments a where a.id = p_assignment_id for update;
  -- What is reported is booked as cash in the pocket of its driver.
  if not private.is_me(v_delivery.driver_id) then
    perform private.check_till(auth.uid(), v_delivery.business_id);
  end if;
  if p_new_status not in ('accepted', 'picked_up', 'en_route', 'in_transit', 'delivered') then
    raise exception 'A delivery can''t be set to "%".', p_new_status using errcode = '22023';
  end if;
  if p_cash_collected_cents < 0 then
    raise exception 'The cash collected can''t be negative.' using errcode = '22023';
  end if;
  if v_delivery.status = p_new_status then
    return v_delivery;
  end if;
  if v_delivery.status in ('delivered', 'cancelled') then
    raise exception 'This delivery is already %.', v_delivery.status using errcode = 'PT409';
  end if;
  if p_new_status = 'delivered' then
    -- It pays the order, whatever is missing: no driver says so of the cash in his own pocket.
    if p_cash_collected_cents > 0 and p_cash_collected_cents < v_delivery.cash_to_collect_cents then
      perform private.check_till(auth.uid(), v_delivery.business_id);
    end if;
    -- A slip of one digit is more than that. What is due is no measure: guests round up, and an order may have become
    -- cheaper or been paid at the counter while its driver was on his way.
    if p_cash_collected_cents > 2 * v_delivery.order_total_cents
      and v_delivery.business_id not in (select private.my_tills())
    then
      raise exception 'Please check the amount.' using errcode = '22023';
    end if;
    return private.end_delivery(p_assignment_id, 'delivered', p_pod_note, p_cash_collected_cents);
  end if;
  update public.delivery_assignments a set
    status = p_new_status,
    picked_up_at = case when p_new_status = 'accepted' then a.picked_up_at else coalesce(a.picked_up_at, now()) end,
    proof_of_delivery_note = coalesce(p_pod_note, a.proof_of_delivery_note)
  where a.id = p_assignment_id returning * into v_delivery;
  return v_delivery;
end
$$;

-- Deliveries follow their order: it may be finished in the kitchen, cancelled, fetched by its guest after all, paid at the
-- counter or tipped later.
create function private.follow_order() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  v_cash_due integer := private.cash_due(new);
begin
  update public.delivery_assignments a set
    order_total_cents = new.total, payment_method = new.payment_method,
    cash_to_collect_cents = v_cash_due, is_cash_order = v_cash_due > 0
  where a.order_id = new.id and a.status not in ('delivered', 'cancelled');

  if new.status = 'done' and old.status <> 'done' then
    perform private.end_delivery(id, 'delivered', '[POS_KDS_DONE]') from unnest(private.open_deliveries(new.id)) id;
  elsif new.status in ('cancelled', 'refunded', 'abandoned') and old.status <> new.status
    or lower(old.fulfillment_type) = 'delivery' and lower(new.fulfillment_type) <> 'delivery'
  then
    perform private.take_off_driver(new.id);
  end if;
  if new.tip <> old.tip then
    perform private.recalculate_shift(a.shift_id)
    from public.delivery_assignments a where a.order_id = new.id and a.status = 'delivered';
  end if;
  return null;
end
$$;
create trigger follow_order after update on public.orders for each row
  when (
    (old.status, old.total, old.tip, old.payment_status, old.payment_method, old.fulfillment_type)
      is distinct from
      (new.status, new.total, new.tip, new.payment_status, new.payment_method, new.fulfillment_type)
  )
  execute function private.follow_order();

grant execute on function
  public.assign_delivery_driver(bigint, bigint, numeric, text, bigint),
  public.unassign_delivery_driver(bigint, bigint),
  public.update_delivery_status(bigint, text, integer, text)
to authenticated, service_role;
