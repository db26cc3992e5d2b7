/*
 * Calls the database procedures as staff, as a stranger or with no person, and checks who is
 * served and what comes back. Two restaurants are opened once for the whole run: `harbor` is the
 * target, and of the other just its staff member is kept, as `stranger`. Tests that change
 * merchants, menus, payment modes or the count of wrong passwords open a restaurant of their own,
 * so those changes stay away from the shared one.
 */
import { beforeAll, expect, test } from 'vitest';
import { testBackend } from '../../local-backend/testing';
import { call, insert, openRestaurant, placeOrder, type Restaurant } from './restaurant';

let harbor: Restaurant;
let stranger: string;

beforeAll(async () => {
  harbor = await openRestaurant();
  stranger = (await openRestaurant()).staff;
});

test('no procedure serves people of another business', async () => {
  const order = await placeOrder(harbor, 1000);
  // The order, driver and delivery really exist, so the calls below can't be refused merely
  // because a row is absent. The delivery also yields the assignment and shift ids that some of
  // them need.
  const driver = await insert('driver_profiles', { assigned_business_id: harbor.business });
  const delivery = await call(harbor.staff, 'assign_delivery_driver', {
    p_order_id: order,
    p_driver_id: driver,
  });
  // The money procedures are called with no person and get the user as an argument, so the refusal
  // has to come from `p_user_id`, not from who is calling.
  const money = { p_user_id: stranger, p_request: { order_id: order }, p_key: 'k' };
  const refused: [string | null, string, Record<string, unknown>][] = [
    [stranger, 'get_pos_bootstrap_context', { p_business_id: harbor.business }],
    [stranger, 'get_pos_location_menu_bundle', { p_location_id: harbor.location }],
    [stranger, 'search_customers', { p_business_id: harbor.business }],
    [
      stranger,
      'add_customer',
      {
        p_business_id: harbor.business,
        p_name: 'Ann',
        p_phone: null,
        p_email: null,
        p_addresses: '[]',
        p_default_address: 0,
      },
    ],
    [stranger, 'set_business_payment_mode', { p_business_id: harbor.business, p_test_mode: false }],
    [stranger, 'replace_order_items', { p_order_id: order, p_items: [] }],
    [stranger, 'assign_delivery_driver', { p_order_id: order, p_driver_id: driver }],
    [stranger, 'unassign_delivery_driver', { p_order_id: order }],
    [stranger, 'update_delivery_status', { p_assignment_id: delivery['id'], p_new_status: 'delivered' }],
    [stranger, 'recalculate_driver_shift', { p_shift_id: delivery['shift_id'] }],
    [stranger, 'settle_driver_shift', { p_shift_id: delivery['shift_id'] }],
    [null, 'pos_payment_account', { p_user_id: stranger, p_business_id: harbor.business }],
    [null, 'pos_begin_checkout', money],
    [null, 'pos_begin_capture', money],
    [null, 'pos_begin_cancel', money],
    [null, 'pos_begin_refund', money],
    [null, 'pos_record_checkout', { ...money, p_card_payments: [] }],
    [null, 'pos_record_capture', { ...money, p_results: [] }],
    [null, 'pos_record_cancel', { ...money, p_results: [] }],
    [null, 'pos_record_refund', { ...money, p_results: [] }],
  ];
  // A refusal with 42501 (insufficient privilege) or 22023 (invalid parameter value) becomes null.
  // A served call leaves its name, and another error its name and code, as in "add_customer:
  // 23505". No promise rejects, so a failing run lists all offenders at once.
  const served = await Promise.all(
    refused.map(([person, name, args]) =>
      call(person, name, args).then(
        () => name,
        ({ code }) => (code === '42501' || code === '22023' ? null : `${name}: ${code}`),
      ),
    ),
  );
  expect(served.filter(Boolean)).toEqual([]);
});

test('money steps are the edge functions’ alone', async () => {
  const { db } = await testBackend();
  // The first half finds `pos_` functions that a signed-in or anonymous role may execute, the
  // second finds public functions of whatever name open to the anonymous role. Rights granted to
  // PUBLIC count too, and PostgreSQL grants those on new functions by default, so a function added
  // without a revoke shows up here. The escaped underscore matches literally instead of as a
  // wildcard.
  const { rows } = await db.query(
    `select proname from pg_proc where pronamespace = 'public'::regnamespace and proname like 'pos\\_%'
       and (has_function_privilege('authenticated', oid, 'execute') or has_function_privilege('anon', oid, 'execute'))
     union all
     select proname from pg_proc where pronamespace = 'public'::regnamespace
       and has_function_privilege('anon', oid, 'execute')`,
  );
  expect(rows).toEqual([]);
});

