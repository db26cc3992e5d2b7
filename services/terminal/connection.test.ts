import AsyncStorage from '@react-native-async-storage/async-storage';
import { beforeEach, expect, it, vi } from 'vitest';
import * as repo from '../../app/data/paymentsRepo';
import { useToastStore } from '../../app/store/toasts';
import type { DeviceFailure, TerminalReader } from '../../platform/readerRecords';
import { connectReader, disconnectReader } from './connection';
import { READER_EVENTS } from './events';
import { resetTerminal } from './lifecycle';
import { sdk, startRegister, useDevice } from './testing';
import { shown } from './view';

vi.mock('../../app/data/payments/functions');
vi.mock('../../app/data/payments/merchants');

const m2 = { serialNumber: 'M2-1', deviceType: 'stripeM2' };
const s700 = { serialNumber: 'S7-1', deviceType: 'stripeS700', label: 'Bar' };
const savedReader = async () =>
  JSON.parse((await AsyncStorage.getItem('terminal_saved_reader_pref:7:3')) ?? 'null');
const toast = () => useToastStore.getState().toast;

beforeEach(() => {
  startRegister();
  useToastStore.setState({ toast: null });
  vi.mocked(repo.fetchTerminalLocation).mockResolvedValue(null);
  vi.mocked(repo.invokeConnectionToken).mockResolvedValue({ stripe_location_id: 'tml_1' });
});

it.each([
  ['a smart reader', s700, 'Connecting to Bar (S7-1)...', { discoveryMethod: 'internet', reader: s700 }],
  [
    'a Bluetooth reader',
    m2,
    'Pairing with Stripe Reader M2 (M2-1)...',
    {
      discoveryMethod: 'bluetoothScan',
      reader: m2,
      locationId: 'tml_1',
      autoReconnectOnUnexpectedDisconnect: true,
    },
  ],
])('connects %s once, and remembers it until it is disconnected', async (_, reader, line, params) => {
  const connecting = connectReader(reader);
  expect(shown()).toMatchObject({ connectionMessage: line, connectingReaderSerial: reader.serialNumber });
  expect(await connectReader(reader)).toBeNull();
  expect(await connecting).toEqual(reader);
  expect(sdk.connectReader).toHaveBeenCalledExactlyOnceWith(params);
  expect(shown()).toMatchObject({ connectionStatus: 'connected', connectedReader: reader });
  expect(await savedReader()).toEqual({
    serialNumber: reader.serialNumber,
    deviceType: reader.deviceType,
    locationId: 'tml_1',
    discoveryMethod: params.discoveryMethod,
    simulated: false,
  });

  await disconnectReader();
  expect(shown()).toMatchObject({ connectionStatus: 'disconnected', connectedReader: null });
  expect(await savedReader()).toBeNull();
  expect(toast()).toBeNull();
});

it.each<[TerminalReader, DeviceFailure, RegExp]>([
  [m2, { code: 'BLUETOOTH_DISABLED', message: '' }, /^Bluetooth is turned off/],
  [m2, { message: 'Pairing refused' }, /^Bluetooth pairing was not completed/],
  [m2, { message: 'Connection timed out' }, /^Could not reach Stripe Reader M2\./],
  [m2, { code: 'CANCELED', message: '' }, /^Reader pairing was canceled/],
  [m2, { message: '' }, /^Could not pair with Stripe Reader M2\./],
  [s700, { message: '' }, /^Could not connect to the smart reader/],
  [s700, { message: 'Update it first' }, /^Update it first$/],
])('says why %o does not connect after %o', async (reader, error, text) => {
  sdk.connectReader.mockResolvedValueOnce({ error });
  await expect(connectReader(reader)).rejects.toThrow(text);
  expect(shown()).toMatchObject({ connectionStatus: 'disconnected', error: expect.stringMatching(text) });
  expect(await savedReader()).toBeNull();
});

it('fails without a place where the reader is registered', async () => {
  vi.mocked(repo.invokeConnectionToken).mockResolvedValue({ stripe_location_id: 'tml_ZorvanikLoc3' });
  await expect(connectReader(m2)).rejects.toThrow(/^No Stripe Terminal location configured for Sandbox Test/);
  expect(sdk.connectReader).not.toHaveBeenCalled();
});

it('counts a reader as connected that the library holds after all', async () => {
  sdk.connectReader.mockImplementationOnce(async ({ reader }) => {
    useDevice.setState({ connectedReader: reader });
    return { error: { message: 'No answer' } };
  });
  expect(await connectReader(m2)).toEqual(m2);
  expect(shown()).toMatchObject({ connectionStatus: 'connected', connectedReader: m2, error: null });
  expect(await savedReader()).toBeNull();
});

it('lets a reader go that connects after the register has moved on', async () => {
  let connect = () => {};
  sdk.connectReader.mockImplementationOnce(async ({ reader }) => {
    await new Promise<void>((resolve) => {
      connect = resolve;
    });
    useDevice.setState({ connectedReader: reader });
    return { reader };
  });
  const connecting = connectReader(m2);
  await vi.waitFor(() => expect(sdk.connectReader).toHaveBeenCalled());
  await resetTerminal();
  const next = connectReader(s700);
  connect();
  expect(await connecting).toBeNull();
  expect(await next).toEqual(s700);
  expect(sdk.disconnectReader).toHaveBeenCalledTimes(2);
  expect(shown()).toMatchObject({ connectionStatus: 'connected', connectedReader: s700 });
  expect(await savedReader()).toMatchObject({ serialNumber: 'S7-1' });
});

it('tells staff once that the reader was lost, unless they are connecting one', async () => {
  const connecting = connectReader(m2);
  READER_EVENTS.onDidDisconnect?.();
  expect(shown().connectionStatus).toBe('connecting');
  await connecting;

  READER_EVENTS.onDidChangeConnectionStatus?.('notConnected');
  READER_EVENTS.onDidDisconnect?.();
  expect(shown()).toMatchObject({ connectionStatus: 'disconnected', connectedReader: null });
  expect(toast()).toMatchObject({ kind: 'error', title: 'Terminal Disconnected' });

  useToastStore.setState({ toast: null });
  READER_EVENTS.onDidChangeConnectionStatus?.('connected');
  READER_EVENTS.onDidDisconnect?.();
  expect(toast()).toBeNull();
});

it('follows the battery of the reader', async () => {
  await connectReader({ ...m2, batteryLevel: 0.9 });
  READER_EVENTS.onDidUpdateBatteryLevel?.(0.04);
  expect(shown().connectedReader).toEqual({ ...m2, batteryLevel: 0.04 });
});
