/*
 * Follows deliveries from their assignment to a driver to the settlement of that driver's cash, at
 * one register or at two. The tests begin at an opened counter. Where they follow an order, they
 * read its code from the screen and find its card by that code at either register. The second
 * browser shares the sign-in but has its own page, so it can be left with an outdated view to see
 * what it refuses. Double clicks check that an action takes effect once.
 */
import { expect, type Page, test } from '@playwright/test';
import { openCounter, openSecondRegister, readPaidOrder } from './counter';

/**
 * Several buttons may match, and a click on more than one match throws, so the last in the
 * document is taken. A plain name matches any part of a label.
 */
const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last().click();
/**
 * The exact name matters: #12 would otherwise find the card of #123, too.
 */
const cardOf = (page: Page, code: string) =>
  page
    .getByTestId(/^dispatch-order-/)
    .filter({ has: page.getByRole('checkbox', { name: code, exact: true }) });

test.beforeEach(({ page, request }) => openCounter(page, request));

test('a driver collects cash at the door and hands it in once', async ({ page, request, browser }) => {
  await page.getByRole('tab', { name: 'Delivery' }).click();
  await press(page, /^Garlic Bread/);
  await press(page, /^Garlic Bread/);
  await press(page, /^Tomato Bruschetta/);
  await page.getByPlaceholder('Search customer by name or phone').fill('Olivia');
  await press(page, /Olivia Hart/);
  await press(page, 'Charge $27.64');
  await press(page, /Pay Later/);
  await press(page, 'Save Order');
  // Reading the text waits for the notice to appear. The code keeps its #, which the test ids
  // lack, hence the slice below.
  const notice = await page.getByText(/^Order #\d+ • Amount Due/).textContent();
  const code = /#\d+/.exec(notice ?? '')?.[0] ?? '';

  await page.getByTestId('tab-orders').click();
  const row = page.getByTestId(`order-${code.slice(1)}`);
  await row.getByRole('button', { name: 'View Order Details' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Start Preparing' }).click();
  await page.keyboard.press('Escape');
  await row.getByRole('button', { name: 'Dispatch Order' }).click();
  const card = cardOf(page, code);
  await expect(card.getByRole('checkbox')).toBeChecked();
  // The second click must not print again; the slips are counted further down.
  await page.getByTestId('dispatch-selection').getByRole('button', { name: 'Print' }).dblclick();
  await expect(page.getByText('Printed 1 order')).toBeVisible();

  await page.getByRole('button', { name: 'Swift Couriers' }).dblclick();
  await expect(page.getByText('Dispatched 1 order to Swift Couriers')).toBeVisible();
  await card.getByRole('button', { name: 'Mark Picked Up' }).click();
  await expect(card.getByText('In Transit')).toBeVisible();
  const deliver = card.getByRole('button', { name: 'Mark Delivered' });
  // A second click that got through could record the cash twice, and the list of charges below
  // matches only if it has exactly one.
  await deliver.dblclick();
  // The button says "Delivered", too.
  await expect(deliver).toHaveCount(0);
  await expect(card.getByText('Delivered', { exact: true })).toBeVisible();
  expect(await readPaidOrder(page, request, code)).toMatchObject({
    payment_status: 'paid',
    total: 2764,
    charges: [{ payment_method: 'cash', amount: 2764 }],
  });
  const slips = (await (await request.get('/local/printer.json')).json()) as { text: string }[];
  // The space after the code keeps #12 from matching a slip of #123.
  expect(slips.filter(({ text }) => text.includes(`ORDER ${code} `))).toHaveLength(1);

  await press(page, 'Driver Shifts & Cash');
  const shift = page.getByTestId(/^driver-shift-/).filter({ hasText: 'Swift Couriers' });
  await shift.getByRole('button', { name: 'Edit Float / Drop' }).dblclick();
  // The comma has to be read as a decimal point, or the total below would not be $57.64.
  await shift.getByLabel('Starting Float ($)').fill('50,00');
  await shift.getByLabel('Mid-Shift Drops ($)').fill('20');
  await shift.getByRole('button', { name: 'Save & Recalculate' }).click();
  await expect(shift.getByText('Total Cash Held: $57.64')).toBeVisible();
  // Two registers ask at the same time.
  const other = await openSecondRegister(browser, page);
  await other.goto('/dispatch');
  await press(other, 'Driver Shifts & Cash');
  const question = /Collect \$51\.64 cash from Swift Couriers/;
  // Both questions must be open before one is answered. Only this page then confirms; the other
  // has to learn by itself that the shift is settled, and withdraw its question.
  for (const register of [other, page]) {
    await press(register, 'Confirm $51.64 Received & Settle Shift');
    await expect(register.getByText(question)).toBeVisible();
  }
  // Either notice is gone after a few seconds.
  await Promise.all([
    expect(page.getByText('Collected $51.64 from driver')).toBeVisible(),
    expect(other.getByText(/^This shift is already settled/)).toBeVisible(),
    page.getByRole('button', { name: 'Settle Shift', exact: true }).dblclick(),
  ]);
  await expect(shift).toHaveCount(0);
  await expect(other.getByText(question)).toHaveCount(0);
});

test('no order moves under a finger when the connection comes back', async ({ page }) => {
  const drivers = /rest\/v1\/driver_profiles/;
  await page.route(drivers, (route) => route.abort());
  await page.goto('/dispatch');
  const retry = page.getByRole('button', { name: 'Retry' });
  await expect(retry).toBeVisible();
  const orders = page.getByTestId('dispatch-orders');
  // Position and size are taken while Retry is on the screen, so a list that shifts when it goes
  // away fails the comparison.
  const place = await orders.boundingBox();
  // Lifted before the click, or the retry would be aborted like the first request.
  await page.unroute(drivers);
  await retry.click();
  await expect(retry).toHaveCount(0);
  expect(await orders.boundingBox()).toEqual(place);
});

test('a register that missed the news takes no order from its driver', async ({ page, browser }) => {
  const other = await openSecondRegister(browser, page);
  // This affects only sockets that open from now on, so it must come before the page is loaded
  // below.
  await other.routeWebSocket(/realtime/, (socket) => socket.close());
  for (const register of [page, other]) await register.goto('/dispatch');

  const free = page
    .getByTestId(/^dispatch-order-/)
    .filter({ hasText: 'Not assigned' })
    .first();
  // The locator above is evaluated anew at each use and would find another order once this one has
  // a driver. The code keeps hold of the same order.
  const code = (await free.getByRole('checkbox').getAttribute('aria-label')) ?? '';
  // Both select the order while it is free, so the second assignment rests on an outdated view.
  for (const register of [other, page]) await cardOf(register, code).getByRole('checkbox').click();
  await press(page, 'Hanna Weiss');
  await expect(cardOf(page, code).getByText('Hanna Weiss')).toBeVisible();

  await press(other, 'Marcus Cole');
  await expect(other.getByText('Hanna Weiss has got this order meanwhile.')).toBeVisible();
  for (const register of [other, page]) {
    await expect(cardOf(register, code).getByText('Hanna Weiss')).toBeVisible();
  }
});
