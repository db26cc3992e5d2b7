import type { Page } from '@playwright/test';
import type { Measurement } from '../measurement';
import { dishName } from './busyDay';
import { SLOW_TABLET, type Register } from './register';
import { installStopwatch, median, timeOf } from './stopwatch';
import { slowestLetter } from './typing';

const DISHES_IN_SIGHT = 12;
const RETURNS = 7;
const CATEGORIES = ['Burgers', 'Pizza', 'Desserts', 'Sides', 'Burgers', 'Pizza', 'Desserts'];

async function tapDishes(page: Page): Promise<number> {
  const times: number[] = [];
  for (let number = 1; number <= DISHES_IN_SIGHT; number += 1) {
    const name = dishName(number);
    const dish = page.getByTestId('product-grid').getByText(name, { exact: true });
    const until = `document.querySelector('[data-testid=cart-panel]').textContent.includes('${name}$')`;
    times.push(await timeOf(page, { from: "eventOf('pointerup')", until, by: () => dish.click() }));
  }
  return median(times);
}

/** From the closing of the list of categories until the chosen one's dishes are there. */
async function chooseCategories(page: Page): Promise<number> {
  const firstDish = `document.querySelector('[data-testid=product-grid] [data-testid^=product-]').dataset.testid`;
  const times: number[] = [];
  for (const category of CATEGORIES) {
    await page.getByRole('button', { name: /^Category: / }).click();
    const option = page.getByRole('dialog').getByRole('button', { name: category });
    await option.waitFor();
    const before = await page.evaluate<string>(firstDish);
    const until = `${firstDish} !== '${before}'`;
    times.push(await timeOf(page, { from: 'dialogClosed()', until, by: () => option.click() }));
  }
  return median(times);
}

/** From the orders, where cashiers look something up all day. */
async function returnToMenu(page: Page): Promise<number> {
  const openTab = (name: string) => page.getByRole('tab', { name, exact: true }).first().click();
  const until = `document.querySelector('[data-testid=product-grid]')?.checkVisibility()`;
  const times: number[] = [];
  for (let round = 0; round < RETURNS; round += 1) {
    await openTab('Orders');
    await page.getByPlaceholder(/^Search by order/).waitFor();
    times.push(await timeOf(page, { from: "eventOf('pointerup')", until, by: () => openTab('Menu') }));
  }
  return median(times);
}

async function openMenu({ newPage, url }: Register, slowdown?: number): Promise<Page> {
  const page = await newPage(slowdown);
  await installStopwatch(page);
  await page.goto(url);
  await page.getByText(dishName(1), { exact: true }).waitFor();
  await page.waitForLoadState('networkidle');
  return page;
}

const typeInSearch = (page: Page) =>
  slowestLetter(page, page.getByPlaceholder('Search items...'), 'margherita');

async function typeOnSlowTablet(register: Register): Promise<number> {
  const page = await openMenu(register, SLOW_TABLET);
  const milliseconds = await typeInSearch(page);
  await page.context().close();
  return milliseconds;
}

/** What a cashier waits for in a rush: 500 dishes on the menu and 1,000 open orders. */
export async function benchCounter(register: Register): Promise<Measurement[]> {
  const page = await openMenu(register);
  const measurements = [
    { name: 'Tapped dish in the cart', value: await tapDishes(page), unit: 'ms', target: 50 },
    { name: 'Slowest letter typed in the search', value: await typeInSearch(page), unit: 'ms', target: 50 },
    { name: 'The same on a tablet 4 times as slow', value: await typeOnSlowTablet(register), unit: 'ms' },
    {
      name: 'Chosen category after its list closed',
      value: await chooseCategories(page),
      unit: 'ms',
      target: 100,
    },
    { name: 'Menu after another tab', value: await returnToMenu(page), unit: 'ms', target: 100 },
  ];
  await page.context().close();
  return measurements;
}
