import { messageOf } from '../../app/shared/fields';
import { readCents } from '../../app/shared/numbers';
import type { PaymentIntentResult, StripeTerminal, ReaderDisplayCart } from '../../platform/readerRecords';
import { NOT_INITIALIZED, soon, withoutFailing } from './failures';
import { isSmartScreenReader } from './readerRules';
import { ensureSdkInitialized, readySdk } from './sdk';
import type { ReaderOutcome, TerminalOperations } from './types';
import { show, shown } from './view';

async function withSdk(pay: (sdk: StripeTerminal) => Promise<PaymentIntentResult>) {
  let sdk: StripeTerminal;
  try {
    sdk = await ensureSdkInitialized();
  } catch (failure) {
    return { error: { message: messageOf(failure) || NOT_INITIALIZED } };
  }
  return pay(sdk);
}

export const retrievePaymentIntent: TerminalOperations['retrievePaymentIntent'] = (clientSecret) =>
  withSdk((sdk) => sdk.retrievePaymentIntent(clientSecret));

export const collectPaymentMethod: TerminalOperations['collectPaymentMethod'] = (params) =>
  withSdk((sdk) => sdk.collectPaymentMethod(params));

export const processPaymentIntent: TerminalOperations['processPaymentIntent'] = (params) =>
  withSdk((sdk) => sdk.processPaymentIntent(params));

export async function cancelCollectPaymentMethod(): Promise<ReaderOutcome> {
  show({ terminalDisplayMessage: '' });
  const sdk = readySdk();
  return sdk ? soon(sdk.cancelCollectPaymentMethod()) : {};
}

export const clearCachedCredentials = () => withoutFailing(readySdk()?.clearCachedCredentials());

/** The library, while a reader that shows carts is connected. */
function screenSdk(): StripeTerminal | null {
  const { connectionStatus, connectedReader } = shown();
  return connectionStatus === 'connected' && isSmartScreenReader(connectedReader) ? readySdk() : null;
}

export async function setReaderDisplay(cart: ReaderDisplayCart): Promise<ReaderOutcome> {
  const sdk = screenSdk();
  if (!sdk) return { skipped: true };
  const { currency, tax, total, lineItems } = cart;
  return withoutFailing(
    sdk.setReaderDisplay({
      currency: (currency || 'usd').toLowerCase(),
      tax: readCents(tax),
      total: readCents(total),
      lineItems,
    }),
  );
}

export async function clearReaderDisplay(): Promise<ReaderOutcome> {
  const sdk = screenSdk();
  return sdk ? withoutFailing(sdk.clearReaderDisplay()) : { skipped: true };
}
