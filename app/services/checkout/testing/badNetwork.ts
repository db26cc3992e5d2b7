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

const answer = (status: number) =>
  Response.json({ code: 'refused', error: 'Refused', message: 'Refused for a test' }, { status });

/** The way from the registers to the backend. What happens to the next requests is decided beforehand. */
export class BadNetwork {
  /** Nothing gets through at all. */
  isDown = false;
  private faults: { target: RegExp; fate: Fate }[] = [];
  private underWay: (() => Promise<unknown>)[] = [];
  private onCutOff: () => void = () => {};
  private readonly send = globalThis.fetch;

  constructor() {
    vi.spyOn(globalThis, 'fetch').mockImplementation((to, init) => this.pass(to, init));
  }

  fail(target: RegExp, fate: Fate): void {
    this.faults.push({ target, fate });
  }

  heal(): void {
    this.faults = [];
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

  private async pass(...[to, init]: Parameters<typeof fetch>): Promise<Response> {
    if (this.isDown) throw new TypeError('Network request failed');
    const place = this.faults.findIndex(({ target }) => typeof to === 'string' && target.test(to));
    if (place < 0) return this.send(to, init);
    const [{ fate }] = this.faults.splice(place, 1);
    if (fate === 'busy') return answer(503);
    if (fate === 'refused') return answer(409);
    if (fate === 'late') this.underWay.push(() => this.send(to, { ...init, signal: null }));
    if (fate === 'lostAnswer' || fate === 'cutOff') await this.send(to, init);
    if (fate === 'cutOff') {
      this.onCutOff();
      return new Promise(() => {});
    }
    throw new TypeError('Network request failed');
  }
}
