import { render } from '@testing-library/react';
import type { ReactNode } from 'react';
import { expect, test, vi } from 'vitest';
import { activateLanguage } from '../app/i18n/activeLanguage';
import type { StripeTerminal, TerminalCallbacks } from './readerRecords';

type SdkCallbacks = Record<string, (...args: unknown[]) => void>;

const intent = { sdkUuid: '1', amount: 500 };
/** What needs a connection token. */
const withToken = () =>
  sdk.tokenProvider().then(
    () => ({}),
    () => ({ error: { code: 'CONNECTION_TOKEN_PROVIDER_ERROR', message: "Couldn't fetch token" } }),
  );
const sdk = {
  callbacks: [] as SdkCallbacks[],
  tokenProvider: async () => '',
  localeConfig: {},
  initialize: withToken,
  discoverReaders: async () => ({
    error: { code: 'USB_DISCOVERY_TIMED_OUT', message: 'USB discovery timed out' },
  }),
  connectReader: withToken,
  disconnectReader: async () => undefined,
  confirmPaymentIntent: vi.fn(async () => ({ paymentIntent: intent })),
  processPaymentIntent: vi.fn(),
};

vi.mock('@stripe/stripe-terminal-react-native', () => ({
  StripeTerminalProvider: ({
    children,
    tokenProvider,
    localeConfig,
  }: {
    children: ReactNode;
    tokenProvider: typeof sdk.tokenProvider;
    localeConfig: object;
  }) => {
    Object.assign(sdk, { tokenProvider, localeConfig });
    return children;
  },
  useStripeTerminal: (callbacks: SdkCallbacks) => {
    sdk.callbacks.push(callbacks);
    return { ...sdk };
  },
}));

const { StripeTerminalProvider, useStripeTerminal } = await import('./cardReader.native');
const terminals: StripeTerminal[] = [];

function Register(callbacks: TerminalCallbacks) {
  terminals.push(useStripeTerminal(callbacks));
  return null;
}

const tree = (callbacks: TerminalCallbacks, tokenProvider = async () => 'token') => (
  <StripeTerminalProvider tokenProvider={tokenProvider}>
    <Register {...callbacks} />
  </StripeTerminalProvider>
);

const latest = () => {
  const terminal = terminals.at(-1);
  if (!terminal) throw new Error('Not rendered');
  return terminal;
};

test('charges the collected card without asking for it again', async () => {
  render(tree({}));
  await latest().processPaymentIntent({ paymentIntent: intent });
  expect(sdk.confirmPaymentIntent).toHaveBeenCalledWith({ paymentIntent: intent });
  expect(sdk.processPaymentIntent).not.toHaveBeenCalled();
});

test('a scan that found nothing counts as a time-out, in the result and in the event', async () => {
  const onFinishDiscoveringReaders = vi.fn();
  render(tree({ onFinishDiscoveringReaders }));
  const timeout = { code: 'TIMEOUT', message: 'Discovery timeout' };
  expect(await latest().discoverReaders({ discoveryMethod: 'usb' })).toEqual({ error: timeout });
  sdk.callbacks.at(-1)?.['onFinishDiscoveringReaders']?.({ code: 'BLUETOOTH_SCAN_TIMED_OUT' });
  expect(onFinishDiscoveringReaders).toHaveBeenCalledWith(timeout);
});

test('gives the reason of the token source', async () => {
  render(
    tree({}, async () => {
      throw new Error('Missing active restaurant');
    }),
  );
  const failure = { error: { message: 'Missing active restaurant' } };
  expect(await latest().initialize()).toMatchObject(failure);
  const reader = { serialNumber: 'M2-1', locationStatus: 'set' };
  expect(await latest().connectReader({ discoveryMethod: 'usb', reader })).toMatchObject(failure);
});

test('a new render brings the library nothing new, and reaches the newest callbacks', () => {
  const { rerender } = render(tree({}));
  const before = latest();
  const onDidFinishInstallingUpdate = vi.fn();
  rerender(tree({ onDidFinishInstallingUpdate }));
  expect(latest()).toBe(before);
  expect(sdk.callbacks.at(-1)).toBe(sdk.callbacks.at(-2));
  const error = { code: 'CANCELED', message: 'Canceled' };
  sdk.callbacks.at(-1)?.['onDidFinishInstallingUpdate']?.({ deviceSoftwareVersion: '2.1' }, error);
  expect(onDidFinishInstallingUpdate).toHaveBeenCalledWith({ deviceSoftwareVersion: '2.1', error });
});

test('has refusals of cards written in the language that staff chose by then', () => {
  render(tree({}));
  activateLanguage('es');
  expect(sdk.localeConfig).toEqual({ type: 'hardcoded', locale: 'es-ES' });
});
