import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { getDayChannelRanges, type WorkingHoursDay } from '../../app/shared/daySchedule';
import { signIn, testBackend } from '../../local-backend/testing';
import { call } from './restaurant';

const supabase = (path: string) => new URL(`../${path}`, import.meta.url);
const read = (path: string) => readFileSync(supabase(path), 'utf8');

test('every function is sent with its packages', () => {
  const names = readdirSync(supabase('functions')).filter((name) =>
    existsSync(supabase(`functions/${name}/index.ts`)),
  );
  const config = read('config.toml');
  const forgotten = names.filter(
    (name) => !config.includes(`[functions.${name}]\nimport_map = "./functions/deno.json"`),
  );
  expect(names).toContain('checkout');
  expect(forgotten).toEqual([]);
});

test('the first restaurant sells what its manager has written down', async () => {
  const { db } = await testBackend();
  const sql = read('first-restaurant.sql');
  await expect(db.exec(sql)).rejects.toThrow('Add an account for manager@example.com first.');
  const addresses = sql.match(/\w+@example\.com/g) ?? [];
  for (const email of addresses) {
    await db.query('insert into auth.users (id, email) values (gen_random_uuid(), $1)', [email]);
  }
  await db.exec(sql);

  const { rows } = await db.query<{ manager: string; business: number; location: number }>(
    `select a.user_id as manager, a.business_id as business, l.id as location
     from public.admins a join public.locations l on l.business_id = a.business_id where a.email = 'manager@example.com'`,
  );
  const [{ manager, business, location }] = rows;
  const menu = await call(manager, 'get_pos_location_menu_bundle', { p_location_id: location });
  expect(menu).toMatchObject({ items: [{ name: 'Garlic Bread', price: 650 }, {}, {}] });
  for (const p_test_mode of [true, false]) {
    const at = { p_user_id: manager, p_business_id: business, p_location_id: location, p_test_mode };
    expect(await call(null, 'pos_payment_account', at)).toMatchObject({
      stripe_account_id: expect.stringContaining('acct_'),
    });
  }
  const password = { p_location_id: location, p_password: 'change this' };
  expect(await call(manager, 'verify_location_admin_password', password)).toBe(true);
  // Settings shows both modes side by side.
  expect(await call(manager, 'get_pos_bootstrap_context', { p_business_id: business })).toMatchObject({
    business: { stripe_test_mode: true },
    website: { stripe_test_mode: true },
  });

  // Another location sells the same dishes with the same people, and the driver earns what was agreed.
  await db.exec(sql.replace('Harbor Kitchen Downtown', 'Harbor Kitchen Airport'));
  const added = await db.query<{ id: number }>(`select id from public.locations where name like '%Airport'`);
  const menuThere = await call(manager, 'get_pos_location_menu_bundle', { p_location_id: added.rows[0].id });
  expect(menuThere).toEqual(menu);
  expect(await readStaff(business)).toEqual([
    'Diego Santos driver 400',
    'Elif Aydin manager',
    'Theo Marsh cashier',
  ]);
});

/** With their role, and what they earn for a delivery, in cents. */
async function readStaff(business: number) {
  const { db } = await testBackend();
  const { rows } = await db.query<{ person: string }>(
    `select concat_ws(' ', name, role) as person from public.admins where business_id = $1
     union all select concat_ws(' ', e.data ->> 'name', e.role, d.fixed_delivery_fee_cents)
       from public.employees e left join public.driver_profiles d on d.employee_id = e.id where e.business_id = $1
     order by 1`,
    [business],
  );
  return rows.map(({ person }) => person);
}

