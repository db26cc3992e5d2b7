-- What a driver earns in a shift, the cash that the driver holds, and who owes whom at its end.

-- The zone that a location's clock shows. What somebody typed wrong must not keep a driver from being paid.
create function private.zone_of(p_location_id bigint) returns text
language plpgsql stable set search_path = '' as $$
declare
  v_zone text;
begin
  for v_zone in
    select trim(named.zone) from public.locations l left join public.working_hours w on w.id = l.working_hours_id
      cross join unnest(array[l.timezone, l.settings ->> 'timezone', w.timezone]) with ordinality named (zone, place)
    where l.id = p_location_id and trim(named.zone) <> '' order by named.place
  loop
    begin
      perform now() at time zone v_zone;
      return v_zone;
    exception when invalid_parameter_value then
      null;
    end;
  end loop;
  return 'UTC';
end
$$;

-- A business day lasts from six in the morning to six.
create function private.business_day(p_at timestamptz, p_zone text) returns date language sql stable as $$
  select ((p_at at time zone p_zone) - interval '6 hours')::date
$$;

-- When a driver was at work in a shift: on each business day from its first delivery to the last thing that is known of
-- him there, whichever location he drove for by then. Who waits for the next order is at work until his shift is settled;
-- what was ticked off only on a later day says nothing.
create function private.times_at_work(p_shift public.driver_shifts) returns tstzmultirange
language sql stable set search_path = '' as $$
  select range_agg(tstzrange(d.first, least(d.last, p_shift.ended_at)))
  from (
    select worked.day, min(a.assigned_at) filter (where a.shift_id = p_shift.id) as first, max(known.at) as last
    from private.zone_of(p_shift.location_id) zone
      cross join public.driver_shifts s
      join public.delivery_assignments a on a.shift_id = s.id
      cross join private.business_day(a.assigned_at, zone) worked (day)
      cross join unnest(array[a.assigned_at, a.picked_up_at, a.delivered_at, coalesce(s.ended_at, now())]) known (at)
    where s.driver_id = p_shift.driver_id and s.business_id = p_shift.business_id
      and coalesce(s.ended_at, now()) >= p_shift.started_at
      -- A shift that nobody settles must not drag along all that its driver has ever done since.
      and s.started_at < interval '1 day' + greatest(p_shift.started_at, (
        select max(own.assigned_at) from public.delivery_assignments own where own.shift_id = p_shift.id
      ))
      and private.business_day(known.at, zone) = worked.day
    group by worked.day
  ) d
  where d.first < least(d.last, p_shift.ended_at)
$$;

-- The hours that a shift pays. A driver who is out for two locations of a business has a shift at each, and is paid once.
create function private.hours_to_pay(p_shift public.driver_shifts) returns numeric
language sql stable set search_path = '' as $$
  select coalesce(sum(extract(epoch from upper(paid) - lower(paid))) / 3600, 0)
  from unnest(private.times_at_work(p_shift) - coalesce((
    select range_agg(private.times_at_work(s)) from public.driver_shifts s
    where s.driver_id = p_shift.driver_id and s.business_id = p_shift.business_id
      and (s.started_at, s.id) < (p_shift.started_at, p_shift.id)
      and coalesce(s.ended_at, now()) >= p_shift.started_at
  ), '{}')) paid
$$;

-- Earnings and cash of a shift, anew from its finished deliveries. A settled shift stays as it was paid out.
-- p_hourly_pay_cents ends the hourly pay where it stood when the money was counted.
create function private.recalculate_shift(p_shift_id bigint, p_hourly_pay_cents integer default null)
returns public.driver_shifts
language plpgsql set search_path = '' as $$
declare
  v_shift public.driver_shifts;
  v_driver public.driver_profiles;
