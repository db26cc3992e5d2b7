import { expect } from 'vitest';
import { testBackend } from '../../../../local-backend/testing';
import { HARBOR, SOUP } from '../../../../supabase/functions/tests/restaurant';
import { type BadNetwork, type Fate, FATES, TARGETS } from './badNetwork';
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

interface StoredOrder {
  id: number;
  status: string;
  closed: boolean;
  paid: boolean;
  total: number;
  goods: number;
  tax: number;
  /** Of a sale whose order others had changed or ended. */
  isSoldApart: boolean;
  lines: { note: string; quantity: number }[];
  /** What each guest handed over, and what was booked for it. */
  cash: { received: number; amount: number }[];
}

async function readStoredOrders(): Promise<StoredOrder[]> {
  const { db } = await testBackend();
  const { rows } = await db.query<StoredOrder>(
    `select o.id, o.status, o.closed, o.payment_status is not distinct from 'paid' as paid, o.total,
       o."subTotal" as goods, o."salesTax" as tax,
       exists (select 1 from private.settled_requests r where r.order_id = o.id and r.key like '%\\_sold') as "isSoldApart",
       (select coalesce(jsonb_agg(jsonb_build_object('note', l.instructions, 'quantity', l.quantity) order by l.id), '[]')
        from "orderItems" l where l.order_id = o.id) as lines,
       (select coalesce(jsonb_agg(jsonb_build_object('received', c.data -> 'received_cents', 'amount', c.amount)), '[]')
        from charges c where c.order_id = o.id) as cash
     from orders o where o.business_id = $1 order by o.id`,
    [HARBOR],
  );
  return rows;
}

/** How often a dish may stand in the orders that are not cancelled. */
interface Bounds {
  least: number;
  most: number;
}

const FIRST_NOTE_CENTS = 100_000;

/** What two registers and their guests do in one evening, and what must be in the books afterwards. */
export class History {
  readonly log: string[] = [];
  private readonly dishes = new Map<string, Bounds>();
  /** Guests that were told that their cash is booked, and how much of it. */
  private readonly paid = new Map<number, number>();
  private guests = 0;
  private refusals = 0;
  private readonly offline = new Set<Register>();
  private readonly guestAt = new Map<Register, number>();

  constructor(
    private readonly random: () => number,
    private readonly registers: readonly Register[],
    private readonly network: BadNetwork,
  ) {}

  private readonly below = (limit: number): number => Math.floor(this.random() * limit);
  private readonly pick = <Item>(items: readonly Item[]): Item => items[this.below(items.length)];

  private change(note: string, least: number, most: number): void {
    const bounds = this.dishes.get(note) ?? { least: 0, most: 0 };
    this.dishes.set(note, { least: Math.max(0, bounds.least + least), most: bounds.most + most });
  }

  /** What the guest at the counter hands over, in dollars. It tells one guest's cash from another's. */
  private cashOf(register: Register): number {
    const guest = this.guestAt.get(register) ?? this.nextGuest(register);
    return (FIRST_NOTE_CENTS + guest) / 100;
  }

  private nextGuest(register: Register): number {
    this.guests += 1;
    this.guestAt.set(register, this.guests);
    return this.guests;
  }

  private readonly acts = {
    add: async (register: Register) => {
      const note = `for ${this.dishes.size + 1}`;
      this.change(note, 1, 1);
      register.addNoted(SOUP, note);
    },
    changeLine: async (register: Register) => {
      if (register.isCartEmpty) return;
      const position = this.below(register.notes.length);
      const note = register.notes[position].replace(/^\d+ /, '');
      const by = this.pick([1, -1] as const);
      this.change(note, by, Math.max(0, by));
      register.change(position, by);
    },
    takeBack: async (register: Register) => {
      const orders = (await readStoredOrders()).filter(
        ({ status, closed, paid }) => !paid && !closed && ['pending', 'abandoned'].includes(status),
      );
      if (!register.isCartEmpty || orders.length === 0) return;
      await register.takeBack(this.pick(orders).id).catch(() => {});
    },
    deleteSaved: async (register: Register) => {
      const orders = (await readStoredOrders()).filter(
        ({ status, closed }) => status === 'abandoned' && !closed,
      );
      if (orders.length === 0) return;
      const order = this.pick(orders);
      // Each cart and each waiting entry that holds the order goes on with all of it.
      for (const { note, quantity } of order.lines) this.change(note, -quantity, 3 * quantity);
      // Were it late, it would rightly take what was added meanwhile.
      this.network.heal();
      await register.deleteSaved(order.id).catch(() => {});
    },
    collect: async (register: Register) => {
      const orders = (await readStoredOrders()).filter(({ status, paid }) => status === 'pending' && !paid);
      if (orders.length === 0) return;
      const order = this.pick(orders);
      this.guests += 1;
      const received = FIRST_NOTE_CENTS + this.guests;
      if (await register.collect(order.id, received / 100)) this.paid.set(received, order.total);
    },
    save: async (register: Register) => {
      if (register.isCartEmpty || !(await this.mayGoOn(register))) return;
      await register.save();
    },
    payLater: async (register: Register) => {
      if (register.isCartEmpty || !(await this.mayGoOn(register))) return;
      await register.payLater();
    },
    pay: async (register: Register) => {
      if (register.isCartEmpty || !(await this.mayGoOn(register))) return;
      const [received, cents] = [this.cashOf(register), register.totalCents];
      await register.pay('cash', received);
      if (register.isCartEmpty) this.paid.set(Math.round(received * 100), cents);
    },
    payByRefusedCard: async (register: Register) => {
      if (!register.isCartEmpty && (await this.mayGoOn(register))) await register.pay('card');
    },
    sync: (register: Register) => register.sync(),
    restart: (register: Register) => register.restart(),
    arrive: () => this.network.deliver(),
    loseNetwork: async (register: Register) => void this.offline.add(register),
  };