test('the admin password is compared, never shown', async () => {
  const { db } = await testBackend();
  await db.query(
    `insert into private.location_admin_passwords values ($1, extensions.crypt('4321', extensions.gen_salt('bf', 4)))`,
    [harbor.location],
  );
  const verify = (person: string, p_password: string) =>
    call(person, 'verify_location_admin_password', { p_location_id: harbor.location, p_password });
  expect(await verify(harbor.staff, '4321')).toBe(true);
  expect(await verify(harbor.staff, '1234')).toBe(false);
  expect(await verify(harbor.staff, '')).toBe(false);
  // The stranger has the right password and still gets the same answer as for a wrong one, so the
  // reply doesn't tell them that it was right.
  expect(await verify(stranger, '4321')).toBe(false);
});

test('nobody finds the admin password by trying all', async () => {
  const { db } = await testBackend();
  const pier = await openRestaurant();
  await db.query(
    `insert into private.location_admin_passwords values ($1, extensions.crypt('0011', extensions.gen_salt('bf', 4)))`,
    [pier.location],
  );
  const verify = (p_password: string) =>
    call(pier.staff, 'verify_location_admin_password', { p_location_id: pier.location, p_password });
  // The ten guesses run from 0000 to 0009 and miss 0011. Each must be answered without an error,
  // and awaiting them in turn puts all ten before the next try, which is turned away although its
  // password is right.
  for (let pin = 0; pin < 10; pin += 1) await verify(`000${pin}`);
  await expect(verify('0011')).rejects.toThrow('Too many wrong passwords.');

  // Moving the start of the count back stands in for waiting 16 minutes. The update has no
  // condition, so it shifts the rows of all restaurants.
  await db.query(`update private.wrong_passwords set began_at = began_at - interval '16 minutes'`);
  expect(await verify('0011')).toBe(true);
});

test('a person learns of their own rights only', async () => {
  const ask = (person: string, p_user_id: string) =>
    call(person, 'verify_business_access', { p_user_id, p_business_id: harbor.business });
  expect(await ask(harbor.staff, harbor.staff)).toEqual({ is_authorized: true, role: 'manager' });
  expect(await ask(stranger, stranger)).toEqual({ is_authorized: false, role: null });
  // The staff member does have rights here, as the first check shows, yet a stranger who asks gets
  // the answer given for someone without any.
  expect(await ask(stranger, harbor.staff)).toEqual({ is_authorized: false, role: null });
});

test('a manager changes the payment mode, a cashier can’t', async () => {
  const modeFor = async (role: string) => {
    const { staff, business } = await openRestaurant(role);
    // The context shows the mode under the website as well as the business, so a website row is
    // needed to check that both follow the switch.
    await insert('websites', { business_id: business });
    const answer = await call(staff, 'set_business_payment_mode', {
      p_business_id: business,
      p_test_mode: false,
    });
    const context = await call(staff, 'get_pos_bootstrap_context', { p_business_id: business });
    return { answer, context };
  };
  expect(await modeFor('owner')).toMatchObject({
    answer: { stripe_test_mode: false },
    context: { business: { stripe_test_mode: false }, website: { stripe_test_mode: false } },
  });
  await expect(modeFor('cashier')).rejects.toThrow(/manager/);
});

test('a location’s own merchant and the reader place of the payment mode come with the context', async () => {
  const { staff, business, location } = await openRestaurant();
  const own = await insert('merchants', { business_id: business, name: 'Own' });
  const island = await insert('locations', { business_id: business, name: 'Island', merchant_id: own });
  // One reader place for each mode. This restaurant's mode is never switched, and the context must
  // pick `tml_false`, the place whose `livemode` is false.
  for (const livemode of [false, true]) {
    await insert('terminal_locations', {
      business_id: business,
      location_id: island,
      livemode,
      stripe_id: `tml_${livemode}`,
    });
  }
  const contextOf = (p_location_id: number) =>
    call(staff, 'get_pos_bootstrap_context', { p_business_id: business, p_location_id });
  expect(await contextOf(island)).toMatchObject({
    merchant: { id: own },
    terminal_location: { stripe_id: 'tml_false' },
    working_hours: null,
  });
  expect(await contextOf(location)).toMatchObject({ merchant: { name: null }, terminal_location: null });
  // The business is the caller's own but the location is harbor's, so being staff of the named
  // business isn't enough.
  await expect(contextOf(harbor.location)).rejects.toThrow(/location/);
});

