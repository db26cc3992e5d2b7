import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { testBackend } from '../../local-backend/testing';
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
  await expect(db.exec(sql)).rejects.toThrow('has been added already');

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
  const staff = await db.query(
    `select name, null as cents from public.admins where business_id = $1
     union all select e.data ->> 'name', d.fixed_delivery_fee_cents
       from public.employees e left join public.driver_profiles d on d.employee_id = e.id where e.business_id = $1
     order by name`,
    [business],
  );
  expect(staff.rows).toEqual([
    { name: 'Diego Santos', cents: 400 },
    { name: 'Elif Aydin', cents: null },
    { name: 'Theo Marsh', cents: null },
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
