import { beforeEach, expect, it } from 'vitest';
import { useToastStore } from '../../app/store/toasts';
import type { TerminalReader } from '../../platform/readerRecords';
import { READER_EVENTS } from './events';
import { sdk, startRegister, useDevice } from './testing';
import { cancelReaderUpdate, installReaderUpdate, normalizeUpdateProgress } from './updates';
import { shown } from './view';

const m2 = { serialNumber: 'M2-1', deviceType: 'stripeM2' };
const update = { deviceSoftwareVersion: '2.2', estimatedUpdateTime: 'estimate1To2Minutes' };
const toast = () => useToastStore.getState().toast;
const connect = (connectedReader: TerminalReader | null) =>
  useDevice.setState({ isInitialized: true, connectedReader });

beforeEach(() => {
  startRegister();
  useToastStore.setState({ toast: null });
});

it.each([
  [null, 'No Reader Connected', { ok: false, error: { message: 'No Stripe Terminal reader connected.' } }],
  [
    { ...m2, firmwareVersion: '2.1' },
    'Stripe Reader M2 is already on the latest firmware (v2.1).',
    { ok: true, upToDate: true, currentVersion: '2.1' },
  ],
  [m2, 'No pending firmware updates reported for Stripe Reader M2.', { ok: true, currentVersion: null }],
])('has nothing to install for %o', async (reader, text, result) => {
  connect(reader);
  expect(await installReaderUpdate()).toMatchObject({ started: false, ...result });
  expect([toast()?.title, toast()?.text]).toContain(text);
  expect(sdk.installAvailableUpdate).not.toHaveBeenCalled();
});

it('shows an update from its start to its end', async () => {
  connect({ ...m2, availableUpdate: update });
  expect(await installReaderUpdate()).toEqual({ ok: true, started: true, update });
  READER_EVENTS.onDidStartInstallingUpdate?.(update);
  expect(shown().connectionMessage).toMatch(/^Installing reader firmware update \(v2\.2\)\. /);
  READER_EVENTS.onDidReportReaderSoftwareUpdateProgress?.(0.456);
  expect(shown()).toMatchObject({
    isUpdatingReader: true,
    updateProgress: 0.456,
    connectionMessage: 'Installing Reader Update: 46%...',
  });
  expect(toast()).toBeNull();

  connect(m2);
  READER_EVENTS.onDidFinishInstallingUpdate?.(update);
  expect(shown()).toMatchObject({ isUpdatingReader: false, updateProgress: 0, availableReaderUpdate: null });
  expect(toast()).toMatchObject({ kind: 'success', title: 'Reader Firmware Updated' });
});

it.each([
  [{ code: 'CANCELED', message: '' }, 'Reader Update Canceled', 'Firmware installation was canceled.'],
  [{ message: 'Battery low' }, 'Reader Update Failed', 'Battery low'],
])('keeps the update after %o', (error, title, text) => {
  READER_EVENTS.onDidReportAvailableUpdate?.(update);
  READER_EVENTS.onDidFinishInstallingUpdate?.({ ...update, error });
  expect(toast()).toMatchObject({ title, text });
  expect(shown().availableReaderUpdate).toEqual(update);
});

it('reports what the library refuses, and never fails', async () => {
  connect({ ...m2, availableUpdate: update });
  sdk.installAvailableUpdate.mockResolvedValueOnce({ error: { message: 'Reader is busy' } });
  expect(await installReaderUpdate()).toMatchObject({ ok: false, error: { message: 'Reader is busy' } });
  expect(toast()).toMatchObject({ title: 'Reader Update Failed', text: 'Reader is busy' });
  sdk.cancelInstallingUpdate.mockRejectedValueOnce(new Error('Too late'));
  expect(await cancelReaderUpdate()).toEqual({ error: { message: 'Too late' } });
  expect(shown().isCheckingReaderUpdate).toBe(false);
});

it.each([
  [1.7, 1],
  [{ progress: 0.5 }, 0.5],
  ['abc', 0],
  [undefined, 0],
])('reads the progress %o as %d', (progress, expected) => {
  expect(normalizeUpdateProgress(progress)).toBe(expected);
});
