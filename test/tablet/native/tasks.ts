import { outside } from './outside';

type Job = (...args: never[]) => unknown;

/** What throws in a task closes the app on a tablet. */
const guarded =
  (job: Job, args: unknown[] = []) =>
  () => {
    try {
      job(...(args as never[]));
    } catch (error) {
      outside.fail(String(error));
    }
  };

export const soon = (job: () => void): void => void outside.setTimeout(guarded(job), 0);

const timeout = (job: Job, ms: number, ...args: unknown[]) => outside.setTimeout(guarded(job, args), ms);

export const timers = {
  setTimeout: timeout,
  clearTimeout: outside.clearTimeout,
  setInterval: (job: Job, ms: number, ...args: unknown[]) => outside.setInterval(guarded(job, args), ms),
  clearInterval: outside.clearTimeout,
  requestAnimationFrame: (job: (now: number) => void) => timeout(() => job(outside.now()), 16),
  cancelAnimationFrame: outside.clearTimeout,
};

export const taskModules = {
  NativeMicrotasksCxx: {
    queueMicrotask: (job: Job) => outside.queueMicrotask(guarded(job)),
  },
  NativeIdleCallbacksCxx: {
    requestIdleCallback: (job: Job) => timeout(job, 0, { didTimeout: false, timeRemaining: () => 40 }),
    cancelIdleCallback: outside.clearTimeout,
  },
};
