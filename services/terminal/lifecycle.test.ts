import AsyncStorage from '@react-native-async-storage/async-storage';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import * as paymentsRepo from '../../app/data/paymentsRepo';
import type { Merchant } from '../../app/data/types';
import { connectReader, disconnectReader } from './connection';
import { discoverReaders } from './discovery';
import { bringUpReader, resetTerminal } from './lifecycle';
import { fetchTerminalConnectionTokenFlow, readerScope } from './location';
import { cancelCollectPaymentMethod, clearReaderDisplay } from './payments';
import { report, sdk, startRegister, useDevice } from './testing';
import { shown } from './view';

vi.mock('../../app/data/payments/functions');
vi.mock('../../app/data/payments/merchants');
const repo = vi.mocked(paymentsRepo);

const reader = { serialNumber: 'WPE-1', deviceType: 'wisePosE' };
const stored = { id: 1, business_id: 7, location_id: 3, stripe_id: 'tml_1', created_at: '' };

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'warn').mockReturnValue();
  startRegister();
  repo.fetchTerminalLocation.mockResolvedValue(stored);
  repo.invokeConnectionToken.mockResolvedValue({ secret: 'pst_1' });
  repo.fetchMerchantForBusiness.mockResolvedValue({
    businessId: 7,
    locationId: 3,
    testMode: true,
    merchant: { id: 5 } as Merchant,
    stripeAccountId: 'acct_1',
    liveAccountId: null,
    testAccountId: 'acct_1',
  });
});

afterEach(() => {
  vi.useRealTimers();
  vi.resetAllMocks();
});

/** The library asks for a token when it starts and with each connection. */
const withToken = async <Answer>(answer: () => Answer) => {
  try {
    await fetchTerminalConnectionTokenFlow();
    return answer();
  } catch {
    return { error: { message: 'No token' } };
  }
};

it.each([
  ['the payment account can not be read', () => repo.fetchMerchantForBusiness.mockRejectedValueOnce('503')],
  [
    'no token comes',
    () => repo.invokeConnectionToken.mockRejectedValueOnce('503').mockRejectedValueOnce('503'),
  ],
  [
    'the place of its readers can not be read',
    () => repo.fetchTerminalLocation.mockResolvedValueOnce(stored).mockRejectedValueOnce('503'),
  ],
  [
    'the token for the connection does not come',
    () => repo.invokeConnectionToken.mockResolvedValueOnce({ secret: 'pst_1' }).mockRejectedValueOnce('503'),
  ],
])('connects the saved reader by itself although, at first, %s', async (_, fail) => {
  sdk.initialize.mockImplementation(() =>
    withToken(() => {
      useDevice.setState({ isInitialized: true });
      return {};
    }),
  );
  sdk.connectReader.mockImplementation(() => withToken(() => ({ reader })));
  sdk.discoverReaders.mockImplementation(async () => {
    report(reader);
    return {};
  });
  await AsyncStorage.setItem(
    'terminal_saved_reader_pref:7:3',
    JSON.stringify({ ...reader, discoveryMethod: 'internet' }),
  );
  fail();
  await bringUpReader(readerScope());
  expect(shown().connectionStatus).toBe('disconnected');
  await vi.advanceTimersByTimeAsync(10_000);
  expect(shown()).toMatchObject({ connectionStatus: 'connected', connectedReader: reader });
});

const SILENCE = new Promise<never>(() => {});

it.each([
  ['a location switch and a sign-out', () => resetTerminal()],
  ['a disconnection', () => disconnectReader()],
  ['a cancelled payment', () => cancelCollectPaymentMethod().catch(() => {})],
  ['a closed payment', () => clearReaderDisplay()],
])('%s waits a few seconds for a reader that does not answer', async (_, ask) => {
  useDevice.setState({ isInitialized: true });
  await connectReader(reader);
  sdk.disconnectReader.mockReturnValueOnce(SILENCE);
  sdk.cancelCollectPaymentMethod.mockReturnValueOnce(SILENCE);
  sdk.clearReaderDisplay.mockReturnValueOnce(SILENCE);
  let isDone = false;
  void ask().finally(() => (isDone = true));
  await vi.advanceTimersByTimeAsync(4_000);
  expect(isDone).toBe(true);
});

it('connects another reader after one that never answered', async () => {
  const bar = { ...reader, serialNumber: 'BAR' };
  useDevice.setState({ isInitialized: true });
  sdk.connectReader.mockReturnValueOnce(SILENCE);
  sdk.disconnectReader.mockReturnValueOnce(SILENCE);
  sdk.discoverReaders.mockReturnValueOnce(SILENCE);
  sdk.cancelDiscovering.mockReturnValueOnce(SILENCE);
  void discoverReaders('internet', true);
  await vi.advanceTimersByTimeAsync(0);
  void connectReader(reader);
  await vi.advanceTimersByTimeAsync(0);
  void resetTerminal();
  await vi.advanceTimersByTimeAsync(7_000);
  void connectReader(bar);
  await vi.advanceTimersByTimeAsync(4_000);
  expect(shown()).toMatchObject({ connectionStatus: 'connected', connectedReader: bar });
});
