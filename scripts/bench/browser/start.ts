import type { Measurement } from '../measurement';
import { dishName } from './busyDay';
import type { Register } from './register';
import { installStopwatch, median } from './stopwatch';

const STARTS = 9;

interface Start {
  milliseconds: number;
  scriptKilobytes: number;
}

async function startOnce({ newPage, url }: Register): Promise<Start> {
  const page = await newPage();
  await installStopwatch(page);
  await page.addInitScript(`globalThis.usable = timeUntil(0, () =>
    !document.querySelector('[data-testid=starting]') && document.body.textContent.includes('${dishName(1)}')
  )`);
  await page.goto(url);
  const start = await page.evaluate<Start>(`usable.then((milliseconds) => {
    const scripts = performance.getEntriesByType('resource').filter(({ name }) => name.endsWith('.js'));
    const bytes = scripts.reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0);
    return { milliseconds, scriptKilobytes: bytes / 1024 };
  })`);
  await page.context().close();
  return start;
}

/** The first thing that staff see every morning, in a browser that has nothing of the app yet but the session. */
export async function benchStart(register: Register): Promise<Measurement[]> {
  const starts: Start[] = [];
  for (let round = 0; round < STARTS; round += 1) starts.push(await startOnce(register));
  const time = median(starts.map(({ milliseconds }) => milliseconds));
  return [
    { name: 'Start to dishes that can be tapped', value: time, unit: 'ms', target: 1500 },
    { name: 'Scripts loaded until then, packed', value: starts[0].scriptKilobytes, unit: 'KB' },
  ];
}
