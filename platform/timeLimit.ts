const LIMIT_MS = 10_000;

/** Fails when the device leaves a question open: nobody waits at the counter for a position. */
export function inTime<T>(answer: Promise<T>, limitMs = LIMIT_MS): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('The device did not answer in time.')), limitMs);
    void answer.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}
