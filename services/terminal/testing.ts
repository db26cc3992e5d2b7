import type { ReactNode } from 'react';
import { vi } from 'vitest';
import { create } from 'zustand';
import { setCurrentTenantScope } from '../../app/utils/authStorage';
import type { DeviceFailure, StripeTerminal, TerminalReader } from '../../platform/readerRecords';
import { READER_EVENTS } from './events';
import { stopReader } from './lifecycle';
import { lendSdk } from './sdk';

interface DoneResult {
  error?: DeviceFailure;
}

const START = { isInitialized: false, connectedReader: null as TerminalReader | null };
/** What a test's reader library holds. */
export const useDevice = create(() => START);
const device = useDevice.getState;

let endScan: (result: DoneResult) => void = () => {};
export const finishScan = (error?: DeviceFailure) => endScan({ error });
export const report = (...readers: TerminalReader[]) => READER_EVENTS.onUpdateDiscoveredReaders?.(readers);

const CANCELED = { code: 'CANCELED', message: 'The command was canceled.' };
const done = async (): Promise<DoneResult> => ({});

/** A reader's library that finds what a test reports and does at once what it is asked. */
export const sdk = {
  getIsInitialized: () => device().isInitialized,
  initialize: vi.fn<StripeTerminal['initialize']>(async () => {
    useDevice.setState({ isInitialized: true });
    return {};
  }),
  discoverReaders: vi.fn<StripeTerminal['discoverReaders']>(
    () =>
      new Promise((resolve) => {
        endScan = resolve;
      }),
  ),
  cancelDiscovering: vi.fn(async () => {
    finishScan(CANCELED);
    return {};
  }),
  connectReader: vi.fn<StripeTerminal['connectReader']>(async ({ reader }) => {
    useDevice.setState({ connectedReader: reader });
    finishScan();
    return { reader };
  }),
  disconnectReader: vi.fn(async () => {
    const wasConnected = device().connectedReader !== null;
    useDevice.setState({ connectedReader: null });
    if (wasConnected) READER_EVENTS.onDidDisconnect?.();
    return {};
  }),
  getConnectionStatus: vi.fn(async () => (device().connectedReader ? 'connected' : 'notConnected')),
  getConnectedReader: vi.fn(async () => device().connectedReader),
  getPaymentStatus: vi.fn(async () => 'ready'),
  installAvailableUpdate: vi.fn(done),
  cancelInstallingUpdate: vi.fn(done),
  setReaderDisplay: vi.fn<StripeTerminal['setReaderDisplay']>(done),
  clearReaderDisplay: vi.fn(done),
  retrievePaymentIntent: vi.fn<StripeTerminal['retrievePaymentIntent']>(done),
  collectPaymentMethod: vi.fn<StripeTerminal['collectPaymentMethod']>(done),
  processPaymentIntent: vi.fn<StripeTerminal['processPaymentIntent']>(done),
  cancelCollectPaymentMethod: vi.fn(done),
  clearCachedCredentials: vi.fn(done),
} satisfies Omit<StripeTerminal, 'isInitialized' | 'connectedReader'>;

/** Stands for the module of the device's card reader. */
export const cardReaderModule = {
  StripeTerminalProvider: ({ children }: { children: ReactNode }) => children,
  useStripeTerminal: (): StripeTerminal => ({ ...sdk, ...useDevice() }),
};

/** A register in test mode that has just been started. */
export function startRegister(): void {
  stopReader();
  useDevice.setState(START);
  setCurrentTenantScope({ businessId: 7, locationId: 3, stripeTestMode: true });
  lendSdk({ ...sdk, ...START });
}
