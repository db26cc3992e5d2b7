const FIRST_DELAY_MS = 3_000;
const LONGEST_DELAY_MS = 60_000;

/** Starts the next try when nothing else does, with growing pauses. */
export class RetryTimer {
  private delayMs = FIRST_DELAY_MS;
  private timer: ReturnType<typeof setTimeout> | undefined;
  private isAfterRefusal = false;

  constructor(private readonly retry: () => unknown) {}

  resetDelay(): void {
    this.delayMs = FIRST_DELAY_MS;
  }

  /** Waits twice as long after each outage in a row. */
  startAfterOutage(): void {
    this.start(this.delayMs);
    this.delayMs = Math.min(this.delayMs * 2, LONGEST_DELAY_MS);
  }

  startAfterRefusal(): void {
    if (this.timer) return;
    this.start(LONGEST_DELAY_MS);
    this.isAfterRefusal = true;
  }

  /** The line may be back long before the next try. A refused order keeps its pause: it has few tries. */
  startForNewOrder(): void {
    if (!this.timer || !this.isAfterRefusal) this.start(FIRST_DELAY_MS);
  }

  stop(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
  }

  private start(delayMs: number): void {
    this.stop();
    this.isAfterRefusal = false;
    this.timer = setTimeout(() => {
      this.timer = undefined;
      this.retry();
    }, delayMs);
  }
}
