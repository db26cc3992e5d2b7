-- What a driver earns in a shift, the cash that the driver holds, and who owes whom at its end.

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

  v_shift.base_hourly_pay_cents := least(p_hourly_pay_cents, round(
    v_driver.base_hourly_cents * extract(epoch from coalesce(v_shift.ended_at, now()) - v_shift.started_at) / 3600
  ));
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
  return v_shift;
end
$$;

create function public.recalculate_driver_shift(p_shift_id bigint) returns public.driver_shifts
language sql security definer set search_path = '' as $$
  select private.recalculate_shift((private.lock_shift(p_shift_id)).id)
$$;

-- p_settled_amount_cents is what was confirmed, p_shown holds the fields of the shift that were on the screen then. They
-- are booked as they were shown, although hourly pay goes on while the money is counted. Anything else that has changed
-- since must be looked at first.
create function public.settle_driver_shift(
  p_shift_id bigint, p_settled_amount_cents integer default null, p_notes text default null, p_shown jsonb default null
) returns public.driver_shifts
language plpgsql security definer set search_path = '' as $$
declare
  v_shift public.driver_shifts := private.lock_shift(p_shift_id);
  v_open integer;
begin
  if v_shift.status = 'settled' then
    return v_shift;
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
  return v_shift;
end
$$;

revoke execute on function
  public.settle_driver_shift(bigint, integer, text, jsonb), public.recalculate_driver_shift(bigint)
from public, anon;
grant execute on function
  public.settle_driver_shift(bigint, integer, text, jsonb), public.recalculate_driver_shift(bigint)
to authenticated, service_role;
