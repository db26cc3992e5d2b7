import type { Locator, Page } from '@playwright/test';
import { median, timeOf } from './stopwatch';

const ROUNDS = 5;

/** How long the slowest letter takes. Each is typed several times, so that the computer's own hiccups don't count. */
export async function slowestLetter(page: Page, field: Locator, word: string): Promise<number> {
  const times = Array.from(word, (): number[] => []);
  for (let round = 0; round < ROUNDS; round += 1) {
    await field.fill('');
    await page.waitForTimeout(300);
    for (const [index, letter] of Array.from(word).entries()) {
      const until = `document.activeElement.value === '${word.slice(0, index + 1)}'`;
      const by = () => page.keyboard.press(letter);
      times[index].push(await timeOf(page, { from: "eventOf('keydown')", until, by }));
    }
  }
  await field.fill('');
  return Math.max(...times.map(median));
}
