/*
 * Times how long reports take to show: the tab itself, periods read before, and a long month. The
 * three share one page and build on each other, as the periods are chosen on the Reports tab that
 * the first one leaves open. A run ends when a given text stands in the page's body.
 */
import type { Page } from '@playwright/test';
import type { Measurement } from '../measurement';
import { BUSY_MONTH, dishName } from './busyDay';
import type { Register } from './register';
import { installStopwatch, median, timeOf } from './stopwatch';

const ROUNDS = 5;

/**
 * The text goes into a single-quoted literal in the page, so it must hold no apostrophe.
 */
const isShown = (text: string) => `document.body.textContent.includes('${text}')`;
const openTab = (page: Page, name: string) => page.getByText(name, { exact: true }).first().click();

/** From the tap on the tab until the day's figures stand there. */
async function openReports(page: Page): Promise<number> {
  const times: number[] = [];
  for (let round = 0; round < ROUNDS; round += 1) {
    // Each round leaves for the menu first, because the wait would end at once if the figures
    // still stood there.
    await openTab(page, 'Menu');
    await page.getByText(dishName(1), { exact: true }).waitFor();
    const by = () => openTab(page, 'Reports');
    times.push(await timeOf(page, { from: "eventOf('pointerup')", until: isShown('Net Revenue'), by }));
  }
  return median(times);
}

async function chooseSeenPeriods(page: Page): Promise<number> {
  const times: number[] = [];
  // Five rounds of two periods flatten to ten pairs. The " (" tells the report's text from the
  // bare name on the tab.
  for (const [period, text] of Array.from({ length: ROUNDS }, () => [
    ['Yesterday', 'Yesterday ('],
    ['Today', 'Today ('],
  ]).flat()) {
    const by = () => page.getByRole('tab', { name: period }).click();
    times.push(await timeOf(page, { from: "eventOf('pointerup')", until: isShown(text), by }));
    // An update still running would otherwise fall into the time of the next tap.
    await page.getByText('Updating...').waitFor({ state: 'hidden' });
  }
  // The first two had to be read.
  return median(times.slice(2));
}

async function chooseMonth(page: Page): Promise<number> {
  const [from, to] = [page.getByLabel(/^From: /).nth(1), page.getByLabel(/^To: /).nth(1)];
  await from.fill(BUSY_MONTH.from);
  // All that was sold since then.
  await page.getByText('Updating...').waitFor();
  // The note has to appear before its going means anything; waiting only for "hidden" could
  // succeed before the reading began.
  await page.getByText('Updating...').waitFor({ state: 'hidden' });
  const by = async () => {
    await to.fill(BUSY_MONTH.to);
    await to.press('Enter');
  };
  // Filling a field sends no key events, so the first keydown is that of Enter and the clock
  // starts there.
  return timeOf(page, { from: "eventOf('keydown')", until: isShown(BUSY_MONTH.revenue), by });
}

/** What a manager waits for, with 1,000 orders today and 12,000 in a month. */
export async function benchReports(register: Register): Promise<Measurement[]> {
  const page = await register.newPage();
  await installStopwatch(page);
  await page.goto(register.url);
  await page.waitForLoadState('networkidle');
  const measurements = [
    { name: "Reports tab with the day's figures", value: await openReports(page), unit: 'ms', target: 500 },
    { name: 'Report of a period seen before', value: await chooseSeenPeriods(page), unit: 'ms', target: 100 },
    {
      name: 'Report of a month with 12,000 orders',
      value: await chooseMonth(page),
      unit: 'ms',
      target: 2000,
    },
  ];
  await page.context().close();
  return measurements;
}
