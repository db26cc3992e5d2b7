/*
 * Takes orders through payment, tip, refund, cancellation and the kitchen's steps, with one
 * register or with two that work on the same order. The helpers fill a cart of $23.65 and return
 * an order's code as a notice shows it; that code then finds the row in the list and the record at
 * the backend. To make outdated views and late answers certain instead of a matter of luck, the
 * tests cut the live feed, hold answers back or act within the page itself.
 */
import { expect, type Locator, type Page, type Request, test } from '@playwright/test';
import { openCounter, openSecondRegister, readPaidOrder } from './counter';

test.beforeEach(({ page, request }) => openCounter(page, request));

/**
 * Exact, so that Save does not find Save Order as well. Patterns ignore this option and bring
 * their own anchors. Taking the last match allows a confirmation to have the same name as the
 * button that opened it.
 */
const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).last().click();
const openTab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true }).first().click();
const rowOf = (page: Page, code: string) => page.getByTestId(`order-${code.slice(1)}`);
const pressIn = (page: Page, code: string, name: string) =>
  rowOf(page, code).getByRole('button', { name }).click();

/**
 * Reading the text waits for the notice. Without a code in it the result is empty, and the lookup
 * of a row then finds nothing.
 */
const codeIn = async (notice: Locator) => /#\d+/.exec((await notice.textContent()) ?? '')?.[0] ?? '';

/** Two Garlic Bread and a Tomato Bruschetta for table 7: $23.65. */
async function fillCart(page: Page) {
  await page.getByRole('tab', { name: 'Dine-in' }).click();
  for (const dish of [/^Garlic Bread/, /^Garlic Bread/, /^Tomato Bruschetta/]) await press(page, dish);
  await page.getByPlaceholder('Table #').fill('7');
}

/**
 * The amount in the button's name checks the cart as well: with another total there is no such
 * button to press.
 */
