-- Who may see and change what. A member of one business sees nothing of another.

-- Reads the staff tables past row security, since their own policies ask this function.
create function private.businesses_of(p_user_id uuid) returns setof bigint
language sql stable security definer set search_path = '' as $$
  select a.business_id from public.admins a where a.user_id = p_user_id and a.business_id is not null
  union
  select e.business_id from public.employees e where e.user_id = p_user_id
  union
  select b.id from public.businesses b where exists (
    select 1 from public.admins a
    where a.user_id = p_user_id and a.business_id is null and lower(a.role) = 'super_admin'
  )
$$;

create function private.my_businesses() returns setof bigint
language sql stable security definer set search_path = '' as $$
  select private.businesses_of(auth.uid())
$$;

create function private.is_member(p_business_id bigint) returns boolean
language sql stable security definer set search_path = '' as $$
  select p_business_id in (select private.my_businesses())
$$;

revoke execute on function private.businesses_of(uuid), private.my_businesses(), private.is_member(bigint) from public;
grant usage on schema private to authenticated, service_role;
grant execute on function private.my_businesses(), private.is_member(bigint) to authenticated, service_role;

grant usage on schema public to anon, authenticated, service_role;
grant all on all tables in schema public to service_role;
grant all on private.location_admin_passwords to service_role;

-- Read by every member, written by the office or by the backend's own procedures only.
grant select on
  public.businesses, public.merchants, public.websites, public.working_hours, public.menus, public.items,
  public.menu_items, public.categories, public.item_categories, public.modifiers, public.item_modifiers,
  public.menu_settings, public.locations, public.terminal_locations, public.admins, public.employees,
  public.transactions, public.charges, public.taxes, public.app_releases
to authenticated;

-- The register keeps a driver's status in the free record of the employee, and nothing else of that row.
grant update (data) on public.employees to authenticated;

grant select, insert, update, delete on public.customers to authenticated;
grant select, insert, update on public.work_shifts, public.driver_profiles to authenticated;
grant select, update on
  public.orders, public."orderItems", public."orderFulfillment", public.driver_shifts, public.delivery_assignments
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
create policy members on public.transactions for select to authenticated
  using (business_id in (select private.my_businesses()));
create policy members on public.charges for select to authenticated
  using (business_id in (select private.my_businesses()));

create policy members on public.menu_items for select to authenticated
  using (exists (select 1 from public.menus m where m.id = menu_id));
create policy members on public.item_categories for select to authenticated
  using (exists (select 1 from public.items i where i.id = item_id));
create policy members on public.item_modifiers for select to authenticated
  using (exists (select 1 from public.items i where i.id = item_id));

create policy own_or_colleagues on public.admins for select to authenticated
  using (user_id = (select auth.uid()) or business_id in (select private.my_businesses()));
create policy own_or_colleagues on public.employees for select to authenticated
  using (business_id in (select private.my_businesses()));
create policy members_write on public.employees for update to authenticated
  using (business_id in (select private.my_businesses()))
  with check (business_id in (select private.my_businesses()));

create policy members on public.customers for all to authenticated
  using (business_id in (select private.my_businesses()))
  with check (business_id in (select private.my_businesses()));
create policy members on public.orders for all to authenticated
  using (business_id in (select private.my_businesses()))
  with check (business_id in (select private.my_businesses()));
create policy members on public.driver_shifts for all to authenticated
  using (business_id in (select private.my_businesses()))
  with check (business_id in (select private.my_businesses()));
create policy members on public.delivery_assignments for all to authenticated
  using (business_id in (select private.my_businesses()))
  with check (business_id in (select private.my_businesses()));

create policy members on public."orderItems" for all to authenticated
  using (exists (select 1 from public.orders o where o.id = order_id))
  with check (exists (select 1 from public.orders o where o.id = order_id));
create policy members on public."orderFulfillment" for all to authenticated
  using (exists (select 1 from public.orders o where o.id = order_id))
  with check (exists (select 1 from public.orders o where o.id = order_id));

create policy own on public.work_shifts for all to authenticated
  using (user_id = (select auth.uid()))
  with check (
    user_id = (select auth.uid())
    and (location_id is null or exists (select 1 from public.locations l where l.id = location_id))
  );

-- Pooled drivers work for every business: all may see them and say whether they are free, nothing more.
create policy members_and_pool on public.driver_profiles for select to authenticated
  using (driver_pool_type = 'pooled' or assigned_business_id in (select private.my_businesses()));
create policy members_add on public.driver_profiles for insert to authenticated
  with check (assigned_business_id in (select private.my_businesses()));
create policy members_and_pool_write on public.driver_profiles for update to authenticated
  using (driver_pool_type = 'pooled' or assigned_business_id in (select private.my_businesses()))
  with check (driver_pool_type = 'pooled' or assigned_business_id in (select private.my_businesses()));

create function private.guard_pooled_driver() returns trigger
language plpgsql set search_path = '' as $$
begin
  if old.driver_pool_type = 'pooled'
    and current_user = 'authenticated'
    and (old.assigned_business_id is null or not private.is_member(old.assigned_business_id))
    and (to_jsonb(new) - 'status' - 'updated_at') is distinct from (to_jsonb(old) - 'status' - 'updated_at')
  then
    raise exception 'Only the status of a pooled driver can be changed.' using errcode = '42501';
  end if;
  return new;
end
$$;
create trigger guard_pooled_driver before update on public.driver_profiles
  for each row execute function private.guard_pooled_driver();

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
