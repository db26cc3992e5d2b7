/*
 * Times a cold start of the app, from navigation until the first dish is shown, at full speed and
 * on a slowed processor. Each start gets a page of its own, and many starts are reduced to a
 * median. The size of the scripts loaded by then is reported as well.
 */
import type { Measurement } from '../measurement';
import { dishName } from './busyDay';
import { SLOW_TABLET, type Register } from './register';
import { installStopwatch, median } from './stopwatch';

const STARTS = 9;

interface Start {
  milliseconds: number;
  scriptKilobytes: number;
}

async function startOnce({ newPage, url }: Register, slowdown: number): Promise<Start> {
  const page = await newPage(slowdown);
  await installStopwatch(page);
  // The page's clock counts from the start of navigation, so a start of 0 includes loading the
  // document and the scripts.
  await page.addInitScript(`globalThis.usable = timeUntil(0, () =>
    !document.querySelector('[data-testid=starting]') && document.body.textContent.includes('${dishName(1)}')
  )`);
  await page.goto(url);
  // Evaluating waits for the promise to resolve. The encoded size is that of the scripts as sent,
  // before unpacking.
  const start = await page.evaluate<Start>(`usable.then((milliseconds) => {
    const scripts = performance.getEntriesByType('resource').filter(({ name }) => name.endsWith('.js'));
    const bytes = scripts.reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0);
    return { milliseconds, scriptKilobytes: bytes / 1024 };
  })`);
  // The next start opens a new context, so it finds no scripts in the browser's cache.
  await page.context().close();
  return start;
}

async function startOften(register: Register, slowdown = 1): Promise<Start> {
  const starts: Start[] = [];
  for (let round = 0; round < STARTS; round += 1) starts.push(await startOnce(register, slowdown));
  const milliseconds = median(starts.map((start) => start.milliseconds));
  // Only the time is a median; the script size is taken from the first start.
  return { ...starts[0], milliseconds };
}

/** The first thing that staff see every morning, in a browser that has nothing of the app yet but the session. */
export async function benchStart(register: Register): Promise<Measurement[]> {
  const { milliseconds, scriptKilobytes } = await startOften(register);
  const slowed = await startOften(register, SLOW_TABLET);
  return [
    { name: 'Start to dishes that can be tapped', value: milliseconds, unit: 'ms', target: 1500 },
    { name: 'The same on a tablet 4 times as slow', value: slowed.milliseconds, unit: 'ms' },
    { name: 'Scripts loaded until then, packed', value: scriptKilobytes, unit: 'KB' },
  ];
}
