/** On a busy machine, what comes at once elsewhere takes seconds. So long a test waits for it. */
export const PATIENCE_MS = 10_000;
