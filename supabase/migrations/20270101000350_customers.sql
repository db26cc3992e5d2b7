-- The guests' directory of a business, which a chain fills with hundreds of thousands.

create extension if not exists pg_trgm with schema extensions;

-- Finds any part of a text of three letters or more, and any part of a phone, however it is written.
create index customers_by_text on public.customers using gin (
  name extensions.gin_trgm_ops, phone extensions.gin_trgm_ops, email extensions.gin_trgm_ops,
  regexp_replace(phone, '\D', '', 'g') extensions.gin_trgm_ops
);

-- However a phone is written, its last ten digits tell whose it is: some are stored with their country code.
create index customers_by_phone on public.customers (business_id, right(regexp_replace(phone, '\D', '', 'g'), 10));

-- The newest guests whose name, phone or address for e-mails contains the text; with digits, it is a phone that was typed.
-- Row security would keep the text from every index, so the caller is checked here. The plan depends on what is asked:
-- a common name is soon found among the newest, a rare one by its letters.
create function public.search_customers(
  p_business_id bigint, p_text text default null, p_digits text default null, p_limit integer default 25
) returns setof public.customers
language plpgsql stable security definer set search_path = '' set plan_cache_mode = force_custom_plan as $$
begin
  if not private.is_member(p_business_id) then
    raise exception 'You have no access to this restaurant.' using errcode = '42501';
  end if;
  return query
    select * from public.customers c
    where c.business_id = p_business_id and (
      p_text is null or c.name ilike '%' || p_text || '%'
      or regexp_replace(c.phone, '\D', '', 'g') like '%' || p_digits || '%'
      or p_digits is null and (c.phone ilike '%' || p_text || '%' or c.email ilike '%' || p_text || '%')
    )
    order by c.created_at desc limit p_limit;
end
$$;

-- A request that arrives late, or from a second register at the same moment, adds nobody twice. Guests may still share a
-- phone after one of them was changed.
create function public.add_customer(
  p_business_id bigint, p_name text, p_phone text, p_email text, p_addresses jsonb, p_default_address integer
) returns public.customers
language plpgsql security definer set search_path = '' as $$
declare
  v_digits text := nullif(right(regexp_replace(p_phone, '\D', '', 'g'), 10), '');
  v_customer public.customers;
begin
  if not private.is_member(p_business_id) then
    raise exception 'You have no access to this restaurant.' using errcode = '42501';
  end if;
  perform pg_advisory_xact_lock(hashtextextended(p_business_id || ' ' || v_digits, 0));
  if exists (
    select from public.customers c
    where c.business_id = p_business_id and right(regexp_replace(c.phone, '\D', '', 'g'), 10) = v_digits
  ) then
    raise exception 'This phone number is already registered.' using errcode = 'PT409';
  end if;
  insert into public.customers (business_id, name, phone, email, addresses, default_address)
  values (p_business_id, p_name, p_phone, p_email, p_addresses, p_default_address)
  returning * into v_customer;
  return v_customer;
end
$$;

grant execute on function
  public.search_customers(bigint, text, text, integer), public.add_customer(bigint, text, text, text, jsonb, integer)
to authenticated, service_role;