begin
  select * into v_shift from public.driver_shifts s where s.id = p_shift_id for no key update;
  if not found or v_shift.status = 'settled' then
    return v_shift;
  end if;
  select * into v_driver from public.driver_profiles d where d.id = v_shift.driver_id;

  select
    count(*), coalesce(sum(a.distance_miles), 0), coalesce(sum(a.cash_collected_cents), 0), coalesce(sum(o.tip), 0),
    coalesce(sum(round(a.distance_miles * v_driver.rate_per_mile_cents))
      filter (where v_driver.compensation_type in ('per_mile', 'hybrid')), 0),
    coalesce(sum(v_driver.fixed_delivery_fee_cents)
      filter (where v_driver.compensation_type in ('fixed_fee', 'hybrid')), 0),
    coalesce(sum(round(o."subTotal" * v_driver.commission_bps / 10000.0))
      filter (where v_driver.compensation_type in ('percentage_commission', 'hybrid')), 0)
  into
    v_shift.total_deliveries, v_shift.total_miles, v_shift.total_cash_orders_collected_cents,
    v_shift.total_driver_tips_cents, v_shift.total_mileage_pay_cents, v_shift.total_fixed_pay_cents,
    v_shift.total_commission_pay_cents
  from public.delivery_assignments a join public.orders o on o.id = a.order_id
  where a.shift_id = p_shift_id and a.status = 'delivered';

  v_shift.base_hourly_pay_cents := case when v_driver.base_hourly_cents > 0
    then least(p_hourly_pay_cents, round(v_driver.base_hourly_cents * private.hours_to_pay(v_shift))) else 0 end;
  v_shift.total_gross_earnings_cents := v_shift.total_mileage_pay_cents + v_shift.total_fixed_pay_cents
    + v_shift.total_commission_pay_cents + v_shift.total_driver_tips_cents + v_shift.base_hourly_pay_cents;
  v_shift.total_cash_held_cents := v_shift.starting_cash_float_cents + v_shift.total_cash_orders_collected_cents
    - v_shift.cash_dropped_during_shift_cents;
  v_shift.net_settlement_cents := v_shift.total_cash_held_cents - v_shift.total_gross_earnings_cents;

  update public.driver_shifts s set
    total_deliveries = v_shift.total_deliveries,
    total_miles = v_shift.total_miles,
    base_hourly_pay_cents = v_shift.base_hourly_pay_cents,
    total_mileage_pay_cents = v_shift.total_mileage_pay_cents,
    total_fixed_pay_cents = v_shift.total_fixed_pay_cents,
    total_commission_pay_cents = v_shift.total_commission_pay_cents,
    total_driver_tips_cents = v_shift.total_driver_tips_cents,
    total_gross_earnings_cents = v_shift.total_gross_earnings_cents,
    total_cash_orders_collected_cents = v_shift.total_cash_orders_collected_cents,
    total_cash_held_cents = v_shift.total_cash_held_cents,
    net_settlement_cents = v_shift.net_settlement_cents,
    settlement_direction = case sign(v_shift.net_settlement_cents)
      when 1 then 'DRIVER_PAYS_RESTAURANT' when -1 then 'RESTAURANT_PAYS_DRIVER' else 'EVEN_SETTLEMENT' end
  where s.id = p_shift_id returning * into v_shift;
  return v_shift;
end
$$;

create function private.lock_shift(p_shift_id bigint) returns public.driver_shifts
language plpgsql set search_path = '' as $$
declare
  v_shift public.driver_shifts;
begin
  select * into v_shift from public.driver_shifts s
    where s.id = p_shift_id and private.is_member(s.business_id) for no key update;
  if not found then
    raise exception 'Driver shift not found.' using errcode = '22023';
  end if;
  if not private.is_me(v_shift.driver_id) then
    perform private.check_till(auth.uid(), v_shift.business_id);
  end if;
  return v_shift;
end
$$;

create function public.recalculate_driver_shift(p_shift_id bigint) returns public.driver_shifts
language sql security definer set search_path = '' as $$
  select private.recalculate_shift((private.lock_shift(p_shift_id)).id)
$$;

-- p_settled_amount_cents is what was confirmed, p_shown holds the fields of the shift that were on the screen then. They
-- are booked as they were shown, although hourly pay goes on while the money is counted. Anything else that has changed
-- since must be looked at first. p_key belongs to one question: only that question, asked again because its answer was
-- lost, hears of success once more. Anybody else would hand the money out a second time.
create function public.settle_driver_shift(
  p_shift_id bigint, p_settled_amount_cents integer default null, p_notes text default null, p_shown jsonb default null,
  p_key text default null
) returns public.driver_shifts
language plpgsql security definer set search_path = '' as $$
declare
  v_shift public.driver_shifts := private.lock_shift(p_shift_id);
  v_key text := p_shift_id || ' ' || nullif(trim(p_key), '');
  v_open integer;
begin
  perform private.check_till(auth.uid(), v_shift.business_id);
  if v_shift.status = 'settled' then
    if exists (
      select 1 from private.settled_requests r
      where r.business_id = v_shift.business_id and r.action = 'settle_shift' and r.key = v_key
    ) then
      return v_shift;
    end if;
    raise exception 'This shift is already settled.' using errcode = 'PT409';
  end if;
  select count(*) into v_open from public.delivery_assignments a
  where a.status not in ('offered', 'delivered', 'cancelled') and a.business_id = v_shift.business_id
    and (a.shift_id = v_shift.id or a.shift_id is null and a.driver_id = v_shift.driver_id);
  if v_open > 0 then
    raise exception 'Complete or unassign the active deliveries of this shift (%) before settling it.', v_open;
  end if;
  v_shift := private.recalculate_shift(p_shift_id, coalesce(
    private.whole(p_shown, 'base_hourly_pay_cents'),
    case when p_settled_amount_cents is not null then v_shift.base_hourly_pay_cents end
  ));
  if p_settled_amount_cents <> abs(v_shift.net_settlement_cents) then
    raise exception 'This shift settles at %, not at %.', private.dollars(abs(v_shift.net_settlement_cents)),
      private.dollars(p_settled_amount_cents) using errcode = '22023';
  end if;
  if not to_jsonb(v_shift) @> p_shown then
    raise exception 'This shift has changed since it was counted. Please count it again.';
  end if;
  update public.driver_shifts s set
    status = 'settled', ended_at = coalesce(s.ended_at, now()), settled_at = now(), settlement_notes = p_notes
  where s.id = p_shift_id returning * into v_shift;
  if v_key is not null then
    insert into private.settled_requests (business_id, action, key)
      values (v_shift.business_id, 'settle_shift', v_key);
  end if;
  return v_shift;
end
$$;

grant execute on function
  public.settle_driver_shift(bigint, integer, text, jsonb, text), public.recalculate_driver_shift(bigint)
to authenticated, service_role;
