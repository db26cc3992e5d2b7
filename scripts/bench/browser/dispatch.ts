import type { PGlite } from '@electric-sql/pglite';
import type { Page } from '@playwright/test';
import { asCaller } from '../../../local-backend/database/callers';
import type { Measurement } from '../measurement';
import type { Register } from './register';
import { installStopwatch, median, timeOf } from './stopwatch';

const TAPS = 10;
/** Until all lists have been read anew. */
const SETTLED_MS = 1500;

/** Brings the first location to 300 deliveries, 250 of them with one of 40 drivers. */
async function fillEvening(db: PGlite): Promise<void> {
  await db.exec(`
    update public.orders set fulfillment_type = 'delivery', status = 'ready' where id in (
      select id from public.orders where id > 50000 order by id limit 300 - (
        select count(*) from public.orders where location_id = 1 and fulfillment_type = 'delivery' and not closed
      )
    );
    insert into public.driver_profiles (assigned_business_id, name, status)
    select 1, 'Driver ' || n, 'available' from generate_series(1, 40 - (
      select count(*) from public.driver_profiles
      where driver_pool_type = 'pooled' or assigned_business_id = 1 and assigned_location_ids <> '[2]'
    )) n;
    insert into public.delivery_assignments (order_id, driver_id, business_id, location_id, status, assigned_at)
    select o.id, d.id, 1, 1, (array['assigned', 'picked_up', 'delivered'])[1 + o.id % 3], o.created_at
    from (
      select *, row_number() over (order by id desc) - 1 as place from public.orders
      where id > 50000 and fulfillment_type = 'delivery' order by id desc limit 250 - (
        select count(*) from public.delivery_assignments where location_id = 1 and assigned_at > now() - interval '5 hours'
      )
    ) o
    join (select id, row_number() over (order by id) - 1 as place from public.driver_profiles where name like 'Driver %') d
      on d.place = o.place % 30;
    analyze;
  `);
}

/** Notes which order cards React draws. Only a hook for its developer tools learns of those that came out the same. */
const CARD_COUNTER = `
  globalThis.drawnCards = new Set();
  const DRAWN = 1;
  const visit = (fiber) => {
    const { memoizedProps: props, flags, child, alternate } = fiber;
    if (flags & DRAWN && props?.order && 'focusToken' in props && 'isSelected' in props) drawnCards.add(props.order.id);
    if (child === alternate?.child) return;
    for (let each = child; each; each = each.sibling) visit(each);
  };
  globalThis.__REACT_DEVTOOLS_GLOBAL_HOOK__ = {
    supportsFiber: true,
    inject: () => 1,
    onCommitFiberRoot: (_renderer, root) => visit(root.current),
    onCommitFiberUnmount: () => {},
    onPostCommitFiberRoot: () => {},
  };
`;

/** Selects orders and lets go of them again: each time all drivers change their looks, too. */
async function tapOrders(page: Page): Promise<number> {
  const times: number[] = [];
  for (let tap = 0; tap < TAPS; tap += 1) {
    const order = page
      .getByTestId('dispatch-orders')
      .getByRole('checkbox')
      .nth(Math.floor(tap / 2));
    const label = await order.getAttribute('aria-label');
    const until = `document.querySelector('[role=checkbox][aria-label="${label}"]').ariaChecked === '${tap % 2 === 0}'`;
    times.push(await timeOf(page, { from: "eventOf('pointerup')", until, by: () => order.click() }));
  }
  return median(times);
}

/** Another register sends a driver out with an order in sight. */
async function countRedrawnCards(page: Page, db: PGlite): Promise<number> {
  const card = page
    .getByTestId(/^dispatch-order-/)
    .filter({ hasText: 'Not assigned' })
    .first();
  const testId = await card.getAttribute('data-testid');
  const { rows } = await db.query<{ driver: number; person: string }>(`
    select d.id as driver, u.id as person from public.driver_profiles d, auth.users u
    where d.name = 'Driver 1' and u.email = 'manager@demo.test'`);
  const [{ driver, person }] = rows;
  await page.evaluate('drawnCards.clear()');
  await asCaller(db, { role: 'authenticated', claims: { role: 'authenticated', sub: person } }, (tx) =>
    tx.query('select public.assign_delivery_driver($1, $2)', [
      testId?.replace('dispatch-order-', ''),
      driver,
    ]),
  );
  await page
    .getByTestId(testId ?? '')
    .getByText('Driver 1', { exact: true })
    .waitFor();
  await page.waitForTimeout(SETTLED_MS);
  return page.evaluate<number>('drawnCards.size');
}

/** What a dispatcher waits for on a busy evening. */
export async function benchDispatch(register: Register): Promise<Measurement[]> {
  await fillEvening(register.db);
  const page = await register.newPage();
  await installStopwatch(page);
  await page.addInitScript(CARD_COUNTER);
  await page.goto(`${register.url}/dispatch`);
  await page.getByTestId('dispatch-orders').waitFor();
  await page.getByText('Driver 1', { exact: true }).first().waitFor();
  await page.waitForTimeout(SETTLED_MS);
  const measurements = [
    { name: 'Tapped delivery selected', value: await tapOrders(page), unit: 'ms', target: 50 },
    {
      name: 'Deliveries redrawn by a change elsewhere',
      value: await countRedrawnCards(page, register.db),
      unit: 'cards',
      target: 1,
    },
  ];
  await page.context().close();
  return measurements;
}
