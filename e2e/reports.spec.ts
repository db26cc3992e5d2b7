/*
 * Sells, tips and refunds at a location of its own, then compares four forms of the sales report
 * with each other and with the card ledger. The report is read once before the sales and once
 * after, and the growth must equal what the sales add up to. The printed slip, the page for the
 * print dialog and the spreadsheet are then turned into text, from which the same patterns pick
 * the same figures. The sales must run one by one, as each order's code is read from a notice.
 */
import { readFile } from 'node:fs/promises';
import { type APIRequestContext, expect, type Page, test } from '@playwright/test';
import { openRegister } from './counter';

// The other tests sell at Riverside, and would change the day's figures meanwhile.
test.beforeEach(({ page, request }) => openRegister(page, request, 'admin@demo.test', 'Old Mill'));

const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last().click();
const openTab = (page: Page, name: string) => page.getByText(name, { exact: true }).first().click();

/** Two Garlic Bread and a Tomato Bruschetta: $23.65. */
async function sell(page: Page, pay: () => Promise<void>): Promise<string> {
  await openTab(page, 'Menu');
  for (const dish of [/^Garlic Bread/, /^Garlic Bread/, /^Tomato Bruschetta/]) await press(page, dish);
  await press(page, 'Charge $23.65');
  await pay();
  const notice = page.getByText(/^Order #\d+ • Total/);
  // The one of the sale before has its code.
  await expect(notice).toBeHidden();
  await press(page, 'Process Payment');
  return /#\d+/.exec((await notice.textContent()) ?? '')?.[0] ?? '';
}

/**
 * Records the cash but leaves the sale open; the caller presses the final button.
 */
async function payInCash(page: Page) {
  await press(page, 'Cash');
  await press(page, /^Exact/);
  await press(page, /^Confirm/);
}

/**
 * The bracket in the last pattern tells the card's own button from the one that ends the sale.
 */
async function keyIn(page: Page) {
  await press(page, 'Keyed-In Card');
  await press(page, '$23.65');
  await press(page, 'Succeeds');
  await press(page, /^Process Payment \(/);
}

/**
 * The count of one waits until the search has narrowed the list. Before that, the press would open
 * whichever order comes last.
 */
async function openOrder(page: Page, code: string) {
  await openTab(page, 'Orders');
  await page.getByPlaceholder(/^Search by order/).fill(code);
  await expect(page.getByRole('button', { name: 'View Order Details' })).toHaveCount(1);
  await press(page, 'View Order Details');
}

/**
 * For a card payment a choice of tip follows, which is left to the caller.
 */
async function complete(page: Page, code: string) {
  await openOrder(page, code);
  await press(page, 'Mark Ready');
  await press(page, 'Complete Order');
}

/**
 * The four forms write their labels differently, so case, colon and parts of the names are
 * optional. Cash and keyed-in cards must have their count before the amount.
 */
const FIGURES = {
  netRevenue: /Net Revenue:?\s*\$([\d.]+)/i,
  tax: /(?:Sales )?Tax:?\s*\$([\d.]+)/i,
  tips: /Tips:?\s*\$([\d.]+)/i,
  cash: /Cash \(\d+\):?\s*\$([\d.]+)/i,
  keyedIn: /Keyed(?:-In)?(?:, | \()\d+\):?\s*\$([\d.]+)/i,
};
/**
 * Amounts are whole cents, rounded because a product such as 4.35 * 100 falls just below 435. A
 * label that is not found gives NaN, which the check of the growth does not let pass.
 */
type Figures = Record<keyof typeof FIGURES, number>;

/** The figures that a text tells, in cents. */
const figuresIn = (text: string) =>
  Object.fromEntries(
    Object.entries(FIGURES).map(([name, pattern]) => [
      name,
      Math.round(Number(pattern.exec(text)?.[1]) * 100),
    ]),
  ) as Figures;

/**
 * Refunds are read apart from the shared patterns, as only the screen is checked for them.
 */
async function readScreen(page: Page): Promise<Figures & { refunds: number }> {
  await openTab(page, 'Reports');
  await expect(page.getByText('Sales Summary')).toBeVisible();
  const text = await page.locator('body').innerText();
  const refunds = /Refunds & Voids\s*\$([\d.]+)/.exec(text)?.[1];
  return { ...figuresIn(text), refunds: Math.round(Number(refunds) * 100) };
}

/**
 * Tags become spaces, so a label and its amount in neighbouring cells stay apart and still match.
 * Styles go with their content, or their text would remain.
 */
const withoutTags = (html: string) => html.replaceAll(/<style>[\s\S]*<\/style>|<[^>]+>/g, ' ');

async function readSlip(page: Page, request: APIRequestContext): Promise<string> {
  await Promise.all([
    expect(page.getByText('Shift Summary Printed')).toBeVisible(),
    page.getByRole('button', { name: 'Print 80mm' }).dblclick({ delay: 60 }),
  ]);
  // By then a second slip would be out, too.
  await expect(page.getByRole('button', { name: 'Print 80mm' })).toBeEnabled();
  let slips: string[] = [];
  // It may still be on its way, and the other tests print receipts.
  await expect(async () => {
    const tickets = (await (await request.get('/local/printer.json')).json()) as { text: string }[];
    slips = tickets.map(({ text }) => text).filter((text) => /Old Mill[^]*NET REVENUE/.test(text));
    expect(slips).toHaveLength(1);
  }).toPass();
  return slips[0];
}

/** The page that goes to the print dialog, as text. */
async function readPage(page: Page): Promise<string> {
  // The observer must be in place before the button is pressed. It copies the frame's content to
  // the body, where it can still be read if the frame is removed after printing.
  await page.evaluate(() => {
    new MutationObserver(() => {
      const printed = document.querySelector('iframe')?.srcdoc;
      if (printed) document.body.dataset.printed = printed;
    }).observe(document.body, { childList: true });
  });
  await press(page, 'PDF');
  // The app goes on once the dialog has opened.
  await expect(page.getByRole('button', { name: 'PDF' })).toBeEnabled();
  return withoutTags(await page.evaluate(() => document.body.dataset.printed ?? ''));
}

async function readSpreadsheet(page: Page): Promise<string> {
  // The wait begins before the press, or a quick download could be missed.
  const download = page.waitForEvent('download');
  await press(page, 'Excel');
  const sheet = await readFile(await (await download).path(), 'utf8');
  return withoutTags(sheet);
}

// The location may already have sales today, so only differences count.
test('screen, slip, page and spreadsheet agree with the money that was taken', async ({ page, request }) => {
  const before = await readScreen(page);

  await complete(page, await sell(page, () => payInCash(page)));

  await complete(page, await sell(page, () => keyIn(page)));
  await page.getByRole('radio', { name: '20%' }).click();
  // The card is charged 23.65 + 4.73 = $28.38, tip included.
  await press(page, /^Complete .*28\.38/);
  // Coming late, this notice would take the place of a later one.
  await expect(page.getByText(/finalized with \$4\.73 tip/)).toBeVisible();

  // This sale is refunded in full, so it should add to the refunds and leave revenue, tax and cash
  // as they were.
  const returned = await sell(page, () => payInCash(page));
  await complete(page, returned);
  await openOrder(page, returned);
  await press(page, 'Refund & Cancel Order');
  await page.getByPlaceholder('Enter admin password').fill('2468');
  await press(page, 'Refund Order');
  await expect(page.getByText(/\$23\.65 in cash/)).toBeVisible();
  await press(page, 'Done');

  const after = await readScreen(page);
  const growth = Object.fromEntries(
    Object.entries(after).map(([name, cents]) => [name, cents - before[name as keyof typeof before]]),
  );
  // Revenue grows by 2365 in cash and 2838 by card, 5203 in all. The tax is 215 for each of the
  // two sales that stand.
  expect(growth).toEqual({
    netRevenue: 5203,
    tax: 430,
    tips: 473,
    cash: 2365,
    keyedIn: 2838,
    refunds: 2365,
  });
  const { refunds: _refunds, ...figures } = after;
  expect(figuresIn(await readSlip(page, request))).toEqual(figures);
  expect(figuresIn(await readPage(page))).toEqual(figures);
  expect(figuresIn(await readSpreadsheet(page))).toEqual(figures);

  const { intents } = (await (await request.get('/payments-stand-in/ledger')).json()) as {
    intents: { id: string; captured: number; refunded: number }[];
  };
  const newOnes = intents.filter(({ id }) => !id.startsWith('pi_demo'));
  // A tip that missed the card would leave 2365 here, and a card charged twice would give two
  // matches or another amount.
  expect(newOnes.filter(({ captured, refunded }) => captured - refunded === 2838)).toHaveLength(1);
});
