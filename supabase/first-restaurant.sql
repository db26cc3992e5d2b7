-- Opens the first restaurant of a new project. Put your own values in place of the examples between "declare" and "begin",
-- then run everything in the project's SQL editor. If something is wrong, it says so and adds nothing.
--
-- Write an apostrophe twice, as in 'Joe''s', and '' for a text that you don't have. The last line of a list has no comma at its
-- end.
--
-- Run it again whenever you like, but first take out who has left: whoever is listed and not there is let in.
-- * For new staff, with the same names of business and location. New drivers get the pay named here; one who is back keeps
--   his own. Nothing else of the location changes but the admin password, if you name one.
-- * For another location, with the same business name and the new location's own values. It sells the dishes that are there
--   already.
--
-- The list of staff needs at least one line. Somebody who is there already will do.
--
-- At the end it shows who works there now, and all locations. A name that you mistyped has made one more: delete it in the
-- table locations, or in businesses if that name was wrong.

do $restaurant$
declare
  business_name text := 'Harbor Kitchen';

  -- The location. Its address is printed on receipts, and card readers are registered there.
  location_name text := 'Harbor Kitchen Downtown';
  street_address jsonb := '{"street": "12 Pier Road", "city": "Portland", "state": "ME", "zip": "04101"}';
  phone_number text := '+12075550123';
  -- Named after a city, such as America/Chicago, America/Denver, America/Phoenix or America/Los_Angeles.
  time_zone text := 'America/New_York';
  -- Its place on the map, such as 43.6561 and -70.2478. With it, staff clock in near the restaurant only, and the miles for
  -- which drivers are paid count from there, to addresses that were chosen from the suggestions (they need the Google key of
  -- the tablet app). Each other delivery counts as 2.5 miles.
  latitude double precision := null;
  longitude double precision := null;
  sales_tax_percent numeric := 8;
  order_types text[] := '{dine-in,pickup,delivery}';
  delivery_fee_dollars numeric := 3.99;
  -- Asked for before a paid order is cancelled. A new location needs one; a location that is there keeps its own with ''.
  admin_password text := 'change this';

  -- The restaurant's connected accounts in Stripe: one of the test mode, to try everything out, and the real one.
  test_account text := 'acct_1ExampleForTests';
  live_account text := 'acct_1ExampleForMoney';
  -- Put true once Stripe has granted "incremental authorization" to both accounts. Without that grant, true would have every
  -- card refused that is typed in. If it comes later, switch on incremental_authorization in the table merchants.
  tips_on_typed_cards boolean := false;

  -- What drivers earn. It is set off against the cash that they bring back.
  driver_dollars_per_mile numeric := 1.50;
  driver_dollars_per_delivery numeric := 4.00;
  driver_percent_of_dishes numeric := 10;
  driver_dollars_per_hour numeric := 0;

  -- Who works there, as manager, cashier or driver. Owners are managers. Whoever signs in needs an account with this e-mail
  -- address; drivers need none. Who also drives has a second line as driver, with the same address.
  staff text[][] := array[
    ['manager@example.com', 'Elif Aydin', 'manager'],
    ['cashier@example.com', 'Theo Marsh', 'cashier'],
    ['', 'Diego Santos', 'driver']
  ];

  -- Leave out the days on which you are closed. A day with a break has two lines. A night ends in its own line:
  -- ['friday', '17:00', '02:00'].
  hours text[][] := array[
    ['monday', '11:00', '22:00'],
    ['tuesday', '11:00', '22:00'],
    ['wednesday', '11:00', '22:00'],
    ['thursday', '11:00', '22:00'],
    ['friday', '11:00', '23:30'],
    ['saturday', '11:00', '23:30'],
    ['sunday', '12:00', '21:00']
  ];

  -- Category, dish, description, price in dollars. Sizes, options and pictures are added afterwards: docs/restaurant.md.
  dishes text[][] := array[
    ['Starters', 'Garlic Bread', 'Toasted sourdough, roasted garlic butter, parsley', '6.50'],
    ['Starters', 'Tomato Soup', 'With a swirl of cream', '7.50'],
    ['Drinks', 'Lemonade', 'Fresh every morning', '4.00']
  ];

  -- Nothing to fill in from here on.
  its_business bigint;
  its_menu bigint;
  its_location bigint;
  is_new boolean;
  new_hours bigint;
  its_employee bigint;
  its_role text;
  new_item bigint;
  account uuid;
  in_category bigint;
  entry text[];
