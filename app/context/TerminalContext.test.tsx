import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, renderHook, waitFor } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import { READER_EVENTS } from '../../services/terminal/events';
import { finishScan, report, sdk, startRegister, useDevice } from '../../services/terminal/testing';
import { EMPTY_CONTEXT } from '../data/payments/bootstrap';
import * as paymentsRepo from '../data/paymentsRepo';
import type { Business } from '../data/types';
import { TenantScopeProvider, useTenantScope } from '../providers/TenantScope';
import { useToastStore } from '../store/toasts';
import { resetCurrentTenantScope } from '../utils/authStorage';
import { TerminalProvider, useTerminal } from './TerminalContext';

vi.mock('../data/payments/bootstrap');
vi.mock('../data/payments/businessConfig');
vi.mock('../data/payments/merchants');
const useConnection = await vi.hoisted(async () =>
  (await import('zustand')).create(() => ({ isConnected: true })),
);
vi.mock('../providers/NetworkProvider', () => ({ useNetwork: useConnection }));
vi.mock(
  '../../platform/cardReader',
  async () => (await import('../../services/terminal/testing')).cardReaderModule,
);

const repo = vi.mocked(paymentsRepo);
const oak = { id: 3, business_id: 7, name: 'Oak Street' };
const KEY = 'terminal_saved_reader_pref:7:3';
const reader = { serialNumber: 'WPE-1', deviceType: 'wisePosE' };
const saved = { ...reader, locationId: 'tml_1', discoveryMethod: 'internet', simulated: true };

let setTestMode: (testMode: boolean) => Promise<void>;

beforeEach(() => {
  startRegister();
  resetCurrentTenantScope();
  useToastStore.setState({ toast: null });
  repo.fetchPosBootstrapContext.mockResolvedValue(EMPTY_CONTEXT);
  repo.fetchTerminalLocation.mockImplementation(async () => ({
    id: 1,
    business_id: 7,
    location_id: 3,
    stripe_id: 'tml_1',
    created_at: '',
  }));
  repo.subscribeBusinessPaymentConfig.mockImplementation(({ onUpdate }) => {
    setTestMode = (testMode) =>
      act(async () => onUpdate?.({ id: 7, name: 'Uno', stripe_test_mode: testMode } satisfies Business));
    return () => {};
  });
});

async function start(pref?: object) {
  await AsyncStorage.setItem('activeRestaurant', JSON.stringify(oak));
  if (pref) await AsyncStorage.setItem(KEY, JSON.stringify(pref));
  const { result } = renderHook(() => ({ terminal: useTerminal(), scope: useTenantScope() }), {
    wrapper: ({ children }) => (
      <TenantScopeProvider>
        <TerminalProvider>{children}</TerminalProvider>
      </TenantScopeProvider>
    ),
  });
  await waitFor(() => expect(result.current.scope.businessId).toBe(7));
  await settle();
  return result;
}

const isScanning = (times: number) => waitFor(() => expect(sdk.discoverReaders).toHaveBeenCalledTimes(times));
const settle = () => act(() => new Promise((resolve) => setTimeout(resolve, 30)));

it('gives an empty record outside the provider', () => {
  expect(renderHook(useTerminal).result.current).toEqual({});
});

