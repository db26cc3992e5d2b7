/*
 * Times three things on the orders page: a tap on a status tab, typing in the search, and a change
 * that comes from elsewhere. Each run arms the stopwatch in the page, acts, and ends when an
 * expression about the first row or the search field turns true. The runs share one page and
 * follow each other in order.
 */
import type { Page } from '@playwright/test';
import type { Measurement } from '../measurement';
import type { Register } from './register';
import { installStopwatch, median, timeOf } from './stopwatch';
import { slowestLetter } from './typing';

/**
 * Neighbouring names differ, so each tap brings another list. Seven taps give a true middle value,
 * the fourth once sorted.
 */
const TABS = ['Pending', 'Ready', 'In Process', 'Pending', 'Ready', 'In Process', 'Pending'];
const CHANGES = ['Ready', 'Pending', 'Ready', 'Pending', 'Ready', 'Pending', 'Ready'];

const FIRST_ROW = `document.querySelector('[data-testid=order-table] [data-testid^=order-]')`;

async function chooseTabs(page: Page): Promise<number> {
  const times: number[] = [];
  for (const name of TABS) {
    // The first row's id is read before the tap and written into the expression as a literal. The
    // clock therefore stops when another order stands first, not when the tab merely looks chosen.
    const until = `${FIRST_ROW}.dataset.testid !== '${await page.evaluate<string>(`${FIRST_ROW}.dataset.testid`)}'`;
    const by = () => page.getByRole('tab', { name, exact: true }).click();
    times.push(await timeOf(page, { from: "eventOf('pointerup')", until, by }));
  }
  return median(times);
}

/** Writes an order's status as another register would, without a word to this one. */
const changeOrder = (page: Page, number: string, status: string) =>
  page.evaluate(`{
    const { access_token: token } = JSON.parse(localStorage.getItem('sb-127-auth-token'));
    void fetch('/rest/v1/orders?location_id=eq.1&number=eq.${number}', {
      method: 'PATCH',
      headers: { apikey: 'local', authorization: 'Bearer ' + token, 'content-type': 'application/json' },
      body: JSON.stringify({ status: '${status.toLowerCase()}' }),
    });
  }`);

async function followOthers(page: Page): Promise<number> {
  // Under a tab of one status the order would leave the list as soon as its status changed.
  await page.getByRole('tab', { name: 'All', exact: true }).click();
  await page.getByTestId('order-table').waitFor();
  const number = (await page.evaluate<string>(`${FIRST_ROW}.dataset.testid`)).replace('order-', '');
  const times: number[] = [];
  for (const status of CHANGES) {
    // The row must not show the new status beforehand, or the wait would end at once. That is why
    // the statuses in CHANGES alternate.
    const until = `${FIRST_ROW}.textContent.includes('${status}')`;
    const by = () => changeOrder(page, number, status);
    // The clock starts before the request is sent, so the figure holds the write, the news of it
    // and the drawing.
    times.push(await timeOf(page, { from: 'performance.now()', until, by }));
  }
  return median(times);
}

/** The list of orders on a busy day, which several registers work at. */
export async function benchOrders(register: Register): Promise<Measurement[]> {
  const page = await register.newPage();
  // The stopwatch is an init script, which runs only in documents loaded after it was added, so it
  // comes before goto.
  await installStopwatch(page);
  await page.goto(`${register.url}/orders`);
  await page.getByTestId('order-table').waitFor();
  await page.waitForLoadState('networkidle');
  const search = page.getByPlaceholder(/^Search by order/);
  const measurements = [
    { name: 'Tapped status with its orders', value: await chooseTabs(page), unit: 'ms', target: 100 },
    {
      name: 'Slowest letter typed in the search of orders',
      value: await slowestLetter(page, search, '5012 harper'),
      unit: 'ms',
      target: 50,
    },
    {
      name: "Another register's change in its row",
      value: await followOthers(page),
      unit: 'ms',
      target: 500,
    },
  ];
  await page.context().close();
  return measurements;
}