// Each row gives the merchant's fields, whether test mode is asked for, and the account expected.
// In the first, the spaces around " acct_1 " are trimmed. In the third, `acct_1` is also listed as
// the test account, so live mode gets null. In the last, test mode passes over `acct_2` and takes
// the nested test account.
test.each([
  ['the first usable one', { related_accounts: { live_account_id: ' acct_1 ' } }, false, 'acct_1'],
  ['none for a placeholder', { related_accounts: { test_account_id: 'acct_demo_1' } }, true, null],
  [
    'none where the live one is a test account',
    { stripe_account_id: 'acct_1', data: { test_account_id: 'acct_1' } },
    false,
    null,
  ],
  [
    'a later field',
    { stripe_account_id: 'acct_2', data: { stripe: { test_account_id: 'acct_1' } } },
    true,
    'acct_1',
  ],
])('the account that is paid: %s', async (_case, merchant, p_test_mode, account) => {
  const { db } = await testBackend();
  const { staff, business } = await openRestaurant();
  // Merchants that came with the restaurant are removed, leaving the row's merchant as the sole
  // candidate.
  await db.query('delete from public.merchants where business_id = $1', [business]);
  await insert('merchants', { business_id: business, ...merchant });
  const answer = await call(null, 'pos_payment_account', {
    p_user_id: staff,
    p_business_id: business,
    p_location_id: null,
    p_test_mode,
  });
  expect(answer).toMatchObject({ stripe_account_id: account });
});

test('a menu holds what is on sale, in its order', async () => {
  const { db } = await testBackend();
  const { staff, business, location } = await openRestaurant();
  // Until a menu is attached to the location, the bundle is a placeholder with a null id and empty
  // lists, not an error.
  expect(await call(staff, 'get_pos_location_menu_bundle', { p_location_id: location })).toMatchObject({
    menu: { id: null, name: 'No Menu' },
    item_ids: [],
    items: [],
  });
  const item = (name: string, more = {}) => insert('items', { business_id: business, name, ...more });
  const pizza = await item('Pizza', { type: 'variable' });
  const soup = await item('Soup', { price: 500 });
  const gone = await item('Gone', { isActive: false });
  const large = await item('Large', { type: 'variation', parent: pizza, variation_sort_order: 2 });
  const small = await item('Small', { type: 'variation', parent: pizza, variation_sort_order: 1 });
  await item('Huge', { type: 'variation', parent: pizza, isActive: false });
  const menu = await insert('menus', { business_id: business, name: 'Lunch' });
  await db.query('update public.locations set menu_id = $1 where id = $2', [menu, location]);
  // The third value is the position: soup 1, gone 2, pizza 3. That gives the order of `item_ids`
  // below, which differs from the order of insertion.
  await db.query(`insert into public.menu_items values ($1, $2, 3), ($1, $3, 1), ($1, $4, 2)`, [
    menu,
    pizza,
    soup,
    gone,
  ]);
  const cheese = await insert('modifiers', { business_id: business, name: 'Cheese' });
  // Attached to no item, so it must be missing from the modifiers below.
  await insert('modifiers', { business_id: business, name: 'Unused' });
  await insert('item_modifiers', { item_id: large, modifier_id: cheese });

  // The inactive item keeps its place in `item_ids` but is left out of `items`. Variations follow
  // their sort order, small (1) before large (2), although large was inserted first. Arrays must
  // match in length here, so an inactive variation such as Huge would fail the check.
  expect(await call(staff, 'get_pos_location_menu_bundle', { p_location_id: location })).toMatchObject({
    menu: { name: 'Lunch' },
    item_ids: [soup, gone, pizza],
    items: [{ id: soup }, { id: pizza }],
    variations: [{ id: small }, { id: large }],
    item_modifiers: [{ item_id: large, modifier_id: cheese }],
    modifiers: [{ id: cheese }],
    categories: [],
  });
});
