/*
 * Measures how much the page's heap grows over many cash sales. A script put into the page before
 * it loads does the selling by pressing the app's own buttons, and the heap's size is taken over
 * the DevTools protocol before and after. The difference is the one figure returned.
 */
import type { Page } from '@playwright/test';
import type { Measurement } from '../measurement';
import { dishName } from './busyDay';
import type { Register } from './register';

const SALES = 400;

/** A hasty cashier, who runs in the page. No double taps are to be feared, so the pauses that guard against them go. */
const CASHIER = `
  const { setTimeout } = globalThis;
  globalThis.setTimeout = (work, ms, ...rest) => setTimeout(work, ms < 500 ? 0 : ms, ...rest);
  const until = async (find) => {
    for (let frame = 0; frame < 600; frame += 1) {
      const found = find();
      if (found) return found;
      await new Promise(requestAnimationFrame);
    }
    throw new Error('Waited in vain for ' + find);
  };
  const nameOf = (button) => button.ariaLabel ?? button.textContent;
  const press = async (name) => {
    const isMeant = (button) => !button.disabled && nameOf(button).includes(name);
    const button = await until(() => [...document.querySelectorAll('button')].findLast(isMeant));
    // A button takes presses a moment after it has been drawn.
    await new Promise((resolve) => setTimeout(resolve, 20));
    button.click();
  };
  globalThis.sellForCash = async (dish) => {
    await press(dish + ',');
    for (const step of ['Charge $', 'Cash', 'Exact', 'Confirm', 'Process Payment']) await press(step);
    await until(() => document.body.textContent.includes('No items in order'));
  };
`;

/**
 * Garbage is collected first, so only what is still reachable counts. The size comes in bytes and
 * is divided down to megabytes.
 */
async function heapMegabytes(page: Page): Promise<number> {
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('HeapProfiler.collectGarbage');
  const { usedSize } = await devTools.send('Runtime.getHeapUsage');
  await devTools.detach();
  return usedSize / 1024 / 1024;
}

/** What a day at the counter leaves behind in the page's memory. */
export async function benchSales(register: Register, sales = SALES): Promise<Measurement[]> {
  const page = await register.newPage();
  await page.addInitScript(CASHIER);
  await page.goto(register.url);
  const sell = (number: number) => page.evaluate(`sellForCash('${dishName(number)}')`);
  // One sale goes ahead of the first measurement, so that what the app loads or sets up once is
  // not taken for growth.
  await sell(1);
  const before = await heapMegabytes(page);
  // The dishes go round from 1 to 12: sale 0 takes dish 1, sale 11 dish 12 and sale 12 dish 1
  // again. Each sale is awaited, as the next needs an empty order.
  for (let sale = 0; sale < sales; sale += 1) await sell(1 + (sale % 12));
  const value = (await heapMegabytes(page)) - before;
  await page.context().close();
  return [{ name: `Memory that ${sales} sales leave behind`, value, unit: 'MB', target: 20 }];
}
