import { expect, type Page, test } from '@playwright/test';
import { openCounter, readPaidOrder } from './counter';

interface Ticket {
  text: string;
  drawerOpened: boolean;
}

test.beforeEach(({ page, request }) => openCounter(page, request));

const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last().click();
const choose = (page: Page, name: string | RegExp) => page.getByRole('checkbox', { name }).click();

/** It stands too far down the menu to be drawn from the start. */
async function findPizza(page: Page) {
  await page.getByPlaceholder('Search items...').fill('Margherita');
  return page.getByRole('button', { name: /^Margherita/ });
}

const showMenu = (page: Page) => page.getByPlaceholder('Search items...').fill('');

async function addPizza(page: Page) {
  await (await findPizza(page)).click();
  await page.getByRole('radio', { name: /^Medium 12"/ }).click();
  await choose(page, /^Olives/);
  await choose(page, /^Thin/);
  await press(page, 'Save & Add');
  await showMenu(page);
}

async function payOnReader(page: Page, tip: RegExp | string) {
  await press(page, 'Card (Terminal)');
  await press(page, /^Charge/);
  await press(page, tip);
  await press(page, 'Tap a good card');
}

/** Of the order that was paid last. */
async function paidCode(page: Page): Promise<string> {
  const notice = page.getByText(/^Order #\d+ • Total/);
  return /#\d+/.exec((await notice.textContent()) ?? '')?.[0] ?? '';
}

test('guests at a table pay in cash and get change', async ({ page, request }) => {
  await page.getByRole('tab', { name: 'Dine-in' }).click();
  await press(page, /^Garlic Bread/);
  await press(page, /^Garlic Bread/);
  await addPizza(page);
  await press(page, /^Charge/);
  await expect(page.getByText('Please enter table number for dine-in')).toBeVisible();
  await page.getByPlaceholder('Table #').fill('12');
  // 2 × 6.50 + 15.90 + 1.50, and 10 % tax.
  await press(page, 'Charge $33.44');

  await press(page, 'Cash');
  await page.getByRole('dialog').getByRole('textbox').fill('50');
  await press(page, /^Confirm/);
  await press(page, 'Process Payment');
  const code = await paidCode(page);
  await expect(page.getByText('$16.56', { exact: true })).toBeVisible();
  expect(await readPaidOrder(page, request, code)).toMatchObject({
    status: 'pending',
    payment_status: 'paid',
    fulfillment_type: 'dine-in',
    table_number: 12,
    subTotal: 3040,
    salesTax: 304,
    total: 3344,
    charges: [{ payment_method: 'cash', amount: 3344 }],
  });
  // The receipt comes out by itself, and the drawer opens for the change.
  await expect(async () => {
    const tickets = (await (await request.get('/local/printer.json')).json()) as Ticket[];
    const receipt = tickets.find(({ text }) => text.includes(code));
    expect(receipt?.text).toMatch(/\$33\.44/);
    expect(receipt?.drawerOpened).toBe(true);
  }).toPass();

  await press(page, /Next Order/);
  await expect(page.getByText('No items in order')).toBeVisible();
});

test('a double tap adds, removes or closes one thing and presses nothing below a dialog', async ({
  page,
}) => {
  await (await findPizza(page)).dblclick();
  await page.getByRole('radio', { name: /^Medium 12"/ }).click();
  const toppings = page.getByRole('button', { name: /Extra toppings/ });
  await toppings.dblclick();
  await expect(toppings).toHaveAttribute('aria-expanded', 'false');
  await choose(page, /^Thin/);
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(1);
  // "Save" of the cart lies under this button.
  await page.getByRole('button', { name: 'Save & Add' }).dblclick();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'Charge $17.49' })).toBeVisible();
  await showMenu(page);

  await press(page, /^Garlic Bread/);
  await page.getByRole('button', { name: 'Delete' }).first().dblclick();
  await press(page, 'Charge $7.15');

  const payments = page.getByTestId('tender');
  for (const count of [1, 2]) {
    await press(page, 'Cash');
    await page.getByRole('dialog').getByRole('textbox').fill('2');
    await press(page, /^Confirm/);
    await expect(payments).toHaveCount(count);
  }
  await payments.first().getByRole('button').dblclick();
  await expect(payments).toHaveCount(1);
});

test('a double tap takes no dish away that has moved up to its place', async ({ page }) => {
  await page.getByRole('tab', { name: 'Delivery' }).click();
  await press(page, /^Garlic Bread/);
  await press(page, /^Shrimp Cocktail/);
  const cart = page.getByTestId('cart-panel');
  // "−" of a dish lies here once the list is gone.
  const edge = { position: { x: 24, y: 26 } };
  await page.getByPlaceholder('Search customer by name or phone').fill('802555');
  await cart
    .getByRole('button', { name: /\(802\) 555/ })
    .nth(3)
    .dblclick(edge);
  await expect(cart.getByText('Garlic Bread')).toBeVisible();
  await press(page, 'Remove the customer from the order');

  await page.getByPlaceholder('Search customer by name or phone').fill('Grace');
  await press(page, /Grace O'Neill/);
  await press(page, /41 Maple Terrace/);
  await cart.getByRole('button', { name: '760 Lakeview Avenue', exact: true }).dblclick(edge);
  await expect(page.getByRole('button', { name: 'Charge $26.43' })).toBeVisible();

  await page.getByRole('tab', { name: 'Pickup' }).click();
  await press(page, /^Classic Cheeseburger/);
  await press(page, /Make it yours/);
  for (const option of ['Medium rare', 'French fries', 'Extra cheese', 'Bacon', 'Fried egg', 'Avocado']) {
    await choose(page, new RegExp(`^${option}`));
  }
  await press(page, 'Save & Add');
  await press(page, '+2 more');
  await page.getByRole('button', { name: 'Show less' }).dblclick({ position: { x: 8, y: 30 } });
  // 6.50 + 13.90 + 21.40, and 10 % tax.
  await expect(page.getByRole('button', { name: 'Charge $45.98' })).toBeVisible();
});

test('a late answer puts no other guest under the finger', async ({ page }) => {
  await page.getByRole('tab', { name: 'Delivery' }).click();
  const search = page.getByPlaceholder('Search customer by name or phone');
  await search.fill('Olivia');
  const found = await page.getByRole('button', { name: /Olivia Hart/ }).elementHandle();
  const pressed = found?.evaluate(async (row) => {
    const { x, y } = row.getBoundingClientRect();
    while (row.isConnected) await new Promise(requestAnimationFrame);
    return document.elementFromPoint(x + 9, y + 9)?.closest('button')?.textContent;
  });
  await search.fill('Benjamin');
  expect(await pressed).toBeUndefined();
  await press(page, /Benjamin Cho/);
  await expect(page.getByRole('button', { name: 'Remove the customer from the order' })).toBeVisible();
});

test('a long delivery order keeps its newest line and its address in sight', async ({ page }) => {
  await page.getByRole('tab', { name: 'Delivery' }).click();
  const search = page.getByPlaceholder('Search customer by name or phone');
  await search.fill('Olivia');
  await press(page, /Olivia Hart/);
  const cart = page.getByTestId('cart-panel');
  for (const dish of ['Garlic Bread', 'Shrimp Cocktail', 'Charred Edamame', 'Clam Chowder', 'Greek Salad']) {
    await press(page, new RegExp(`^${dish}`));
    if (dish === 'Greek Salad') {
      await choose(page, /^Balsamic/);
      await press(page, 'Save & Add');
    }
    await expect(cart.getByText(dish)).toBeInViewport();
  }
  const history = page.getByRole('button', { name: 'History' });
  await expect(history).not.toBeInViewport();
  await press(page, /Olivia Hart.*88 Weaver Lane, 14/);
  await expect(history).toBeInViewport();
});

test('a small tablet shows what an order still lacks', async ({ page }) => {
  await page.setViewportSize({ width: 960, height: 528 });
  await page.getByRole('tab', { name: 'Delivery' }).click();
  const guest = page.getByPlaceholder('Search customer by name or phone');
  await press(page, /^Garlic Bread/);
  await expect(page.getByRole('button', { name: 'Charge $11.14' })).toBeVisible();
  // By then the cart would have scrolled.
  await page.waitForTimeout(500);
  await expect(guest).toBeInViewport({ ratio: 1 });

  await (await findPizza(page)).click();
  await page.getByRole('radio', { name: /^Medium 12"/ }).click();
  const crust = page.getByRole('checkbox', { name: /^Thin/ });
  await expect(crust).not.toBeInViewport();
  await press(page, 'Save & Add');
  await expect(crust).toBeInViewport({ ratio: 1 });
});

test('a guest who picks up pays on the reader and adds a tip', async ({ page, request }) => {
  await press(page, /^Tomato Basil Soup/);
  await press(page, /^Spinach Artichoke Dip/);
  await press(page, 'Charge $20.24');
  await payOnReader(page, /^18%/);
  await press(page, 'Process Payment');
  const order = await readPaidOrder(page, request, await paidCode(page));
  expect(order).toMatchObject({
    fulfillment_type: 'pickup',
    subTotal: 1840,
    salesTax: 184,
    tip: 331,
    total: 2355,
    charges: [{ payment_method: 'card-present', amount: 2355, status: 'succeeded' }],
  });
});

test('a new customer orders a delivery for later and pays with two cards', async ({ page, request }) => {
  // Nobody in the demonstration has a number that begins like this.
  const phone = `802777${String(Date.now()).slice(-4)}`;
  await page.getByRole('tab', { name: 'Delivery' }).click();
  await addPizza(page);
  await press(page, '+ New');
  await page.getByLabel(/^Phone/).fill(phone);
  await page.getByLabel(/^Name/).fill('Ada Fenwick');
  await page.getByLabel(/^Address/).fill('14 Maple Street, Burlington, VT');
  await press(page, 'Create');
  await expect(page.getByText('Ada Fenwick')).toBeVisible();

  await press(page, 'Add Delivery Address');
  await page.getByLabel(/^Address/).fill('77 Harbor Road, Burlington, VT');
  await press(page, 'Add Address');
  await expect(page.getByText('77 Harbor Road, Burlington, VT')).toBeVisible();

  await press(page, 'Later');
  await page
    .getByRole('button', { name: /^\d+:\d\d [AP]M$/ })
    .last()
    .click();
  await press(page, 'SET FULFILLMENT TIME');

  // 15.90 + 1.50, 10 % tax and 3.99 for the driver.
  await press(page, 'Charge $23.13');
  await expect(page.getByRole('button', { name: 'Cash' })).toHaveCount(0);
  await press(page, 'Keyed-In Card');
  await page.getByLabel('Enter Amount to Charge').fill('10');
  await press(page, 'Succeeds');
  await press(page, /^Process Payment \(/);
  await payOnReader(page, 'No tip');
  await press(page, 'Process Payment');

  const order = await readPaidOrder(page, request, await paidCode(page));
  expect(order).toMatchObject({
    fulfillment_type: 'delivery',
    delivery_address: '77 Harbor Road, Burlington, VT',
    delivery_fee: 399,
    total: 2313,
  });
  expect(Date.parse(order.scheduled_time ?? '')).toBeGreaterThan(Date.now());
  expect(order.charges.map(({ payment_method, amount }) => [payment_method, amount])).toEqual([
    ['keyed-in', 1000],
    ['card-present', 1313],
  ]);
});
