-- What a tablet asks about its restaurant: rights, payment set-up, menu.

-- The caller's strongest role in the business, or null without any.
create function private.role_in(p_user_id uuid, p_business_id bigint) returns text
language sql stable security definer set search_path = '' as $$
  select coalesce(
    (select coalesce(nullif(lower(trim(a.role)), ''), 'admin') from public.admins a
      where a.user_id = p_user_id
        and (a.business_id = p_business_id or a.business_id is null and lower(a.role) = 'super_admin')
      order by a.business_id nulls first, a.id limit 1),
    (select coalesce(nullif(lower(trim(e.role)), ''), 'cashier') from public.employees e
      where e.user_id = p_user_id and e.business_id = p_business_id)
  )
$$;

create function public.verify_business_access(p_user_id uuid, p_business_id bigint) returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object('is_authorized', r.role is not null, 'role', r.role)
  from (select case when p_user_id = auth.uid() then private.role_in(p_user_id, p_business_id) end as role) r
$$;

create table private.wrong_passwords (
  user_id uuid not null,
  location_id bigint not null references public.locations (id) on delete cascade,
  tries integer not null default 1,
  began_at timestamptz not null default now(),
  primary key (user_id, location_id)
);

-- Most are four digits, which a program would find in seconds. After ten wrong ones within a quarter of an hour, the right
-- one is refused, too, until that is over.
create function public.verify_location_admin_password(p_location_id bigint, p_password text) returns boolean
language plpgsql security definer set search_path = '' as $$
declare
  v_tries integer;
begin
  if not exists (
    select 1 from public.locations l where l.id = p_location_id and l.business_id in (select private.my_tills())
  ) then
    return false;
  end if;
  delete from private.wrong_passwords w
    where w.user_id = auth.uid() and w.location_id = p_location_id and w.began_at < now() - interval '15 minutes';
  -- Counted before it is compared, or those that are sent together would count as one.
  insert into private.wrong_passwords as w (user_id, location_id) values (auth.uid(), p_location_id)
    on conflict (user_id, location_id) do update set tries = w.tries + 1 returning w.tries into v_tries;
  if v_tries > 10 then
    raise exception 'Too many wrong passwords. Please try again in a quarter of an hour.';
  end if;
  if not exists (
    select 1 from private.location_admin_passwords p
    where p.location_id = p_location_id and p.password_hash = extensions.crypt(p_password, p.password_hash)
  ) then
    return false;
  end if;
  delete from private.wrong_passwords w where w.user_id = auth.uid() and w.location_id = p_location_id;
  return true;
end
$$;

-- A location's own merchant takes its payments, else the business's first one.
create function private.merchant_of(p_business_id bigint, p_location_id bigint) returns public.merchants
language sql stable set search_path = '' as $$
  select * from public.merchants m where m.business_id = p_business_id
  order by m.id = (
    select l.merchant_id from public.locations l where l.id = p_location_id and l.business_id = p_business_id
  ) desc nulls last, m.id
  limit 1
$$;

create function public.get_pos_bootstrap_context(p_business_id bigint, p_location_id bigint default null) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare
  v_business public.businesses;
  v_location public.locations;
begin
  select * into v_business from public.businesses b where b.id = p_business_id and private.is_member(b.id);
  if not found then
    raise exception 'You have no access to this restaurant.' using errcode = '42501';
  end if;
  select * into v_location from public.locations l where l.id = p_location_id and l.business_id = p_business_id;
  if not found and p_location_id is not null then
    raise exception 'This restaurant has no such location.' using errcode = '22023';
  end if;
  return jsonb_build_object(
    'business', to_jsonb(v_business),
    'location', case when v_location.id is not null then to_jsonb(v_location) end,
    'merchant', (select to_jsonb(m) from private.merchant_of(p_business_id, p_location_id) m where m.id is not null),
    'website', (
      select to_jsonb(w) from public.websites w where w.business_id = p_business_id order by w.id limit 1
    ),
    'working_hours', (select to_jsonb(h) from public.working_hours h where h.id = v_location.working_hours_id),
    'terminal_location', (
      select to_jsonb(t) from public.terminal_locations t
      where t.business_id = p_business_id and (p_location_id is null or t.location_id = p_location_id)
        and t.livemode <> v_business.stripe_test_mode
      order by t.created_at desc, t.id desc limit 1
    )
  );