it('finds the saved reader again after each start, a simulated one in test mode only', async () => {
  const result = await start(saved);
  expect(sdk.discoverReaders).not.toHaveBeenCalled();

  await setTestMode(true);
  await isScanning(1);
  expect(sdk.discoverReaders).toHaveBeenCalledWith({
    discoveryMethod: 'internet',
    simulated: true,
    locationId: 'tml_1',
  });
  expect(result.current.terminal).toMatchObject({
    connectionStatus: 'reconnecting',
    connectionMessage: 'Reconnecting to saved reader (WPE-1)...',
    isDiscovering: false,
  });
  await act(async () => report({ serialNumber: 'other' }, reader));
  await waitFor(() => expect(result.current.terminal.connectedReader).toEqual(reader));
  expect(result.current.terminal).toMatchObject({ hasReaderScreen: true, supportsReaderTipping: true });
  // What the next start reads.
  await waitFor(async () => expect(JSON.parse((await AsyncStorage.getItem(KEY)) ?? '')).toEqual(saved));

  await setTestMode(false);
  await settle();
  expect(result.current.terminal).toMatchObject({
    connectionStatus: 'disconnected',
    connectedReader: null,
    discoveredReaders: [],
    stripeTestMode: false,
  });
  expect(useDevice.getState().connectedReader).toBeNull();
  expect(sdk.clearCachedCredentials).toHaveBeenCalled();
  expect(sdk.discoverReaders).toHaveBeenCalledTimes(1);
  expect(useToastStore.getState().toast).toBeNull();
  expect(await AsyncStorage.getItem(KEY)).not.toBeNull();
});

it('looks once, and quietly gives up', async () => {
  const result = await start({ ...saved, discoveryMethod: 'bluetoothScan', simulated: false });
  await isScanning(1);
  await act(async () => finishScan({ code: 'TIMEOUT', message: 'Discovery timeout' }));
  expect(result.current.terminal).toMatchObject({ connectionStatus: 'disconnected', connectionMessage: '' });

  await act(() => result.current.terminal.connectReader(reader));
  await act(async () => useDevice.setState({ connectedReader: null }));
  await settle();
  expect(sdk.discoverReaders).toHaveBeenCalledTimes(1);
  expect(useToastStore.getState().toast).toBeNull();
});

it.each([
  ['not JSON', 'no reader'],
  ['without a serial number', JSON.stringify({ discoveryMethod: 'usb' })],
])('starts without a reader when the saved one is %s', async (_, text) => {
  await AsyncStorage.setItem(KEY, text);
  const result = await start();
  expect(result.current.terminal.connectionStatus).toBe('disconnected');
  expect(sdk.discoverReaders).not.toHaveBeenCalled();
});

it('looks for the other reader after a change of location', async () => {
  await AsyncStorage.setItem(
    'terminal_saved_reader_pref:7:4',
    JSON.stringify({ ...saved, simulated: false }),
  );
  const result = await start({ ...saved, simulated: false, serialNumber: 'OAK' });
  await isScanning(1);
  await act(() => result.current.scope.setActiveRestaurant({ ...oak, id: 4 }));
  expect(sdk.cancelDiscovering).toHaveBeenCalled();
  await isScanning(2);
  expect(result.current.terminal.connectionMessage).toBe('Reconnecting to saved reader (WPE-1)...');
});

it('looks after the reader on return to the foreground, but not during a payment', async () => {
  const result = await start();
  await act(() => result.current.terminal.connectReader(reader));
  const returnToApp = async () => {
    const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
    document.dispatchEvent(new Event('visibilitychange'));
    visibility.mockRestore();
    document.dispatchEvent(new Event('visibilitychange'));
    await settle();
  };
  // The library says nothing of a reader that it lost in the background.
  await act(async () => useDevice.setState({ connectedReader: null }));
  await act(async () => {
    READER_EVENTS.onDidChangePaymentStatus?.('waitingForInput');
    READER_EVENTS.onDidRequestReaderDisplayMessage?.('Insert card');
  });
  await returnToApp();
  expect(result.current.terminal).toMatchObject({
    connectionStatus: 'connected',
    terminalDisplayMessage: 'Insert card',
  });
  await act(async () => READER_EVENTS.onDidChangePaymentStatus?.('ready'));
  expect(result.current.terminal.terminalDisplayMessage).toBe('');
  await returnToApp();
  expect(result.current.terminal).toMatchObject({ connectionStatus: 'disconnected', connectedReader: null });
});

it('finds the reader when the network is back after a start without it', async () => {
  useConnection.setState({ isConnected: false });
  await start({ ...saved, simulated: false });
  expect(sdk.initialize).not.toHaveBeenCalled();
  await act(async () => useConnection.setState({ isConnected: true }));
  await isScanning(1);
});
