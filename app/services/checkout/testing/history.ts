import { SOUP } from '../../../../supabase/functions/tests/restaurant';
import { type BadNetwork, FATES, TARGETS } from './badNetwork';
import { type Bounds, findWrongCash, findWrongDishes, readBooks } from './books';
import type { Register } from './register';

/** The same numbers between 0 and 1 for the same seed. */
export function randomNumbers(seed: number): () => number {
  let state = seed;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let bits = Math.imul(state ^ (state >>> 15), 1 | state);
    bits = (bits + Math.imul(bits ^ (bits >>> 7), 61 | bits)) ^ bits;
    return ((bits ^ (bits >>> 14)) >>> 0) / 2 ** 32;
  };
}

/** How often each thing is done. */
const ACTS = {
  add: 4,
  changeLine: 2,
  takeBack: 3,
  save: 1,
  payLater: 2,
  pay: 2,
  payByRefusedCard: 1,
  collect: 1,
  deleteSaved: 1,
  sync: 1,
  arrive: 1,
  loseNetwork: 1,
  restart: 0.3,
};
type Act = keyof typeof ACTS;
const isAct = (name: string): name is Act => name in ACTS;
const CHOICES = Object.keys(ACTS).filter(isAct);

const LEAST_NOTE_CENTS = 100_000;
/** An order that is refused three times is rightly given up. */
const MOST_REFUSALS = 2;

/** What staff at several registers do in one evening, at random, and what must be in the books afterwards. */
export class History {
  /** What happened, for whoever has to find out why it went wrong. */
  readonly log: string[] = [];
  private readonly dishes = new Map<string, Bounds>();
  private readonly paid = new Map<number, number>();
  private readonly offline = new Set<Register>();
  private readonly handedOver = new Map<string, number>();
  private guests = 0;
  private refusals = 0;

  constructor(
    private readonly random: () => number,
    private readonly registers: readonly Register[],
    private readonly network: BadNetwork,
  ) {}

  private below(limit: number): number {
    return Math.floor(this.random() * limit);
  }

  private pick<Item>(items: readonly Item[]): Item {
    return items[this.below(items.length)];
  }

  private pickAct(): Act {
    let place = this.random() * Object.values(ACTS).reduce((sum, weight) => sum + weight, 0);
    return CHOICES.find((name) => (place -= ACTS[name]) < 0) ?? 'add';
  }

  private expectDish(note: string, least: number, most: number): void {
    const bounds = this.dishes.get(note) ?? { least: 0, most: 0 };
    this.dishes.set(note, { least: Math.max(0, bounds.least + least), most: bounds.most + most });
  }

  /** Each guest hands over an amount of their own, in cents, which tells their cash from that of others. */
  private nextCash(): number {
    this.guests += 1;
    return LEAST_NOTE_CENTS + this.guests;
  }

  private saleOf(register: Register): string {
    return `${this.registers.indexOf(register)} ${register.content}`;
  }

  private async play(register: Register, act: Act): Promise<void> {
    const before = register.content;
    await this.acts[act](register);
    // What the register itself has left in the cart is another sale, even if it reads like an earlier one.
    const isOwnDoing = act !== 'add' && act !== 'changeLine';
    if (isOwnDoing && register.content !== before) this.handedOver.delete(this.saleOf(register));
  }

  /** Charges the cart. For the same dishes the same money is on the counter until the register says that it is booked. */
  private async payInCash(register: Register): Promise<void> {
    const sale = this.saleOf(register);
    const [cash, cents] = [this.handedOver.get(sale) ?? this.nextCash(), register.totalCents];
    this.handedOver.set(sale, cash);
    await register.pay('cash', cash / 100);
    if (!register.isCartEmpty) return;
    this.handedOver.delete(sale);
    this.paid.set(cash, cents);
  }

