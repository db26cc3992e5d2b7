import { create } from 'zustand';
import type { DeviceFailure, ReaderDisplayCart, TerminalCallbacks, TerminalReader } from '../readerRecords';

export type TestCard = 'success' | 'declined' | 'foreign';

/** What the customer is asked on the reader. */
export type Prompt =
  | { step: 'tip'; baseCents: number; answer: (tipCents: number) => void }
  | { step: 'card'; amountCents: number; answer: (card: TestCard) => void }
  | { step: 'wait'; text: string }
  | { step: 'result'; isApproved: boolean; text: string };

interface SimulatedReaderState {
  isInitialized: boolean;
  reader: TerminalReader | null;
  connectionStatus: 'notConnected' | 'discovering' | 'connecting' | 'connected';
  paymentStatus: 'notReady' | 'ready' | 'waitingForInput' | 'processing';
  cart: ReaderDisplayCart | null;
  prompt: Prompt | null;
}

export const useSimulatedReader = create<SimulatedReaderState>()(() => ({
  isInitialized: false,
  reader: null,
  connectionStatus: 'notConnected',
  paymentStatus: 'notReady',
  cart: null,
  prompt: null,
}));

export const change = useSimulatedReader.setState;
export const current = useSimulatedReader.getState;

let callbacks: TerminalCallbacks = {};

export function setCallbacks(next: TerminalCallbacks): void {
  callbacks = next;
}

export function tell(call: (to: TerminalCallbacks) => void): void {
  call(callbacks);
}

export function setConnectionStatus(connectionStatus: SimulatedReaderState['connectionStatus']): void {
  change({ connectionStatus });
  tell((to) => to.onDidChangeConnectionStatus?.(connectionStatus));
}

export function setPaymentStatus(paymentStatus: SimulatedReaderState['paymentStatus']): void {
  change({ paymentStatus });
  tell((to) => to.onDidChangePaymentStatus?.(paymentStatus));
}

export function toFailure(reason: unknown): DeviceFailure {
  if (!(reason instanceof Error)) return { message: String(reason) };
  const code = 'code' in reason && typeof reason.code === 'string' ? reason.code : undefined;
  return { code, message: reason.message };
}
