import { type ChildProcess, spawn } from 'node:child_process';
import { configure, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { holdUp, lose, repairNetwork, shakyFetch } from './testing/shakyNetwork';

// The payment dialogs on a running backend whose card processor keeps a ledger: whatever happens at the counter, the
// ledger holds exactly what the screen says.

const { disk, storage } = await vi.hoisted(async () =>
  (await import('../../test/deviceStorage')).deviceStorage(),
);
vi.mock('../../platform/storage', () => ({ storage }));

let server: ChildProcess;
let url = '';
let counter: typeof import('./testing/counter');
let earlier = new Set<string>();

// Whole pages of markup say less than what staff read.
configure({ getElementError: (message) => new Error(`${message}\nOn screen: ${document.body.innerText}`) });

beforeAll(async () => {
  server = spawn(process.execPath, ['--import', 'tsx', 'e2e/server.ts', '0'], {
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  url = await new Promise<string>((resolve) => {
    server.stdout?.once('data', (text) => resolve(String(text).trim()));
  });
  vi.stubEnv('EXPO_PUBLIC_SUPABASE_URL', url);
  vi.stubGlobal('fetch', shakyFetch);
  counter = await import('./testing/counter');
  await counter.signIn(url);

  counter.startRegister();
}, 60_000);

const openCards = () => [...disk.keys()].filter((key) => key.startsWith('open-card'));

/** What the last test left on cards is given back, and staff have read so. */
async function clearCounter() {
  repairNetwork();
  counter.closePayment();
  await closed();
  await waitFor(() => expect(openCards()).toEqual([]));
  await new Promise((resolve) => setTimeout(resolve, 20));
  for (const ok of screen.queryAllByRole('button', { name: 'OK' })) await userEvent.click(ok);
}

beforeEach(async () => {
  await clearCounter();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  earlier = new Set([...earlier, ...(await readLedger()).map(({ id }) => id)]);
  counter.openPayment();
  await screen.findByTestId('payment');
});

afterAll(() => {
  counter.stopRegister();
  server.kill();
  vi.unstubAllGlobals();
  vi.unstubAllEnvs();
});

interface Intent {
  id: string;
  held: number;
  captured: number;
  refunded: number;
}

/** The card payments that this test made. */
async function readLedger(): Promise<Intent[]> {
  const ledger: { intents: Intent[] } = await (await fetch(`${url}/payments-stand-in/ledger`)).json();
  return ledger.intents.filter(({ id }) => !earlier.has(id));
}

/** Cents on the customers' cards, payment by payment. */
async function onCards(): Promise<number[]> {
  const sums = (await readLedger()).map(({ held, captured, refunded }) => held + captured - refunded);
  return sums.filter((cents) => cents > 0).toSorted((a, b) => a - b);
}

const centsIn = (text: string) =>
  Array.from(text.matchAll(/\$(\d+)\.(\d\d)/g)).reduce(
    (sum, [, whole, cents]) => sum + Number(`${whole}${cents}`),
    0,
  );

/** What the dialog lists as taken by card, tips included; once it is closed, what recorded orders were paid with. */
async function onScreen(): Promise<number[]> {
  const cards = [...screen.queryAllByTestId('tender'), ...screen.queryAllByText(/is not released yet/)]
    .map((tender) => tender.textContent ?? '')
    .filter((text) => !text.includes('Cash'));
  const cents = screen.queryByTestId('payment')
    ? cards.map(centsIn)
    : await counter.recordedCents((await readLedger()).map(({ id }) => id));
  return cents.toSorted((a, b) => a - b);
}

const button = (name: string | RegExp) =>
  waitFor(() => {
    const found = screen.getByRole('button', { name });
    expect(found.hasAttribute('disabled')).toBe(false);
    return found;
  });
const press = async (name: string | RegExp) => userEvent.click(await button(name));
const pressTwice = async (name: string | RegExp) => userEvent.dblClick(await button(name));
const listed = (count: number) =>
  waitFor(() => expect(screen.queryAllByTestId('tender')).toHaveLength(count));
const closed = () => waitFor(() => expect(screen.queryByTestId('payment')).toBeNull());
const says = (text: string | RegExp) => screen.findByText(text);

async function payCash(dollars: string) {
  await press('Cash');
  await userEvent.type(await screen.findByRole('textbox'), dollars);
  await press(/^Confirm/);
}

async function typeCard(dollars: string, card = 'Succeeds') {
  await press('Keyed-In Card');
  await userEvent.type(await screen.findByLabelText('Enter Amount to Charge'), dollars);
  await press(card);
}

async function keyIn(dollars: string) {
  await typeCard(dollars);
  await press(/^Process Payment \(/);
}

async function startReader(tip: string | RegExp = 'No tip') {
  await press('Card (Terminal)');
  await press(/^Charge/);
  await press(tip);
}

async function readCard(tip?: string | RegExp) {
  await startReader(tip);
  await press('Tap a good card');
}

interface Scene {
  happens: string;
  play: () => Promise<unknown>;
  /** Cents left on cards. */
  leaves: number[];
}

it.each<Scene>([
  {
    happens: 'cash, a typed card and a reader card with a tip pay the order',
    play: async () => {
      await payCash('10');
      await keyIn('10');
      await listed(2);
      await readCard(/^15%/);
      await listed(3);
      await press('Process Payment');
      await closed();
      await waitFor(() => expect(screen.getByTestId('customer-display').textContent).toBe('Reader'));
    },
    leaves: [1000, 2300],
  },
  {
    happens: 'everything is pressed twice',
    play: async () => {
      await typeCard('10');
      await pressTwice(/^Process Payment \(/);
      await listed(1);
      await pressTwice('Card (Terminal)');
      await pressTwice(/^Charge/);
      await pressTwice('No tip');
      await pressTwice('Tap a good card');
      await listed(2);
      await pressTwice('Process Payment');
      await closed();
    },
    leaves: [1000, 3000],
  },
  {
    happens: 'one of two tenders is removed',
    play: async () => {
      await keyIn('10');
      await listed(1);
      await keyIn('12');
      await listed(2);
      await pressTwice('Remove $10.00 Keyed-In Card');
      await says(/^Already charged: \$10\.00 \(•••• 4242\)/);
      await pressTwice('Give Back');
      await listed(1);
    },
    leaves: [1200],
  },
  {
    happens: 'the dialog is closed with tenders listed',
    play: async () => {
      await keyIn('10');
      await listed(1);
      await readCard(/^15%/);
      await listed(2);
      await pressTwice('Close');
      await says(/^Already charged: \$10\.00 \(•••• 4242\), \$34\.50 /);
      await press('Give Back');
      await closed();
    },
    leaves: [],
  },
  {
    happens: 'way out and bin are pressed by mistake',
    play: async () => {
      await readCard();
      await listed(1);
      await press('Close');
      await press('Keep Payment');
      await press(/^Remove/);
      await press('Keep Payment');
      await press('Process Payment');
      await closed();
    },
    leaves: [4000],
  },
  {
    happens: 'a typed card is declined and the customer gives up',
    play: async () => {
      await typeCard('10', 'Declined');
      await press(/^Process Payment \(/);
      await says('Payment Failed');
      await press('Close');
      await button('Cash');
    },
    leaves: [],
  },
  {
    happens: 'a card is declined on the reader and another one is good',
    play: async () => {
      await startReader();
      await press('Tap a card that is declined');
      await says('Payment Failed');
      await press(/^Charge/);
      await press('No tip');
      await press('Tap a good card');
      await listed(1);
    },
    leaves: [4000],
  },
  {
    happens: 'the answer to a typed card is lost and it is charged again',
    play: async () => {
      lose('answer', 'cards/confirm');
      await keyIn('10');
      await says('Payment Failed');
      await press(/^Process Payment \(/);
      await listed(1);
    },
    leaves: [1000],
  },
  {
    happens: 'the answer to a reader card is lost and it is charged again',
    play: async () => {
      lose('answer', 'reader/confirm');
      await readCard();
      await says('Payment Failed');
      await press(/^Charge/);
      await press('No tip');
      await press('Tap a good card');
      await listed(1);
    },
    leaves: [4000],
  },
  {
    happens: 'a card that was charged without an answer can not be released',
    play: async () => {
      lose('answer', 'cards/confirm');
      lose('request', 'functions/v1/cancel', 2);
      await keyIn('10');
      await says('Payment Failed');
      await press(/^Process Payment \(/);
      await says('Card Payment Not Released');
      await press('Close');
      await button('Cash');
    },
    leaves: [1000],
  },
  {
    happens: 'a removed tender can not be released',
    play: async () => {
      await keyIn('10');
      await listed(1);
      lose('request', 'functions/v1/cancel', 2);
      await press(/^Remove/);
      await press('Give Back');
      await says('Not released yet');
    },
    leaves: [1000],
  },
  {
    happens: 'the answer to a release is lost and the tender is removed again',
    play: async () => {
      await keyIn('10');
      await listed(1);
      lose('answer', 'functions/v1/cancel', 2);
      await press(/^Remove/);
      await press('Give Back');
      await says('Not released yet');
      await press(/^Remove/);
      await listed(0);
    },
    leaves: [],
  },
  {
    happens: 'the dialog is closed while nothing can be released',
    play: async () => {
      await keyIn('10');
      await listed(1);
      lose('request', 'functions/v1/cancel', 2);
      await press('Close');
      await press('Give Back');
      await says(/^Still on the card: \$10\.00 \(•••• 4242\)/);
      await press('OK');
      await says(/^Back on the card: \$10\.00/);
    },
    leaves: [],
  },
  {
    happens: 'the order is recorded without an answer and the dialog is closed',
    play: async () => {
      await payCash('10');
      await readCard();
      await listed(2);
      lose('answer', 'functions/v1/checkout');
      await press('Process Payment');
      await says('Payment Failed');
      await press('Close');
      await press('Give Back');
      await closed();
    },
    leaves: [3000],
  },
  {
    happens: 'the order is recorded without an answer and the screen is left',
    play: async () => {
      await readCard();
      await listed(1);
      lose('answer', 'functions/v1/checkout');
      await press('Process Payment');
      await says('Payment Failed');
      counter.closePayment();
      await says('Already Paid');
      await press('OK');
    },
    leaves: [4000],
  },
  {
    happens: 'cash is recorded without an answer and the dialog is closed',
    play: async () => {
      await payCash('40');
      lose('answer', 'functions/v1/checkout');
      await press('Process Payment');
      await says('Payment Failed');
      await press('Close');
      await says(/was paid in cash after all\. Received: \$40\.00/);
    },
    leaves: [],
  },
  {
    happens: 'the order is not recorded and the dialog is closed',
    play: async () => {
      await readCard();
      await listed(1);
      lose('request', 'functions/v1/checkout');
      await press('Process Payment');
      await says('Payment Failed');
      await press('Close');
      await press('Give Back');
      await closed();
    },
    leaves: [],
  },
])(
  '$happens',
  async ({ play, leaves }) => {
    await play();
    expect(await onCards()).toEqual(leaves);
    expect(await onScreen()).toEqual(leaves);
  },
  30_000,
);

it('a card payment that the processor does not know is forgotten, but none that is refused', async () => {
  counter.closePayment();
  await closed();
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const intents = await import('../../app/services/payments/openIntents');
  for (const [intentId, stripeAccountId] of [
    ['pi_unknown', 'acct_1NjpT3stRiver01'],
    ['pi_refused', 'acct_1Elsewhere'],
  ] as const) {
    await intents.rememberIntent({ intentId, stripeAccountId, amountCents: 1000, businessId: 1 });
  }
  await intents.settleOpenIntents();
  expect(openCards()).toEqual(['open-card-intent:pi_refused']);
  expect(warn).toHaveBeenCalledWith(expect.stringContaining('pi_unknown'));
  expect(screen.queryByText(/^Back on the card/)).toBeNull();
  const { forgetIntents } = await import('../../app/services/payments/openIntentRecords');
  await forgetIntents(['pi_refused']);
}, 30_000);

it('a guest pays while an earlier card is still being released', async () => {
  counter.closePayment();
  await closed();
  const records = await import('../../app/services/payments/openIntentRecords');
  const intents = await import('../../app/services/payments/openIntents');
  const left = { intentId: 'pi_left', stripeAccountId: 'acct_1NjpT3stRiver01', amountCents: 900 };
  await records.keepRecord({ ...left, businessId: 1 });
  counter.openPayment();
  await readCard();
  await listed(1);
  const goOn = holdUp('functions/v1/cancel');
  const settling = intents.settleOpenIntents();
  await press('Process Payment');
  await closed();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  goOn();
  await settling;
  expect(await onCards()).toEqual([4000]);
  expect(screen.queryByText('Already Paid')).toBeNull();
}, 30_000);

it('the app ends with tenders listed', async () => {
  await readCard(/^15%/);
  await listed(1);
  lose('request', '', Infinity);
  counter.stopRegister();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.resetModules();
  const { settleOpenIntents } = await import('../../app/services/payments/openIntents');
  repairNetwork();
  expect(await onCards()).toEqual([4600]);
  const say = vi.spyOn(await import('../../platform/alert'), 'showNativeAlert');
  await settleOpenIntents();
  expect(await onCards()).toEqual([]);
  expect(say).toHaveBeenCalledWith(
    'Card Payment Given Back',
    expect.stringContaining('$46.00'),
    expect.anything(),
  );
}, 30_000);
