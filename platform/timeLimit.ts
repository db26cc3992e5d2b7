const LIMIT_MS = 10_000;

/** Fails when a question is left open: at the counter nobody waits for an answer that may never come. */
export function inTime<T>(answer: Promise<T>, limitMs = LIMIT_MS): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('There was no answer in time.')), limitMs);
    void answer.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}