end
$$;

create function public.set_business_payment_mode(p_business_id bigint, p_test_mode boolean) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  v_test_mode boolean;
begin
  if private.role_in(auth.uid(), p_business_id) in ('super_admin', 'owner', 'admin', 'manager') then
    update public.businesses b set stripe_test_mode = p_test_mode
      where b.id = p_business_id returning b.stripe_test_mode into v_test_mode;
    update public.websites w set stripe_test_mode = p_test_mode where w.business_id = p_business_id;
  end if;
  if v_test_mode is null then
    raise exception 'Only a manager can change the payment mode.' using errcode = '42501';
  end if;
  return jsonb_build_object('business_id', p_business_id, 'stripe_test_mode', v_test_mode);
end
$$;

create function public.get_pos_location_menu_bundle(p_location_id bigint) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare
  v_menu_id bigint;
  v_in_menu bigint[];
  v_items bigint[];
  v_variations bigint[];
begin
  select l.menu_id into v_menu_id from public.locations l
    where l.id = p_location_id and private.is_member(l.business_id);
  if not found then
    raise exception 'You have no access to this location.' using errcode = '42501';
  end if;
  v_in_menu := array(
    select m.item_id from public.menu_items m where m.menu_id = v_menu_id order by m.sort_order, m.item_id
  );
  v_items := array(
    select i.id from public.items i
    where i.id = any (v_in_menu) and i."isActive" and i.parent is null and i.type <> 'archived_variation'
  );
  v_variations := array(
    select v.id from public.items v join public.items i on i.id = v.parent
    where i.id = any (v_items) and i.type = 'variable' and v."isActive" and v.type <> 'archived_variation'
  );
  return jsonb_build_object(
    'menu', coalesce(
      (select jsonb_build_object('id', m.id, 'name', m.name) from public.menus m where m.id = v_menu_id),
      '{"id": null, "name": "No Menu"}'
    ),
    'item_ids', to_jsonb(v_in_menu),
    'items', (
      select coalesce(jsonb_agg(i order by array_position(v_in_menu, i.id)), '[]')
      from public.items i where i.id = any (v_items)
    ),
    'variations', (
      select coalesce(jsonb_agg(v order by v.variation_sort_order, v.id), '[]')
      from public.items v where v.id = any (v_variations)
    ),
    'item_categories', (
      select coalesce(jsonb_agg(c), '[]') from public.item_categories c where c.item_id = any (v_items)
    ),
    'item_modifiers', (
      select coalesce(jsonb_agg(m order by m.sort_order, m.id), '[]')
      from public.item_modifiers m where m.item_id = any (v_items || v_variations)
    ),
    'categories', (
      select coalesce(jsonb_agg(c order by c.sort_order, c.id), '[]') from public.categories c
      where c.id in (select l.category_id from public.item_categories l where l.item_id = any (v_items))
    ),
    'modifiers', (
      select coalesce(jsonb_agg(m order by m.id), '[]') from public.modifiers m
      where m.id in (select l.modifier_id from public.item_modifiers l where l.item_id = any (v_items || v_variations))
    )
  );
end
$$;

grant execute on function
  public.verify_business_access(uuid, bigint), public.verify_location_admin_password(bigint, text),
  public.get_pos_bootstrap_context(bigint, bigint), public.set_business_payment_mode(bigint, boolean),
  public.get_pos_location_menu_bundle(bigint)
to authenticated, service_role;