test('run again, the first restaurant takes on new staff and a new admin password, and stays as it is', async () => {
  const { db } = await testBackend();
  const first = read('first-restaurant.sql').replaceAll('Harbor Kitchen', () => 'Lake $$ Kitchen');
  await db.exec(first.replace("'Theo Marsh', 'cashier'", "'Theo Marsh', 'driver'"));
  const { rows } = await db.query<{ id: number; business: number }>(
    `select id, business_id as business from public.locations where name = 'Lake $$ Kitchen Downtown'`,
  );
  const [{ id, business }] = rows;
  const person = await db.query<{ id: string }>(
    `select user_id as id from public.admins where business_id = $1`,
    [business],
  );
  const opens = (p_password: string) =>
    call(person.rows[0].id, 'verify_location_admin_password', { p_location_id: id, p_password });
  const state = () =>
    db.query(
      `select to_jsonb(l) as location, (select count(*) from public.working_hours) as hours,
         (select count(*) from public.items) as items from public.locations l where id = $1`,
      [id],
    );
  const before = await state();

  const later = first
    .replace("'change this'", "''")
    .replace(
      "['', 'Diego Santos', 'driver']",
      `['', 'Diego Santos', 'driver'], ['', 'Ana Lima', 'driver'], ['manager@example.com', 'Elif Aydin', 'driver'],
       ['cashier@example.com', 'Theo Marsh', 'driver']`,
    )
    .replace('per_delivery numeric := 4.00', 'per_delivery numeric := 3.25')
    .replace('tax_percent numeric := 8', 'tax_percent numeric := 9');
  await db.exec(later);
  const readDrivers = () =>
    db.query<{ name: string }>(
      `select d.name, e.user_id, d.active from public.employees e join public.driver_profiles d on d.employee_id = e.id
       where e.business_id = $1 order by d.id`,
      [business],
    );
  const { rows: drivers } = await readDrivers();
  // They leave, and all but Ana are listed again.
  await db.exec(`
    update public.driver_profiles set active = false where assigned_business_id = ${business};
    update public.employees set user_id = null where business_id = ${business}`);
  const shown = await db.exec(later.replace("['', 'Ana Lima', 'driver'],", ''));
  expect((await readDrivers()).rows).toEqual(
    drivers.map((driver) => (driver.name === 'Ana Lima' ? { ...driver, active: false } : driver)),
  );
  expect(shown.at(-1)?.rows).toContainEqual({
    business: 'Lake $$ Kitchen',
    locations: 'Lake $$ Kitchen Downtown',
    staff: 'Diego Santos, Elif Aydin, Theo Marsh',
  });
  expect(await readStaff(business)).toEqual([
    'Ana Lima driver 325',
    'Diego Santos driver 400',
    'Elif Aydin driver 325',
    'Elif Aydin manager',
    'Theo Marsh cashier 400',
  ]);
  expect((await state()).rows).toEqual(before.rows);
  expect(await opens('change this')).toBe(true);
  for (let tried = 0; tried < 10; tried += 1) await opens('forgotten');
  await db.exec(first.replace("'change this'", "' s3cret '"));
  // A new copy of the file still names its example.
  await db.exec(first);
  expect([await opens('change this'), await opens('s3cret')]).toEqual([false, true]);
  await expect(db.exec(later.replaceAll('Downtown', 'Airport'))).rejects.toThrow('needs an admin password');
});

test('a wrong time zone is put right in one place', async () => {
  const { db } = await testBackend();
  const { rows } = await db.query<{ manager: string; business: number; location: number }>(
    `update public.locations l set timezone = 'America/Denver' from public.admins a
     where l.name = 'Harbor Kitchen Downtown' and a.business_id = l.business_id
     returning a.user_id as manager, l.business_id as business, l.id as location`,
  );
  const [{ manager, business, location }] = rows;
  const context = await call(manager, 'get_pos_bootstrap_context', {
    p_business_id: business,
    p_location_id: location,
  });
  // Orders for later go by the hours' own zone, if they have one.
  expect(context).toMatchObject({
    location: { timezone: 'America/Denver' },
    working_hours: { timezone: null },
  });
});