begin
  -- Short names such as "EST" know no summer time.
  if not exists (select from pg_catalog.pg_timezone_names z where z.name = time_zone and z.name like '%/%') then
    raise exception 'There is no time zone %. One is America/New_York.', time_zone;
  end if;
  if not order_types <@ '{dine-in,pickup,delivery}' then
    raise exception 'Orders are for dine-in, pickup or delivery, not %.', order_types;
  end if;
  foreach entry slice 1 in array hours loop
    if entry[1] not in ('monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday') then
      raise exception 'There is no day %. One is monday.', entry[1];
    end if;
  end loop;

  select b.id into its_business from public.businesses b where b.name = business_name;
  if its_business is null then
    insert into public.businesses (name) values (business_name) returning id into its_business;
    insert into public.merchants (business_id, name, related_accounts, incremental_authorization) values (
      its_business, business_name,
      jsonb_build_object('test_account_id', test_account, 'live_account_id', live_account),
      tips_on_typed_cards
    );
    -- Settings shows the website's payment mode beside the register's: both change together.
    insert into public.websites (business_id) values (its_business);
    insert into public.menus (business_id, name) values (its_business, 'Menu') returning id into its_menu;
    foreach entry slice 1 in array dishes loop
      insert into public.items (business_id, name, description, price)
      values (its_business, entry[2], entry[3], round(entry[4]::numeric * 100)) returning id into new_item;
      insert into public.menu_items (menu_id, item_id, sort_order) values (its_menu, new_item, new_item);
      select c.id into in_category from public.categories c where c.business_id = its_business and c.name = entry[1];
      if in_category is null then
        insert into public.categories (business_id, name) values (its_business, entry[1]) returning id into in_category;
      end if;
      insert into public.item_categories (item_id, category_id) values (new_item, in_category);
    end loop;
  end if;

  select l.id into its_location from public.locations l where l.business_id = its_business and l.name = location_name;
  is_new := its_location is null;
  if is_new then
    if trim(admin_password) = '' then
      raise exception '% needs an admin password.', location_name;
    end if;
    -- Without a time zone of their own, they are in the location's.
    insert into public.working_hours (business_id, name, hours)
    select its_business, location_name, jsonb_agg(
      jsonb_build_object('day', its.day, 'open', true, 'standard', its.times) order by its.place
    )
    from (
      select hours[i][1] as day, min(i) as place, jsonb_agg(jsonb_build_object(
        -- Through a time, which refuses what the register couldn't read.
        'from', left(hours[i][2]::time::text, 5), 'to', left(hours[i][3]::time::text, 5)
      ) order by i) as times
      from generate_subscripts(hours, 1) i group by hours[i][1]
    ) its
    returning id into new_hours;
    select min(m.id) into its_menu from public.menus m where m.business_id = its_business;
    insert into public.locations (
      business_id, menu_id, working_hours_id, name, address, phone, timezone, latitude, longitude, tax_rate,
      fulfillment_types, delivery
    ) values (
      its_business, its_menu, new_hours, location_name, street_address, phone_number, time_zone, latitude, longitude,
      sales_tax_percent, order_types, jsonb_build_object('fee_cents', round(delivery_fee_dollars * 100))
    ) returning id into its_location;
  end if;
  -- Whoever takes a new copy of this file for new staff doesn't mean its example.
  if trim(admin_password) <> '' and (is_new or trim(admin_password) <> 'change this') then
    -- The register leaves out what stands around a typed password, too.
    insert into private.location_admin_passwords (location_id, password_hash)
    values (its_location, extensions.crypt(trim(admin_password), extensions.gen_salt('bf')))
    on conflict (location_id) do update set password_hash = excluded.password_hash;
    -- Whoever has tried the old one too often may use the new one at once.
    update private.wrong_passwords w set tries = 0 where w.location_id = its_location;
  end if;

  foreach entry slice 1 in array staff loop
    if entry[3] not in ('manager', 'cashier', 'driver') then
      raise exception '% is to be a manager, cashier or driver, not a %.', entry[2], entry[3];
    end if;
    select u.id into account from auth.users u where u.email = lower(trim(entry[1]));
    if account is null and entry[3] <> 'driver' then
      raise exception 'Add an account for % first.', entry[1];
    end if;
    -- Whoever drove keeps his row when he leaves, without his account. Back at work, he takes it up again, and with it his pay.
    if account is not null and entry[3] <> 'manager'
      and not exists (select from public.employees e where e.business_id = its_business and e.user_id = account)
    then
      update public.employees set user_id = account, role = entry[3] where id = (
        select max(e.id) from public.employees e
        where e.business_id = its_business and e.user_id is null and lower(trim(e.data ->> 'email')) = lower(trim(entry[1]))
      );
    end if;
    select e.id, e.role into its_employee, its_role from public.employees e
    where e.business_id = its_business and (
      e.user_id = account
      -- A driver may have got an account since.
      or entry[3] = 'driver' and e.role = 'driver' and e.data ->> 'name' = entry[2]
        and (account is null or e.user_id is null)
    )
    order by e.user_id = account desc nulls last limit 1;
    if entry[3] = 'driver' then
      -- Who had left is back.
      update public.driver_profiles d set active = true where d.employee_id = its_employee;
      if found then
        update public.employees e set user_id = coalesce(e.user_id, account) where e.id = its_employee;
        continue;
      end if;
    else
      continue when its_role <> 'driver'
        or exists (select from public.admins a where a.business_id = its_business and a.user_id = account);
    end if;
    if entry[3] = 'manager' then
      insert into public.admins (user_id, business_id, role, name, email)
      values (account, its_business, entry[3], entry[2], entry[1]);
      continue;
    end if;
    if its_employee is null then
      insert into public.employees (user_id, business_id, location_id, role, data)
      values (account, its_business, its_location, entry[3], jsonb_build_object('name', entry[2], 'email', entry[1]))
      returning id into its_employee;
    elsif entry[3] = 'cashier' then
      -- He goes on driving by his profile.
      update public.employees e set role = entry[3] where e.id = its_employee;
    end if;
    if entry[3] = 'driver' then
      -- Without locations of his own, he drives for all.
      insert into public.driver_profiles (
        employee_id, user_id, assigned_business_id, name, status, rate_per_mile_cents, fixed_delivery_fee_cents,
        commission_bps, base_hourly_cents
      ) values (
        its_employee, account, its_business, entry[2], 'available', round(driver_dollars_per_mile * 100),
        round(driver_dollars_per_delivery * 100), round(driver_percent_of_dishes * 100),
        round(driver_dollars_per_hour * 100)
      );
    end if;
  end loop;
end
$restaurant$;

select b.name as business,
  (select string_agg(l.name, ', ' order by l.name) from public.locations l where l.business_id = b.id) as locations,
  (select string_agg(w.name, ', ' order by w.name) from (
    select a.name from public.admins a where a.business_id = b.id
    union
    select e.data ->> 'name' from public.employees e left join public.driver_profiles d on d.employee_id = e.id
    where e.business_id = b.id and (e.user_id is not null or d.active)
  ) w) as staff
from public.businesses b order by b.name;
