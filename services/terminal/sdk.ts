import type { StripeTerminal } from '../../platform/readerRecords';
import { toError } from './failures';

let sdk: StripeTerminal | null = null;
let initialization: Promise<StripeTerminal> | null = null;

/** The component that uses the reader's library lends it to everything here. */
export function lendSdk(next: StripeTerminal): void {
  sdk = next;
}

/** The reader's library, once it is initialised. */
export const readySdk = (): StripeTerminal | null => (sdk?.getIsInitialized() ? sdk : null);

/** Initialises the library unless it is; callers at the same time share one attempt. */
export async function ensureSdkInitialized(): Promise<StripeTerminal> {
  const ready = readySdk();
  if (ready) return ready;
  initialization ??= initialize().finally(() => {
    initialization = null;
  });
  return initialization;
}

async function initialize(): Promise<StripeTerminal> {
  const answer = await sdk?.initialize();
  if (answer?.error) throw toError(answer.error);
  const ready = readySdk();
  if (!ready) throw new Error('Stripe Terminal SDK failed to initialize.');
  return ready;
}