async function payLater(page: Page): Promise<string> {
  await press(page, 'Charge $23.65');
  await press(page, 'Pay Later');
  await press(page, 'Save Order');
  return codeIn(page.getByText(/^Order #\d+ • Amount Due/));
}

/**
 * Starts where the means of payment are offered, so it serves a new sale as well as an order whose
 * payment is collected later.
 */
async function payInCash(page: Page): Promise<string> {
  await press(page, 'Cash');
  await press(page, /^Exact/);
  await press(page, /^Confirm/);
  await press(page, 'Process Payment');
  return codeIn(page.getByRole('alert').filter({ hasText: 'Payment Successful' }));
}

/**
 * The double click falls on the confirmation and must not cancel or refund twice. Waiting for the
 * audit makes sure that the cancellation went through before the test goes on.
 */
async function cancel(page: Page, button: string, confirmation: string) {
  await press(page, button);
  await page.getByPlaceholder('Enter admin password').fill('2468');
  await page.getByRole('button', { name: confirmation, exact: true }).last().dblclick();
  await expect(page.getByTestId('cancellation-audit')).toBeVisible();
}

// Of the $23.65, the card pays $20.00. The $5.00 in cash covers the remaining $3.65 and leaves
// $1.35 in change.
test('a table pays later in two ways, tips and gets it all back', async ({ page, request }) => {
  await fillCart(page);
  const code = await payLater(page);
  await openTab(page, 'Orders');
  await pressIn(page, code, 'Collect Payment');
  await press(page, 'Keyed-In Card');
  await page.getByLabel('Enter Amount to Charge').fill('20');
  await press(page, 'Succeeds');
  await press(page, /^Process Payment \(/);
  await press(page, 'Cash');
  await page.getByRole('dialog').getByRole('textbox').fill('5');
  await press(page, /^Confirm/);
  await press(page, 'Process Payment');
  await expect(page.getByText('$1.35', { exact: true }).first()).toBeVisible();
  await press(page, /Next Order/);
  expect(await readPaidOrder(page, request, code)).toMatchObject({ total: 2365, status: 'pending' });

  await pressIn(page, code, 'View Order Details');
  await press(page, 'Mark Ready');
  await expect(rowOf(page, code)).toContainText('Ready');
  await pressIn(page, code, 'Complete Order');
  await page.getByRole('radio', { name: '20%' }).click();
  // The tip is 20% of $23.65, so $4.73, and goes on the card: 20.00 + 4.73 = $24.73. With the
  // $3.65 in cash, the total becomes $28.38.
  await press(page, 'Complete Order ($24.73)');
  await expect(page.getByText(`Order ${code} finalized with $4.73 tip.`)).toBeVisible();
  const completed = await readPaidOrder(page, request, code);
  expect(completed).toMatchObject({ total: 2838, tip: 473, status: 'done' });
  // The charges come sorted by id, so the card, which was used first, stands first.
  expect(completed.charges.map(({ amount, status }) => [amount, status])).toEqual([
    [2473, 'succeeded'],
    [365, 'succeeded'],
  ]);

  await pressIn(page, code, 'View Order Details');
  await cancel(page, 'Refund & Cancel Order', 'Refund Order');
  await expect(page.getByText('Please refund $3.65 in cash from the drawer.')).toBeVisible();
  await press(page, 'Done');
  await expect(rowOf(page, code)).toContainText('Refunded');
  const refunded = await readPaidOrder(page, request, code);
  expect(refunded).toMatchObject({ status: 'refunded', payment_status: 'refunded' });
  expect(refunded.charges.map(({ amount, refunded: returned }) => [amount, returned])).toEqual([
    [2473, 2473],
    [365, 365],
  ]);
});

test('what one register does, the other neither undoes nor repeats', async ({ page, request, browser }) => {
  await fillCart(page);
  const code = await payLater(page);
  // Read whenever a socket opens, so a change affects only later connections. That is why the page
  // is reloaded once the feed is back.
  let isFeedCut = true;
  await page.routeWebSocket(/realtime/, (socket) => {
    if (isFeedCut) void socket.close();
    else socket.connectToServer();
  });
  // Without its feed, the list looks for news by itself every few seconds.
  const news = /\/rest\/v1\/orders\?.*\bupdated_at=gte\./;
  // An empty answer says that nothing has changed, so the list stays outdated although it keeps
  // asking.
  await page.route(news, (route) => route.fulfill({ json: [] }));
  await page.goto('/orders');
  // It has a context of its own, so the routes set on this page do not cut it off.
  const other = await openSecondRegister(browser, page);
  await openTab(other, 'Orders');

  // Paid at the other register, while this one hears of no changes.
  await expect(rowOf(page, code)).toContainText('Unpaid');
  await pressIn(other, code, 'Collect Payment');
  await payInCash(other);
  // The row still says Unpaid here, so the register has to look at the order afresh to turn this
  // press away.
  await pressIn(page, code, 'Collect Payment');
  await expect(page.getByText(`Order ${code} is already paid.`)).toBeVisible();
  await expect(page.getByTestId('payment')).toHaveCount(0);
  isFeedCut = false;
  await page.unroute(news);
  await page.reload();

  // Open here, cancelled there.
  await pressIn(page, code, 'View Order Details');
  await pressIn(other, code, 'View Order Details');
  await cancel(other, 'Cancel Order', 'Cancel Order');
  const details = page.getByTestId('order-detail');
  await expect(details).toContainText('Cancelled');
  // Both lead out of the dialog.
  await expect(details.getByRole('button')).toHaveCount(2);
  await press(page, 'Close');
  await press(other, 'Done');
  expect(await readPaidOrder(page, request, code)).toMatchObject({ status: 'cancelled' });

  // Saved here, sent to the kitchen there.
  await openTab(page, 'Menu');
  await fillCart(page);
  await press(page, 'Save');
  // The two items are the two dishes, not the three pieces.
  const saved = await codeIn(page.getByText(/^Order #\d+ • 2 items/));
  // Read before the other register takes the order, or the row would be gone.
  await Promise.all([page.waitForResponse(/\bstatus=eq\.abandoned\b/), openTab(page, 'Saved')]);
  await openTab(other, 'Saved');
  const resume = (register: Page) =>
    register.getByTestId(`saved-${saved.slice(1)}`).getByRole('button', { name: 'Restore to Cart & Pay' });
  await resume(other).click();
  // A restored order must keep its number; another one would mean that it was recorded a second
  // time.
  expect(await payLater(other)).toBe(saved);
  // This row is outdated, as the order has left the saved ones at the other register. Restoring it
  // must fail and take the row away.
  await resume(page).click();
  await expect(page.getByText(/is now: Pending/)).toBeVisible();
  await expect(resume(page)).toHaveCount(0);
  await openTab(page, 'Orders');
  await expect(rowOf(page, saved)).toContainText('Unpaid');

  // About to be paid here, paid there.
  await pressIn(page, saved, 'Collect Payment');
  await press(page, 'Cash');
  await openTab(other, 'Orders');
  await pressIn(other, saved, 'Collect Payment');
  // The wait for the notice starts before the other register pays, as the notice could be gone by
  // the time that payment is through.
  await Promise.all([
    expect(page.getByText(`Order ${saved} is already paid.`)).toBeVisible(),
    payInCash(other),
  ]);
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await other.context().close();
});

/**
 * Holds up the answers about one order: all of them, as the register also looks by itself when it hears of a change. The
 * returned function lets them through.
 */
async function holdUpOrder(page: Page, code: string): Promise<() => Promise<void>> {
  // The promise runs its function at once, so this empty one is replaced before it can be called.
  let release = () => {};
  const released = new Promise<void>((resolve) => (release = resolve));
  const held: Request[] = [];
  await page.route(/\/rest\/v1\/orders\?.*\bid=eq\./, async (route) => {
    // Fetched before the wait, so what arrives late is the order as it was when the register
    // asked.
    const response = await route.fetch();
    // The request names the order by an id that the tests do not know, so the number in the answer
    // decides. The comma keeps 12 from matching 123.
    if ((await response.text()).includes(`"number":${code.slice(1)},`)) {
      held.push(route.request());
      await released;
    }
    await route.fulfill({ response });
  });
  // The release must come first, or the wait for the held requests would never end. Once they have
  // finished, the page has received the late answers, and the checks that follow can show what
  // these did.
  return async () => {
    release();
    for (const request of held) await (await request.response())?.finished();
    // The register looks at orders until the page closes, and an answer that is under way then would fail the test.
    await page.unrouteAll({ behavior: 'wait' });
  };
}

test('what comes late opens over nothing that staff have turned to', async ({ page }) => {
  await fillCart(page);
  const unpaid = await payLater(page);
  await fillCart(page);
  await press(page, 'Charge $23.65');
  const paid = await payInCash(page);
  await openTab(page, 'Orders');

  // A payment that was given up, and the refund of another order.
  const answerPayment = await holdUpOrder(page, unpaid);
  await pressIn(page, unpaid, 'Collect Payment');
  await expect(page.getByText('Loading...')).toBeVisible();
  await press(page, 'Cancel');
  await pressIn(page, paid, 'View Order Details');
  await cancel(page, 'Refund & Cancel Order', 'Refund Order');
  await answerPayment();
  await expect(page.getByText('Please refund $23.65 in cash from the drawer.')).toBeVisible();
  await expect(page.getByTestId('payment')).toHaveCount(0);
  await press(page, 'Done');

  // A receipt that was given up, and the payment of another order.
  const answerReceipt = await holdUpOrder(page, paid);
  await pressIn(page, paid, 'Print');
  await expect(page.getByText('Loading...')).toBeVisible();
  await page.keyboard.press('Escape');
  await pressIn(page, unpaid, 'Collect Payment');
  // The late receipt arrives in the middle of this payment, and the remaining steps must still
  // find their buttons.
  await press(page, 'Cash');
  await answerReceipt();
  await press(page, /^Exact/);
  await press(page, /^Confirm/);
  await press(page, 'Process Payment');
  await expect(page.getByText('Payment Successful')).toBeVisible();
  await expect(rowOf(page, unpaid)).not.toContainText('Unpaid');

  // Nobody who waits has to ask twice.
  const answer = await holdUpOrder(page, unpaid);
  await pressIn(page, unpaid, 'Print');
  await expect(page.getByText('Loading...')).toBeVisible();
  await answer();
  await expect(page.getByTestId('receipt-preview')).toBeVisible();
});

test('a tap that was meant for an order never presses the one that comes to its place', async ({ page }) => {
  const sellWater = async () => {
    await page.getByPlaceholder('Search items...').fill('Still Water');
    await press(page, /^Still Water,/);
    await press(page, /^Charge/);
    // The notice of the sale before has its code.
    await expect(page.getByText('Payment Successful')).toBeHidden();
    return payInCash(page);
  };
  // The sales run one after the other, so the second name gets the later one. That order is
  // pressed first, and the earlier one is expected to move up into its place.
  const [next, first] = [await sellWater(), await sellWater()];
  await openTab(page, 'Orders');
  await page.getByRole('tab', { name: 'Pending' }).click();
  const start = rowOf(page, first).getByRole('button', { name: 'Start Preparing' });
  // Not before the register knows what the kitchen cooks.
  await expect(start).toBeEnabled();
  // Runs within the page, as a round trip for each look could miss the first moment after the row
  // is gone. The place is measured before the click, while the button is still there.
  const pressed = await start.evaluate(async (button: HTMLElement) => {
    const row = button.closest('[data-testid]');
    const isListed = () => row?.isConnected;
    const { x, y } = button.getBoundingClientRect();
    button.click();
    while (isListed()) await new Promise(requestAnimationFrame);
    // Looks slightly inside the corner of where the button was. No button there gives undefined;
    // one without a label would give null and fail the check, too.
    return document.elementFromPoint(x + 9, y + 9)?.closest('button')?.ariaLabel;
  });
  expect(pressed).toBeUndefined();
  // The order that moved up must become usable again: this click waits until its button can be
  // pressed.
  await pressIn(page, next, 'Start Preparing');
  await expect(rowOf(page, next)).toHaveCount(0);
});
