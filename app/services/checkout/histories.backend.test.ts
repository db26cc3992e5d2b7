import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { openRestaurants } from '../../../supabase/functions/tests/restaurant';
import { deleteOrders } from '../../../supabase/functions/tests/sales';
import { BadNetwork } from './testing/badNetwork';
import { History, randomNumbers } from './testing/history';
import { Register } from './testing/register';

vi.mock('../../../platform/alert', () => ({ showNativeAlert: () => {} }));

// HISTORIES=5000 plays more of them, FIRST_SEED=17 HISTORIES=1 one that failed.
const COUNT = Number(process.env['HISTORIES'] ?? 40);
const FIRST_SEED = Number(process.env['FIRST_SEED'] ?? 1);
const STEPS = 40;

let registers: Register[];
let network: BadNetwork;

beforeAll(async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  await openRestaurants();
  registers = [await Register.open(), await Register.open()];
  network = new BadNetwork();
});
afterAll(() => vi.restoreAllMocks());

async function play(seed: number): Promise<string | null> {
  await deleteOrders();
  const history = new History(randomNumbers(seed), registers, network);
  try {
    for (let step = 0; step < STEPS; step += 1) await history.act();
    await history.end();
    return null;
  } catch (error) {
    for (const register of registers) register.forget();
    return [`seed ${seed}: ${error instanceof Error ? error.message : error}`, ...history.log].join('\n');
  }
}

it(
  'loses and doubles nothing, whatever happens to two registers',
  async () => {
    const failures: string[] = [];
    for (let seed = FIRST_SEED; seed < FIRST_SEED + COUNT; seed += 1) {
      const failure = await play(seed);
      if (failure) failures.push(failure);
    }
    expect(failures).toEqual([]);
  },
  COUNT * 5000,
);