test('a day with a break is open twice', async () => {
  const { db } = await testBackend();
  await db.exec(
    read('first-restaurant.sql')
      .replaceAll('Harbor Kitchen', 'Noon Kitchen')
      .replace("['monday', '11:00', '22:00']", "['monday', '11:00', '14:00'], ['monday', '17:00', '22:00']"),
  );
  const { rows } = await db.query<{ hours: WorkingHoursDay[] }>(
    `select hours from public.working_hours where name like 'Noon%'`,
  );
  const [{ hours }] = rows;
  expect(hours).toHaveLength(7);
  expect(getDayChannelRanges(hours[0], 'delivery')).toMatchObject([
    { from: '11:00', to: '14:00' },
    { from: '17:00', to: '22:00' },
  ]);
});

test.each([
  ["'America/New_York'", "'EST'", 'There is no time zone EST.'],
  ['{dine-in,', '{eat-in,', 'not {eat-in,pickup,delivery}'],
  ["'monday'", "'munday'", 'There is no day munday.'],
  ["'11:00'", "'11h'", 'invalid input syntax for type time: "11h"'],
  ["'manager']", "'boss']", 'Elif Aydin is to be a manager, cashier or driver, not a boss.'],
])('the first restaurant refuses %s written as %s', async (right, wrong, message) => {
  const { db } = await testBackend();
  const sql = read('first-restaurant.sql').replace('Harbor Kitchen', 'Misspelt Kitchen');
  expect(sql).toContain(right);
  await expect(db.exec(sql.replace(right, wrong))).rejects.toThrow(message);
});

/** The queries for whoever looks after the restaurant, in the order in which the page has them. */
const queries = () =>
  [...read('../docs/restaurant.md').matchAll(/```sql\n([^]*?)```/g)].map(([, query]) => query);

test('a night for which somebody forgot to clock out is found on payday and put right', async () => {
  const { db } = await testBackend();
  const [, payday, search, correction] = queries();
  const { rows: days } = await db.query<{ day: string }>(
    `select to_char(now() at time zone 'America/New_York' - ago * interval '1 day', 'YYYY-MM-DD') as day
     from unnest(array[3, 2]) ago`,
  );
  const [{ day: evening }, { day: morning }] = days;
  await db.exec(`
    insert into auth.users (id, email) values (gen_random_uuid(), 'night@example.com');
    insert into public.work_shifts (user_id, clock_in)
      select id, '${evening} 15:00 America/New_York' from auth.users where email = 'night@example.com'`);
  const readHours = async () => {
    const { rows } = await db.query<{ email: string }>(
      payday.replace('2027-07-01', evening).replace('2027-07-15', morning),
    );
    return rows.find((row) => row.email === 'night@example.com');
  };
  expect(await readHours()).toMatchObject({ hours: null, still_clocked_in: true });

  // He does it as he comes back.
  await db.exec(`
    update public.work_shifts set clock_out = clock_in + interval '18 hours', status = 'completed'
    where clock_in = '${evening} 15:00 America/New_York'`);
  expect(await readHours()).toMatchObject({ longest_shift: '18.00', still_clocked_in: false });

  const found = await db.query<{ email: string; id: string }>(search);
  const shift = found.rows.find(({ email }) => email === 'night@example.com');
  const corrected = await db.query(
    // Half past one comes twice on the day on which clocks are set back.
    correction.replace('2027-07-02 01:30', `${morning} 00:30`).replace(/'0{8}-.*'/, `'${shift?.id}'`),
  );
  expect(corrected.rows).toEqual([{ total_hours: '9.50' }]);
  expect(await readHours()).toMatchObject({ hours: '9.50' });
});

test('a lost tablet is signed out, and a mistyped address shows that nobody was', async () => {
  const { db } = await testBackend();
  const client = await signIn('cashier@demo.test');
  const signOut = async (email: string) =>
    (await db.query(queries()[4].replace('cashier@example.com', email))).rows;
  expect(await signOut('cashier@demo.tset')).toEqual([]);
  expect(await signOut('Cashier@demo.test')).toContainEqual({ email: 'cashier@demo.test' });
  expect((await client.auth.refreshSession()).error).not.toBeNull();
});
