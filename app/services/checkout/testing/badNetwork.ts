import { vi } from 'vitest';

/** `late`: the register has given it up when it arrives. `cutOff`: the app ends before the answer is there. */
export const FATES = ['lostRequest', 'lostAnswer', 'late', 'busy', 'refused', 'cutOff'] as const;
export type Fate = (typeof FATES)[number];

export const TARGETS = [
  /rpc\/create_pos_order_idempotent$/,
  /rpc\/rewrite_pos_order$/,
  /functions\/v1\/checkout$/,
  /rest\/v1\/orders\b/,
] as const;

const refuse = (status: number) =>
  Response.json({ code: 'refused', error: 'Refused', message: 'Refused for a test' }, { status });

/** The way from the registers to the backend. What happens to the next requests is decided beforehand. */
export class BadNetwork {
  /** Nothing gets through at all. */
  isDown = false;
  private fault: { target: RegExp; fate: Fate; passing: number } | null = null;
  private underWay: (() => Promise<unknown>)[] = [];
  private onCutOff: () => void = () => {};
  private readonly fetch = globalThis.fetch;
  private readonly running = new Set<Promise<unknown>>();

  constructor() {
    vi.spyOn(globalThis, 'fetch').mockImplementation((to, init) => this.pass(to, init));
  }

  /** Lets a request to the target go wrong, after so many that pass. */
  fail(target: RegExp, fate: Fate, passing: number): void {
    this.fault = { target, fate, passing };
  }

  heal(): void {
    this.fault = null;
  }

  /** What got stuck on its way arrives now. */
  async deliver(): Promise<void> {
    for (const arrive of this.underWay.splice(0)) await arrive();
  }

  /** Does the work until it is done or the app ends: true then. */
  isCutOffIn(work: () => Promise<unknown>): Promise<boolean> {
    return new Promise((resolve, reject) => {
      this.onCutOff = () => resolve(true);
      work().then(() => resolve(false), reject);
    });
  }

  /** Resolves once nothing is asked any more, also by what goes on in the background. */
  async isQuiet(): Promise<void> {
    do {
      await Promise.allSettled(this.running);
      await new Promise((resolve) => setTimeout(resolve, 0));
    } while (this.running.size > 0);
  }

  private send(...request: Parameters<typeof fetch>): Promise<Response> {
    const answer = this.fetch(...request);
    this.running.add(answer);
    const end = () => this.running.delete(answer);
    answer.then(end, end);
    return answer;
  }

  private async pass(...[to, init]: Parameters<typeof fetch>): Promise<Response> {
    if (this.isDown) throw new TypeError('Network request failed');
    const isMeant = typeof to === 'string' && this.fault?.target.test(to);
    if (!this.fault || !isMeant || this.fault.passing-- > 0) return this.send(to, init);
    const { fate } = this.fault;
    this.heal();
    if (fate === 'busy') return refuse(503);
    if (fate === 'refused') return refuse(409);
    if (fate === 'late') this.underWay.push(() => this.send(to, { ...init, signal: null }));
    if (fate === 'lostAnswer' || fate === 'cutOff') await this.send(to, init);
    if (fate === 'cutOff') {
      this.onCutOff();
      return new Promise(() => {});
    }
    throw new TypeError('Network request failed');
  }
}