  /** Others may act between the question whether the order is still open and what follows: as if it wasn't asked. */
  private async mayGoOn(register: Register): Promise<boolean> {
    return this.random() < 0.3 || register.charge();
  }

  private async play(register: Register, name: keyof typeof this.acts): Promise<void> {
    const notes = String(register.notes);
    await this.acts[name](register);
    // For other dishes other money is handed over.
    if (register.isCartEmpty || notes !== String(register.notes)) this.nextGuest(register);
  }

  private failSomething(): string {
    const [target, fate] = [this.pick(TARGETS), this.pick<Fate>(FATES)];
    // An order that is refused three times is rightly given up.
    if (fate === 'refused' && (this.refusals += 1) > 2) return '';
    const passing = this.below(2);
    this.network.fail(target, fate, passing);
    return `, ${fate} ${target.source} ${passing + 1}`;
  }

  async act(): Promise<void> {
    const names: (keyof typeof this.acts)[] = [
      ...['add', 'add', 'add', 'add', 'changeLine', 'changeLine', 'takeBack', 'takeBack', 'takeBack'],
      ...['save', 'payLater', 'payLater', 'pay', 'pay', 'payByRefusedCard', 'collect', 'deleteSaved'],
      ...['sync', 'arrive', 'loseNetwork', ...(this.random() < 0.3 ? ['restart'] : [])],
    ] as never;
    const [register, name] = [this.pick(this.registers), this.pick(names)];
    const fault = this.random() < 0.4 ? this.failSomething() : '';
    const place = `${this.registers.indexOf(register) + 1}${this.offline.has(register) ? ' offline' : ''}`;
    this.log.push(`${place}: ${name}${fault}`);
    this.network.isDown = this.offline.has(register) && name !== 'arrive';
    const isCutOff = await this.network.isCutOffIn(() => this.play(register, name));
    await this.network.isQuiet();
    this.network.heal();
    this.network.isDown = false;
    if (this.random() < 0.2) this.offline.delete(register);
    if (isCutOff) await register.restart();
    this.log.push(`   ${register.notes.join(', ')} (${register.told})`);
  }

  /** The network is back, everybody saves what is left in the carts, and the books are looked at. */
  async end(): Promise<void> {
    await this.network.deliver();
    for (const register of this.registers) {
      for (let time = 0; time < 5 && !register.isCartEmpty; time += 1) {
        await this.play(register, this.pick(['save', 'payLater', 'pay'] as const));
      }
      // Its order is paid and has all of it.
      if (!register.isCartEmpty) expect(register.told).toMatch('already paid');
      register.clear();
    }
    for (const register of [...this.registers, ...this.registers]) await register.sync();
    await this.network.deliver();
    const orders = await readStoredOrders();
    this.log.push(...orders.map((order) => JSON.stringify(order)));
    this.checkDishes(orders);
    this.checkCash(orders);
    for (const { outbox } of this.registers) expect(outbox).toEqual({ waiting: 0, failed: [] });
  }

  private checkDishes(orders: readonly StoredOrder[]): void {
    // Nobody sees a draft.
    const shown = orders.filter(({ status }) => status !== 'cancelled' && status !== 'draft');
    const count = (among: readonly StoredOrder[], wanted: string) =>
      among
        .flatMap(({ lines }) => lines)
        .reduce((sum, { note, quantity }) => sum + (note === wanted ? quantity : 0), 0);
    for (const [note, { least, most }] of this.dishes) {
      expect(count(shown, note), `dish ${note} has vanished`).toBeGreaterThanOrEqual(least);
      // The order that a sale has left to others keeps its dishes, and staff are told to look at it.
      const others = shown.filter(({ isSoldApart }) => !isSoldApart);
      expect(count(others, note), `dish ${note} is there too often`).toBeLessThanOrEqual(most);
    }
    for (const { id, goods, tax, lines } of shown) {
      const units = lines.reduce((sum, { quantity }) => sum + quantity, 0);
      expect(goods, `goods of order ${id}`).toBe(500 * units);
      expect(tax, `tax of order ${id}`).toBe(30 * units);
    }
  }

  private checkCash(orders: readonly StoredOrder[]): void {
    for (const { id, paid, total, cash } of orders) {
      expect(
        cash.map(({ amount }) => amount),
        `cash of order ${id}`,
      ).toEqual(paid ? [total] : []);
    }
    const booked = orders.flatMap(({ cash }) => cash);
    const guests = booked.map(({ received }) => received);
    expect(new Set(guests).size, 'cash is booked twice').toBe(guests.length);
    for (const [received, amount] of this.paid) expect(booked).toContainEqual({ received, amount });
  }
}
