/*
 * Times the way to clocking out: opening the settings until the button can be pressed, then
 * pressing it until the question appears. Both are taken in every round, and the medians are
 * returned. The rounds need somebody clocked in, which is done once at the start.
 */
import type { Page } from '@playwright/test';
import type { Measurement } from '../measurement';
import type { Register } from './register';
import { installStopwatch, median, timeOf } from './stopwatch';

const ROUNDS = 7;
/**
 * A disabled button does not match, so the time runs until it can really be pressed.
 */
const CLOCK_OUT = `document.querySelector('[aria-label="Clock Out"]:not([disabled])')`;
const QUESTION = `document.querySelector('[role=alert]')`;

const openTab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true }).first().click();

/** How long somebody waits who wants to go home. */
export async function benchSettings(register: Register): Promise<Measurement[]> {
  const page = await register.newPage();
  await installStopwatch(page);
  await page.goto(`${register.url}/settings`);
  await page.getByRole('button', { name: 'Clock In', exact: true }).click();
  await page.waitForLoadState('networkidle');
  const openings: number[] = [];
  const questions: number[] = [];
  for (let round = 0; round < ROUNDS; round += 1) {
    // Each round starts from the menu, so that opening the settings is a real change of tab.
    await openTab(page, 'Menu');
    await page.getByTestId('product-grid').waitFor();
    const from = "eventOf('pointerup')";
    openings.push(await timeOf(page, { from, until: CLOCK_OUT, by: () => openTab(page, 'Settings') }));

    const clockOut = page.getByRole('button', { name: 'Clock Out', exact: true });
    await clockOut.scrollIntoViewIfNeeded();
    questions.push(await timeOf(page, { from, until: QUESTION, by: () => clockOut.click() }));
    // Cancelling keeps the person clocked in and takes the question away; the next round needs
    // both.
    await page.getByRole('alert').getByRole('button', { name: 'Cancel' }).click();
  }
  await page.context().close();
  return [
    { name: 'Settings tab with its time clock', value: median(openings), unit: 'ms', target: 300 },
    { name: 'Question after "Clock Out"', value: median(questions), unit: 'ms', target: 300 },
  ];
}
