import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import * as repo from '../../app/data/paymentsRepo';
import { useToastStore } from '../../app/store/toasts';
import { setCurrentTenantScope } from '../../app/utils/authStorage';
import * as location from '../../platform/location';
import * as permissions from '../../platform/permissions';
import { connectReader } from './connection';
import { cancelDiscoverReaders, discoverReaders } from './discovery';
import { finishScan, report, sdk, startRegister, useDevice } from './testing';
import type { DiscoveryType } from './types';
import { shown } from './view';

vi.mock('../../app/data/payments/bootstrap');
vi.mock('../../app/data/payments/businessConfig');
vi.mock('../../app/data/payments/functions');
vi.mock('../../app/data/payments/merchants');
vi.mock('../../platform/permissions');
vi.mock('../../platform/location');
vi.mock('../../platform/alert');

const m2 = { serialNumber: 'M2-1', deviceType: 'stripeM2' };
const toast = () => useToastStore.getState().toast;
const isScanning = (times = 1) => vi.waitFor(() => expect(sdk.discoverReaders).toHaveBeenCalledTimes(times));

beforeEach(() => {
  startRegister();
  useToastStore.setState({ toast: null });
  vi.mocked(repo.invokeConnectionToken).mockResolvedValue({ stripe_location_id: 'tml_1' });
  vi.mocked(permissions.requestReaderPermissions).mockResolvedValue(true);
  vi.mocked(permissions.requestReaderLocation).mockResolvedValue(true);
  vi.mocked(location.areLocationServicesEnabled).mockResolvedValue(true);
});

it.each<[DiscoveryType, object]>([
  ['internet', { discoveryMethod: 'internet', simulated: true, locationId: 'tml_1' }],
  ['usb', { discoveryMethod: 'usb', simulated: true, timeout: 12 }],
  ['bluetooth', { discoveryMethod: 'bluetoothScan', simulated: true, timeout: 12 }],
])('finds readers by %s', async (type, params) => {
  const search = discoverReaders(type, true);
  expect(shown()).toMatchObject({ isDiscovering: true, readerType: type });
  await isScanning();
  expect(sdk.discoverReaders).toHaveBeenCalledWith(params);
  report(m2);
  finishScan({ code: 'TIMEOUT', message: 'Discovery timeout' });
  await search;
  expect(shown()).toMatchObject({ discoveredReaders: [m2], isDiscovering: false, error: null });
  expect(toast()).toBeNull();
});

it.each<[DiscoveryType, { code: string; message: string } | undefined, RegExp]>([
  ['bluetooth', { code: 'TIMEOUT', message: 'Discovery timeout' }, /^No Bluetooth readers found/],
  ['usb', undefined, /^No USB readers found/],
  ['internet', undefined, /any Internet readers in Live mode/],
  ['internet', { code: 'CANCELED', message: '' }, /^Reader scan canceled\.$/],
])('notes that a search by %s found nothing after %o', async (type, failure, notice) => {
  setCurrentTenantScope({ stripeTestMode: false });
  const search = discoverReaders(type);
  await isScanning();
  finishScan(failure);
  await search;
  expect(shown()).toMatchObject({ discoveryNotice: expect.stringMatching(notice), error: null });
});

it('says why a search failed', async () => {
  const search = discoverReaders('usb');
  await isScanning();
  finishScan({ code: 'USB', message: 'Permission denied' });
  await search;
  expect(shown().error).toMatch(/^Android USB permission was denied/);
  expect(toast()).toMatchObject({ kind: 'error', title: 'Reader Discovery Failed', text: shown().error });
});

it.each([
  ['simulated readers in live mode', () => setCurrentTenantScope({ stripeTestMode: false }), /^Simulated/],
  [
    'without permissions',
    () => vi.mocked(permissions.requestReaderPermissions).mockResolvedValue(false),
    /permissions are required/,
  ],
  [
    'without a connection token',
    () => sdk.initialize.mockResolvedValueOnce({ error: { message: 'No business' } }),
    /^No business$/,
  ],
])('never scans for %s', async (_, refuse, error) => {
  refuse();
  await discoverReaders('bluetooth', true);
  expect(shown()).toMatchObject({ error: expect.stringMatching(error), isDiscovering: false });
  expect(sdk.discoverReaders).not.toHaveBeenCalled();
});

