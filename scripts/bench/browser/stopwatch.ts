import type { Page } from '@playwright/test';

/** What runs in the page. `painted` resolves once what stands in the document is on the screen. */
const STOPWATCH = `
  globalThis.painted = () => new Promise((resolve) => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = () => resolve(performance.now());
    requestAnimationFrame(() => port2.postMessage(null));
  });
  globalThis.eventOf = (type) => new Promise((resolve) => {
    addEventListener(type, ({ timeStamp }) => resolve(timeStamp), { capture: true, once: true });
  });
  globalThis.dialogClosed = async () => {
    while (document.querySelector('[role=dialog]')) await new Promise(requestAnimationFrame);
    return performance.now();
  };
  globalThis.timeUntil = async (start, isShown) => {
    const started = await start;
    for (;;) {
      const time = (await painted()) - started;
      if (isShown()) return time;
      if (time > 20000) throw new Error('Never shown: ' + isShown);
    }
  };
`;

export const installStopwatch = (page: Page) => page.addInitScript(STOPWATCH);

interface Course {
  /** An expression in the page that resolves to the time of the start. */
  from: string;
  /** An expression in the page that is true at the end. */
  until: string;
  by: () => Promise<unknown>;
}

/** The milliseconds that a person waits for what they did to show. */
export async function timeOf(page: Page, { from, until, by }: Course): Promise<number> {
  await page.evaluate(`void (globalThis.time = timeUntil(${from}, () => ${until}))`);
  await by();
  return page.evaluate<number>('time');
}

export const median = (times: number[]): number =>
  times.toSorted((a, b) => a - b)[Math.floor(times.length / 2)];