  private readonly acts: Record<Act, (register: Register) => unknown> = {
    add: (register) => {
      const note = `no. ${this.dishes.size + 1}`;
      this.expectDish(note, 1, 1);
      register.addNoted(SOUP, note);
    },
    changeLine: (register) => {
      if (register.isCartEmpty) return;
      const position = this.below(register.lines.length);
      const by = this.pick([1, -1] as const);
      this.expectDish(register.lines[position].note, by, Math.max(0, by));
      register.change(position, by);
    },
    takeBack: async (register) => {
      const orders = (await readBooks()).filter(
        ({ status, isPaid }) => !isPaid && ['pending', 'abandoned'].includes(status),
      );
      if (!register.isCartEmpty || orders.length === 0) return;
      // Without a network it stays where it is.
      await register.takeBack(this.pick(orders).id).catch(() => {});
    },
    save: async (register) => (await this.mayGoOn(register)) && register.save(),
    payLater: async (register) => (await this.mayGoOn(register)) && register.payLater(),
    pay: async (register) => (await this.mayGoOn(register)) && this.payInCash(register),
    payByRefusedCard: async (register) => (await this.mayGoOn(register)) && register.pay('card'),
    collect: async (register) => {
      const orders = (await readBooks()).filter(({ status, isPaid }) => status === 'pending' && !isPaid);
      if (orders.length === 0) return;
      const [{ id, total }, cash] = [this.pick(orders), this.nextCash()];
      if (await register.collect(id, cash / 100)) this.paid.set(cash, total);
    },
    deleteSaved: async (register) => {
      const orders = (await readBooks()).filter(({ status }) => status === 'abandoned');
      if (orders.length === 0) return;
      const { id, lines } = this.pick(orders);
      // Each cart and each waiting order that knows it goes on with all of it.
      for (const { note, quantity } of lines) this.expectDish(note, -quantity, 3 * quantity);
      // Were it late, it would rightly take what is added in between.
      this.network.heal();
      await register.deleteSaved(id).catch(() => {});
    },
    sync: (register) => register.sync(),
    arrive: () => this.network.deliver(),
    loseNetwork: (register) => this.offline.add(register),
    restart: (register) => register.restart(),
  };

  /** Others may act between the question whether the cart's order is open and what follows: as if nobody had asked. */
  private async mayGoOn(register: Register): Promise<boolean> {
    return !register.isCartEmpty && (this.random() < 0.3 || register.charge());
  }

  private failSomething(): string {
    const [target, fate, passing] = [this.pick(TARGETS), this.pick(FATES), this.below(2)];
    if (fate === 'refused' && (this.refusals += 1) > MOST_REFUSALS) return '';
    this.network.fail(target, fate, passing);
    return ` (${fate} ${target.source} ${passing + 1})`;
  }

  async goOn(): Promise<void> {
    const [register, act] = [this.pick(this.registers), this.pickAct()];
    const fault = this.random() < 0.4 ? this.failSomething() : '';
    this.network.isDown = this.offline.has(register) && act !== 'arrive';
    const place = `${this.registers.indexOf(register) + 1}${this.network.isDown ? ' offline' : ''}`;
    const isCutOff = await this.network.isCutOffIn(() => this.play(register, act));
    await this.network.isQuiet();
    this.network.heal();
    this.network.isDown = false;
    if (isCutOff) await register.restart();
    if (this.random() < 0.2) this.offline.delete(register);
    this.log.push(`${place} ${act}${fault} -> ${register.content} (${register.told})`);
  }

  /** Everything works again, and nothing stays in the carts. Gives what is wrong in the books then. */
  async end(): Promise<string[]> {
    const faults: string[] = [];
    await this.network.deliver();
    for (const register of this.registers) {
      for (let time = 0; time < 5 && !register.isCartEmpty; time += 1) {
        await this.play(register, this.pick(['save', 'payLater', 'pay'] as const));
      }
      // Only an order that is paid and has all of it leaves something there.
      if (!register.isCartEmpty && !register.told.includes('already paid')) faults.push(register.told);
      register.clear();
    }
    for (const register of [...this.registers, ...this.registers]) await register.sync();
    await this.network.deliver();
    const books = await readBooks();
    this.log.push(...books.map((order) => JSON.stringify(order)));
    for (const { waiting, failed } of this.registers) {
      if (waiting + failed > 0) faults.push(`${waiting} orders wait, ${failed} have failed.`);
    }
    return [...faults, ...findWrongDishes(books, this.dishes), ...findWrongCash(books, this.paid)];
  }
}