it.each<[DiscoveryType, RegExp]>([
  ['bluetooth', /^Location Services \(GPS\) must be enabled/],
  ['internet', /^Card readers only work while the tablet's location is on/],
  ['usb', /^Card readers only work while the tablet's location is on/],
])('needs location services for real readers by %s only', async (type, error) => {
  vi.mocked(location.areLocationServicesEnabled).mockResolvedValue(false);
  vi.mocked(location.enableNetworkLocation).mockRejectedValue(new Error('refused'));
  await discoverReaders(type);
  expect(shown().error).toMatch(error);
  void discoverReaders(type, true);
  await isScanning();
});

it.each<DiscoveryType>(['internet', 'usb'])(
  'asks for the location, not for Bluetooth, before a search by %s',
  async (type) => {
    vi.mocked(permissions.requestReaderLocation).mockResolvedValue(false);
    await discoverReaders(type);
    expect(shown().error).toMatch(/^Card readers only work while the app may use the tablet's location/);
    expect(sdk.discoverReaders).not.toHaveBeenCalled();
    expect(permissions.requestReaderPermissions).not.toHaveBeenCalled();
  },
);

it('takes up a reader that is connected already', async () => {
  useDevice.setState({ isInitialized: true, connectedReader: m2 });
  await discoverReaders('bluetooth');
  expect(shown()).toMatchObject({ connectionStatus: 'connected', connectedReader: m2, isDiscovering: false });
  expect(toast()).toMatchObject({ text: 'Synced active reader (M2-1).' });
  expect(sdk.discoverReaders).not.toHaveBeenCalled();
});

it('connects no simulated reader that was found before the switch to live mode', async () => {
  void discoverReaders('usb', true);
  await isScanning();
  report(m2);
  setCurrentTenantScope({ stripeTestMode: false });
  await expect(connectReader(m2)).rejects.toThrow(/^Simulated readers are only available/);
  expect(sdk.connectReader).not.toHaveBeenCalled();
});

it('ends a search that is canceled before it scans', async () => {
  let grant: (isGranted: boolean) => void = () => {};
  const asked = new Promise<boolean>((resolve) => {
    grant = resolve;
  });
  vi.mocked(permissions.requestReaderPermissions).mockReturnValue(asked);
  const search = discoverReaders('bluetooth');
  await vi.waitFor(() => expect(permissions.requestReaderPermissions).toHaveBeenCalled());
  await cancelDiscoverReaders();
  grant(true);
  await search;
  expect(sdk.discoverReaders).not.toHaveBeenCalled();
  expect(shown()).toMatchObject({ discoveryNotice: 'Reader scan canceled.', isDiscovering: false });
});

it('lets a newer search or a connection take over in silence', async () => {
  const first = discoverReaders('usb');
  await isScanning();
  const second = discoverReaders('internet');
  await first;
  expect(shown()).toMatchObject({ isDiscovering: true, discoveryNotice: null, readerType: 'internet' });
  await isScanning(2);
  report(m2);
  await connectReader(m2);
  await second;
  expect(shown()).toMatchObject({
    connectionStatus: 'connected',
    isDiscovering: false,
    discoveryNotice: null,
  });
  expect(toast()).toBeNull();
});

it.each([
  ['nothing', [], 1, 'No Bluetooth Readers Found'],
  ['a reader', [m2], 0, undefined],
])('ends after 15 seconds when the scan does not and found %s', async (_, found, cancellations, title) => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const search = discoverReaders('bluetooth');
  await vi.advanceTimersByTimeAsync(0);
  if (found.length) report(...found);
  await vi.advanceTimersByTimeAsync(14_900);
  expect(shown().isDiscovering).toBe(true);
  await vi.advanceTimersByTimeAsync(200);
  await search;
  expect(shown()).toMatchObject({ isDiscovering: false, discoveredReaders: found, error: null });
  expect(sdk.cancelDiscovering).toHaveBeenCalledTimes(cancellations);
  expect(toast()?.title).toBe(title);
});
