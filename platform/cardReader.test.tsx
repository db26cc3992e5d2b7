import { renderHook, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, expect, test, vi } from 'vitest';
import { StripeTerminalProvider, useStripeTerminal } from './cardReader';
import { configureLocalBackend } from './localBackend';
import type { TerminalCallbacks } from './readerRecords';

const callbacks = {
  onUpdateDiscoveredReaders: vi.fn<NonNullable<TerminalCallbacks['onUpdateDiscoveredReaders']>>(),
  onDidChangePaymentStatus: vi.fn<NonNullable<TerminalCallbacks['onDidChangePaymentStatus']>>(),
};

/** Plays the local backend: holds any card but the declined one. */
const backend = { isLocal: true, asksForTips: true, card: {} as Record<string, unknown> };

async function answer({ pathname }: URL, { body }: { body: string }) {
  if (pathname === '/local/info') return Response.json({ local: backend.isLocal });
  if (pathname === '/local/reader/settings') return Response.json({ asks_for_tips: backend.asksForTips });
  if (pathname === '/local/reader/collect') backend.card = JSON.parse(body);
  const isPaid = pathname === '/local/reader/confirm';
  if (isPaid && backend.card['card'] === 'declined') {
    return Response.json({ error: { code: 'card_declined', message: 'Declined.' } }, { status: 402 });
  }
  const status = isPaid ? 'requires_capture' : 'requires_payment_method';
  return Response.json({ payment_intent: { id: 'pi_1', status, amount: 2000 } });
}

let disconnect: () => Promise<unknown>;

function start(isLocal = true, tokenProvider = async () => 'token') {
  backend.isLocal = isLocal;
  vi.stubGlobal('fetch', answer);
  configureLocalBackend({ baseUrl: 'http://localhost:1', accessToken: async () => 'user' });
  const { result } = renderHook(() => useStripeTerminal(callbacks), {
    wrapper: ({ children }) => (
      <StripeTerminalProvider tokenProvider={tokenProvider}>{children}</StripeTerminalProvider>
    ),
  });
  disconnect = result.current.disconnectReader;
  return result.current;
}

async function connect(discoveryMethod: 'internet' | 'bluetoothScan') {
  const terminal = start();
  await terminal.initialize();
  void terminal.discoverReaders({ discoveryMethod, simulated: true });
  await vi.waitFor(() => expect(callbacks.onUpdateDiscoveredReaders).toHaveBeenCalled());
  const reader = callbacks.onUpdateDiscoveredReaders.mock.lastCall?.[0][0] ?? {};
  await terminal.connectReader({ discoveryMethod, reader });

  return {
    terminal,
    pay: async (...presses: RegExp[]) => {
      const { paymentIntent } = await terminal.retrievePaymentIntent('pi_1_secret_2');
      if (!paymentIntent) throw new Error('The payment was not found');
      const options = { skipTipping: false, tipEligibleAmount: 1000 };
      const collecting = terminal.collectPaymentMethod({ paymentIntent, ...options });
      for (const name of presses) await userEvent.click(await screen.findByRole('button', { name }));
      const collected = await collecting;
      return collected.paymentIntent
        ? terminal.processPaymentIntent({ paymentIntent: collected.paymentIntent })
        : collected;
    },
  };
}

afterEach(async () => {
  await disconnect();
  vi.unstubAllGlobals();
});

test('the customer adds a tip to the eligible part and pays', async () => {
  const { pay } = await connect('internet');
  const { paymentIntent } = await pay(/^18%/, /good card/);
  expect(paymentIntent?.status).toBe('requiresCapture');
  expect(backend.card).toEqual({ client_secret: 'pi_1_secret_2', tip_cents: 180, card: 'success' });
  const statuses = callbacks.onDidChangePaymentStatus.mock.calls.flat();
  expect(statuses).toEqual(['ready', 'waitingForInput', 'processing', 'ready']);
});

test.each([
  ['knows no tips', 'bluetoothScan', true],
  ['was never told to ask for tips', 'internet', false],
] as const)(
  'a reader that %s asks for the card at once; a declined one is reported',
  async (_, way, tips) => {
    backend.asksForTips = tips;
    const { pay } = await connect(way);
    expect((await pay(/declined/)).error).toMatchObject({ code: 'card_declined' });
    backend.asksForTips = true;
  },
);

test('staff and customer can cancel, and the reader is free again', async () => {
  const { terminal, pay } = await connect('internet');
  expect((await pay(/^Cancel$/)).error?.code).toBe('CANCELED');
  const collecting = pay();
  await screen.findByText('Add a tip?');
  await terminal.cancelCollectPaymentMethod();
  expect((await collecting).error?.code).toBe('CANCELED');
  expect((await pay(/No tip/, /good card/)).error).toBeUndefined();
});

const failingSource = async () => {
  throw new Error('No business');
};

test.each([
  ['a hosted project', false, undefined, 'Card readers are not available in the browser.'],
  ['a token source that fails', true, failingSource, 'No business'],
])('says why there is no reader with %s', async (_, isLocal, tokenProvider, message) => {
  expect(await start(isLocal, tokenProvider).initialize()).toMatchObject({ error: { message } });
});
