-- Who may see and change what. A member of one business sees nothing of another.

-- Whose money somebody may change: orders' amounts and lines, payments, refunds, cancellations, drivers' cash. These are
-- the people whom the register lets in. Reads the staff tables past row security, since their own policies ask it.
create function private.tills_of(p_user_id uuid) returns setof bigint
language sql stable security definer set search_path = '' as $$
  select a.business_id from public.admins a where a.user_id = p_user_id and a.business_id is not null
  union
  select e.business_id from public.employees e
  where e.user_id = p_user_id
    and lower(trim(e.role)) in ('', 'super_admin', 'owner', 'admin', 'manager', 'cashier', 'staff')
  union
  select b.id from public.businesses b where exists (
    select 1 from public.admins a
    where a.user_id = p_user_id and a.business_id is null and lower(a.role) = 'super_admin'
  )
$$;

create function private.my_tills() returns setof bigint
language sql stable security definer set search_path = '' as $$
  select private.tills_of(auth.uid())
$$;

create function private.check_till(p_user_id uuid, p_business_id bigint) returns void
language plpgsql stable set search_path = '' as $$
begin
  if (p_business_id in (select private.tills_of(p_user_id))) is not true then
    raise exception 'Only staff of the register can change what is ordered or paid.' using errcode = '42501';
  end if;
end
$$;

-- Kitchen staff and drivers belong to the business too: with programs of their own they follow its orders and deliveries.
create function private.businesses_of(p_user_id uuid) returns setof bigint
language sql stable security definer set search_path = '' as $$
  select private.tills_of(p_user_id)
  union
  select e.business_id from public.employees e where e.user_id = p_user_id
$$;

create function private.my_businesses() returns setof bigint
language sql stable security definer set search_path = '' as $$
  select private.businesses_of(auth.uid())
$$;

create function private.is_member(p_business_id bigint) returns boolean
language sql stable set search_path = '' as $$
  select p_business_id in (select private.my_businesses())
$$;

-- Whether the caller is this driver.
create function private.is_me(p_driver_id bigint) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select 1 from public.driver_profiles d left join public.employees e on e.id = d.employee_id
    where d.id = p_driver_id and auth.uid() in (d.user_id, e.user_id)
  )
$$;

grant usage on schema private to authenticated, service_role;
grant execute on function private.my_businesses(), private.my_tills(), private.is_me(bigint) to authenticated;
grant all on private.location_admin_passwords to service_role;

grant usage on schema public to anon, authenticated, service_role;
grant all on all tables in schema public to service_role;
-- Which rows a person reads is decided by the policies below.
grant select on all tables in schema public to authenticated;

-- Written by the register itself. Whatever decides about money or belonging is left to the procedures. The time of a
-- change may be sent along, as other programs do, but the backend's own is taken.
grant update (
  status, closed, is_returned, "subTotal", discount, "salesTax", delivery_fee, "serviceFee", tip, total,
  processing_fee_cents, restaurant_fee_cents, customer_service_fee_cents, platform_fee_cents, processing_fee_payer,
  service_fee_payer, fulfillment_type, table_number, instructions, delivery_address, scheduled_time, customer_id,
  driver_id, driver_profile_id, updated_at
) on public.orders to authenticated;
grant update (done) on public."orderItems" to authenticated;
grant update (method, address, contact, instructions, fee, "fulfillmentTime") on public."orderFulfillment"
to authenticated;
-- Never the ids: whoever took the next ones would keep every other business from adding rows.
grant
  insert (business_id, name, phone, email, addresses, default_address),
  update (name, phone, email, addresses, default_address),
  delete
on public.customers to authenticated;
-- The backend stamps the times and counts the hours.
grant
  insert (user_id, location_id, clock_in_lat, clock_in_lng), update (status, clock_out_lat, clock_out_lng)
on public.work_shifts to authenticated;
grant update (data) on public.employees to authenticated;
grant
  insert (
    employee_id, user_id, assigned_business_id, assigned_location_ids, name, email, phone, driver_pool_type, status,
    active
  ),
  update (status, updated_at)
on public.driver_profiles to authenticated;
grant update (starting_cash_float_cents, cash_dropped_during_shift_cents, updated_at) on public.driver_shifts
to authenticated;
grant update (status, driver_id, shift_id, proof_of_delivery_note, updated_at) on public.delivery_assignments
to authenticated;

alter table public.businesses enable row level security;
alter table public.merchants enable row level security;
alter table public.websites enable row level security;
alter table public.working_hours enable row level security;
alter table public.menus enable row level security;
alter table public.items enable row level security;
alter table public.menu_items enable row level security;
alter table public.categories enable row level security;
alter table public.item_categories enable row level security;
alter table public.modifiers enable row level security;
alter table public.item_modifiers enable row level security;
alter table public.menu_settings enable row level security;
alter table public.locations enable row level security;
alter table public.terminal_locations enable row level security;
alter table public.admins enable row level security;
alter table public.employees enable row level security;
alter table public.work_shifts enable row level security;
alter table public.customers enable row level security;
alter table public.driver_profiles enable row level security;
alter table public.transactions enable row level security;
alter table public.orders enable row level security;
alter table public."orderItems" enable row level security;
alter table public."orderFulfillment" enable row level security;
alter table public.charges enable row level security;
alter table public.driver_shifts enable row level security;
alter table public.delivery_assignments enable row level security;
alter table public.taxes enable row level security;
alter table public.app_releases enable row level security;

