-- Opens the first restaurant of a new project. Put your own values in place of the examples between "declare" and "begin",
-- then run everything in the project's SQL editor. If something is wrong, it says so and adds nothing.

do $$
declare
  business_name text := 'Harbor Kitchen';

  -- The location. Its address is printed on receipts, and card readers are registered there.
  location_name text := 'Harbor Kitchen Downtown';
  street_address jsonb := '{"street": "12 Pier Road", "city": "Portland", "state": "ME", "zip": "04101"}';
  phone_number text := '+12075550123';
  time_zone text := 'America/New_York';
  sales_tax_percent numeric := 8;
  order_types text[] := '{dine-in,pickup,delivery}';
  delivery_fee_dollars numeric := 3.99;
  -- Asked for before a paid order is cancelled.
  admin_password text := 'change this';

  -- The restaurant's connected accounts in Stripe: one of the test mode, to try everything out, and the real one.
  test_account text := 'acct_1ExampleForTests';
  live_account text := 'acct_1ExampleForMoney';

  -- Who works there. Whoever signs in needs an account with this e-mail address; drivers need none.
  staff text[][] := array[
    ['manager@example.com', 'Elif Aydin', 'manager'],
    ['cashier@example.com', 'Theo Marsh', 'cashier'],
    ['', 'Diego Santos', 'driver']
  ];

  -- Leave out the days on which you are closed.
  hours text[][] := array[
    ['monday', '11:00', '22:00'],
    ['tuesday', '11:00', '22:00'],
    ['wednesday', '11:00', '22:00'],
    ['thursday', '11:00', '22:00'],
    ['friday', '11:00', '23:30'],
    ['saturday', '11:00', '23:30'],
    ['sunday', '12:00', '21:00']
  ];

  -- Category, dish, description, price in dollars.
  dishes text[][] := array[
    ['Starters', 'Garlic Bread', 'Toasted sourdough, roasted garlic butter, parsley', '6.50'],
    ['Starters', 'Tomato Soup', 'With a swirl of cream', '7.50'],
    ['Drinks', 'Lemonade', 'Fresh every morning', '4.00']
  ];

  -- Nothing to fill in from here on.
  new_business bigint;
  new_menu bigint;
  new_hours bigint;
  new_location bigint;
  new_item bigint;
  account uuid;
  in_category bigint;
  entry text[];
begin
  if exists (select from public.businesses b where b.name = business_name) then
    raise exception '% has been added already.', business_name;
  end if;
  insert into public.businesses (name) values (business_name) returning id into new_business;
  insert into public.merchants (business_id, name, related_accounts) values (
    new_business, business_name,
    jsonb_build_object('test_account_id', test_account, 'live_account_id', live_account)
  );

  -- An unknown time zone ends everything here.
  perform now() at time zone time_zone;
  insert into public.working_hours (business_id, name, timezone, hours)
  select new_business, location_name, time_zone, jsonb_agg(jsonb_build_object(
    'day', hours[i][1], 'open', true,
    'standard', jsonb_build_array(jsonb_build_object('from', hours[i][2], 'to', hours[i][3]))
  ))
  from generate_subscripts(hours, 1) i
  returning id into new_hours;
  insert into public.menus (business_id, name) values (new_business, 'Menu') returning id into new_menu;
  insert into public.locations (
    business_id, menu_id, working_hours_id, name, address, phone, timezone, tax_rate, fulfillment_types, delivery
  ) values (
    new_business, new_menu, new_hours, location_name, street_address, phone_number, time_zone, sales_tax_percent,
    order_types, jsonb_build_object('fee_cents', round(delivery_fee_dollars * 100))
  ) returning id into new_location;
  insert into private.location_admin_passwords (location_id, password_hash)
  values (new_location, extensions.crypt(admin_password, extensions.gen_salt('bf')));

  foreach entry slice 1 in array staff loop
    select u.id into account from auth.users u where u.email = lower(entry[1]);
    if account is null and entry[3] <> 'driver' then
      raise exception 'Add an account for % first.', entry[1];
    end if;
    if entry[3] = 'manager' then
      insert into public.admins (user_id, business_id, role, name, email)
      values (account, new_business, entry[3], entry[2], entry[1]);
    else
      insert into public.employees (user_id, business_id, location_id, role, data)
      values (account, new_business, new_location, entry[3], jsonb_build_object('name', entry[2], 'email', entry[1]));
    end if;
  end loop;

  foreach entry slice 1 in array dishes loop
    insert into public.items (business_id, name, description, price)
    values (new_business, entry[2], entry[3], round(entry[4]::numeric * 100)) returning id into new_item;
    insert into public.menu_items (menu_id, item_id, sort_order) values (new_menu, new_item, new_item);
    select c.id into in_category from public.categories c where c.business_id = new_business and c.name = entry[1];
    if in_category is null then
      insert into public.categories (business_id, name) values (new_business, entry[1]) returning id into in_category;
    end if;
    insert into public.item_categories (item_id, category_id) values (new_item, in_category);
  end loop;
end
$$;
