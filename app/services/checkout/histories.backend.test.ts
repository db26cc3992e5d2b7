import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { openRestaurants } from '../../../supabase/functions/tests/restaurant';
import { deleteOrders } from '../../../supabase/functions/tests/sales';
import { BadNetwork } from './testing/badNetwork';
import { History, randomNumbers } from './testing/history';
import { Register } from './testing/register';

vi.mock('../../../platform/alert', () => ({ showNativeAlert: () => {} }));
// An app that was cut off would go on once its last request had taken too long.
vi.mock('../../../platform/timeLimit', () => ({ inTime: <T>(answer: Promise<T>) => answer }));

// HISTORIES=5000 plays more of them; FIRST_SEED=17 HISTORIES=1 the one that failed with this seed.
const COUNT = Number(process.env['HISTORIES'] ?? 40);
const FIRST_SEED = Number(process.env['FIRST_SEED'] ?? 1);
const STEPS = 40;

let registers: Register[];
let network: BadNetwork;
/** Each step takes two minutes, so that carts that got no answer are followed by some that ask and some that don't. */
let minutes = 0;

beforeAll(async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(performance, 'now').mockImplementation(() => minutes * 60_000);
  await openRestaurants();
  registers = [await Register.open(), await Register.open()];
  network = new BadNetwork();
});
afterAll(() => vi.restoreAllMocks());

/** Empty when all went well. */
async function play(seed: number): Promise<string> {
  await deleteOrders();
  const history = new History(randomNumbers(seed), registers, network);
  for (let step = 0; step < STEPS; step += 1) {
    minutes += 2;
    await history.goOn();
  }
  const faults = await history.end();
  for (const register of registers) register.forget();
  return faults.length > 0 ? [`seed ${seed}: ${faults.join(' ')}`, ...history.log].join('\n') : '';
}

it(
  'loses and doubles nothing, whatever two registers do while their network fails',
  async () => {
    const failures: string[] = [];
    for (let seed = FIRST_SEED; seed < FIRST_SEED + COUNT; seed += 1) failures.push(await play(seed));
    expect(failures.filter(Boolean).join('\n\n')).toBe('');
  },
  COUNT * 5000,
);