create policy members on public.businesses for select to authenticated
  using (id in (select private.my_businesses()));
create policy members on public.merchants for select to authenticated
  using (business_id in (select private.my_businesses()));
create policy members on public.websites for select to authenticated
  using (business_id in (select private.my_businesses()));
create policy members on public.working_hours for select to authenticated
  using (business_id in (select private.my_businesses()));
create policy members on public.menus for select to authenticated
  using (business_id in (select private.my_businesses()));
create policy members on public.items for select to authenticated
  using (business_id in (select private.my_businesses()));
create policy members on public.categories for select to authenticated
  using (business_id in (select private.my_businesses()));
create policy members on public.modifiers for select to authenticated
  using (business_id in (select private.my_businesses()));
create policy members on public.menu_settings for select to authenticated
  using (business_id in (select private.my_businesses()));
create policy members on public.locations for select to authenticated
  using (business_id in (select private.my_businesses()));
create policy members on public.terminal_locations for select to authenticated
  using (business_id in (select private.my_businesses()));
create policy tills on public.transactions for select to authenticated
  using (business_id in (select private.my_tills()));
create policy tills on public.charges for select to authenticated
  using (business_id in (select private.my_tills()));

create policy members on public.menu_items for select to authenticated
  using (exists (select 1 from public.menus m where m.id = menu_id));
create policy members on public.item_categories for select to authenticated
  using (exists (select 1 from public.items i where i.id = item_id));
create policy members on public.item_modifiers for select to authenticated
  using (exists (select 1 from public.items i where i.id = item_id));

create policy own_or_colleagues on public.admins for select to authenticated
  using (user_id = (select auth.uid()) or business_id in (select private.my_businesses()));
create policy members on public.employees for select to authenticated
  using (business_id in (select private.my_businesses()));
-- The register keeps the status of a driver without a profile in the employee's free record.
create policy driver_status on public.employees for update to authenticated
  using (role = 'driver' and business_id in (select private.my_businesses()));

create policy members on public.customers for select to authenticated
  using (business_id in (select private.my_businesses()));
create policy tills on public.customers for all to authenticated
  using (business_id in (select private.my_tills()));
create policy members on public.orders for all to authenticated
  using (business_id in (select private.my_businesses()));
-- A cart that was never sold is the register's alone. Kitchen programs that change all orders at once pass it by.
create policy tills_if_unsold on public.orders as restrictive for update to authenticated
  using (status not in ('draft', 'abandoned') or business_id in (select private.my_tills()));
create policy members on public."orderItems" for all to authenticated
  using (exists (select 1 from public.orders o where o.id = order_id));
create policy members on public."orderFulfillment" for select to authenticated
  using (exists (select 1 from public.orders o where o.id = order_id));
-- The fee that a payment asks for stands there, and the address by whose distance drivers are paid.
create policy tills on public."orderFulfillment" for update to authenticated
  using (exists (
    select 1 from public.orders o where o.id = order_id and o.business_id in (select private.my_tills())
  ));

create policy tills_and_own on public.driver_shifts for select to authenticated
  using (
    business_id in (select private.my_tills())
    or business_id in (select private.my_businesses()) and private.is_me(driver_id)
  );
create policy count_cash on public.driver_shifts for update to authenticated
  using (status <> 'settled' and business_id in (select private.my_tills()));
create policy members on public.delivery_assignments for select to authenticated
  using (business_id in (select private.my_businesses()));
create policy cancel on public.delivery_assignments for update to authenticated
  using (status not in ('delivered', 'cancelled') and business_id in (select private.my_tills()))
  with check (status = 'cancelled' and driver_id is null and shift_id is null);

create policy own on public.work_shifts for select to authenticated using (user_id = (select auth.uid()));
create policy begin_own on public.work_shifts for insert to authenticated
  with check (
    user_id = (select auth.uid()) and exists (select private.my_businesses())
    and (location_id is null or exists (select 1 from public.locations l where l.id = location_id))
  );
create policy end_own on public.work_shifts for update to authenticated
  using (status = 'active' and user_id = (select auth.uid()))
  with check (true);

-- Pooled drivers work for every business: whoever works for one may see them and say whether they are free.
create policy members_and_pool on public.driver_profiles for select to authenticated
  using (
    assigned_business_id in (select private.my_businesses())
    or driver_pool_type = 'pooled' and exists (select private.my_businesses())
  );
create policy set_status on public.driver_profiles for update to authenticated
  using (
    assigned_business_id in (select private.my_businesses())
    or driver_pool_type = 'pooled' and exists (select private.my_businesses())
  );
create policy add_own on public.driver_profiles for insert to authenticated
  with check (
    driver_pool_type = 'internal' and assigned_business_id in (select private.my_tills())
    and (employee_id is null or exists (
      select 1 from public.employees e where e.id = employee_id and e.business_id = assigned_business_id
    ))
  );

create policy everyone on public.taxes for select to authenticated using (true);
create policy everyone on public.app_releases for select to authenticated using (true);

-- Changes that tablets follow. Full old rows, so that a deletion passes the filter on its business.
alter table public.orders replica identity full;
alter table public.delivery_assignments replica identity full;
alter table public.businesses replica identity full;
alter table public.driver_profiles replica identity full;
alter table public.driver_shifts replica identity full;
alter publication supabase_realtime add table
  public.orders, public.delivery_assignments, public.businesses, public.driver_profiles, public.driver_shifts;
