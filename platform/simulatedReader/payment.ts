import { asRecord, askLocalBackend } from '../localBackend';
import type {
  CollectParams,
  PaymentIntentResult,
  ReaderDisplayCart,
  ReaderPaymentIntent,
  StripeTerminal,
} from '../readerRecords';
import { change, current, type Prompt, setPaymentStatus, tell, type TestCard, toFailure } from './state';

const RESULT_SHOWN_MS = 2_500;
const CAN_ASK_FOR_TIPS = new Set(['wisePosE', 'wisePad3']);

/** Ends the running collection; absent between two. */
let cancelCollection: (() => void) | null = null;

export function stopCollecting(): void {
  cancelCollection?.();
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : undefined);
const centsOf = (value: unknown) => (typeof value === 'number' ? value : 0);

/** From the processor's own form to that of the reader's library. */
function toIntent(answer: Record<string, unknown>): ReaderPaymentIntent {
  const intent = asRecord(answer['payment_intent']);
  const tip = centsOf(asRecord(asRecord(intent['amount_details'])['tip'])['amount']);
  const card = asRecord(asRecord(intent['payment_method'])['card_present']);
  return {
    id: textOf(intent['id']),
    status: textOf(intent['status'])?.replaceAll(/_(\w)/g, (_, letter: string) => letter.toUpperCase()),
    clientSecret: textOf(intent['client_secret']),
    amount: centsOf(intent['amount']),
    amountCapturable: centsOf(intent['amount_capturable']),
    amountReceived: centsOf(intent['amount_received']),
    amountTip: tip,
    amountDetails: { tip: { amount: tip } },
    paymentMethod: {
      cardPresentDetails: { brand: textOf(card['brand']), last4: textOf(card['last4']) },
    },
  };
}

const ask = async (path: string, body: object) => toIntent(await askLocalBackend(path, body));

async function retrievePaymentIntent(clientSecret: string): Promise<PaymentIntentResult> {
  try {
    // Forgets a card that an earlier try may have left, and answers with the payment as it stands.
    const intent = await ask('/local/reader/cancel', { client_secret: clientSecret });
    return { paymentIntent: { ...intent, clientSecret } };
  } catch (error) {
    return { error: toFailure(error) };
  }
}

/** Readers ask for a tip only where the processor was told to let them. */
async function asksForTips({ paymentIntent, skipTipping }: CollectParams): Promise<boolean> {
  if (skipTipping !== false || !CAN_ASK_FOR_TIPS.has(current().reader?.deviceType ?? '')) return false;
  const { clientSecret: client_secret } = paymentIntent;
  return (await askLocalBackend('/local/reader/settings', { client_secret }))['asks_for_tips'] === true;
}

async function askCustomer(params: CollectParams, canceled: Promise<never>): Promise<ReaderPaymentIntent> {
  const question = <T>(toPrompt: (answer: (value: T) => void) => Prompt) =>
    Promise.race([canceled, new Promise<T>((answer) => change({ prompt: toPrompt(answer) }))]);

  const { paymentIntent, tipEligibleAmount } = params;
  const baseCents = tipEligibleAmount ?? paymentIntent.amount;
  const tipCents = (await Promise.race([canceled, asksForTips(params)]))
    ? await question<number>((answer) => ({ step: 'tip', baseCents, answer }))
    : 0;

  tell((to) => to.onDidRequestReaderDisplayMessage?.('Insert, tap or swipe card'));
  const amountCents = paymentIntent.amount + tipCents;
  const card = await question<TestCard>((answer) => ({ step: 'card', amountCents, answer }));

  change({ prompt: { step: 'wait', text: 'Reading card ...' } });
  const collected = ask('/local/reader/collect', {
    client_secret: paymentIntent.clientSecret,
    tip_cents: tipCents,
    card,
  });
  return Promise.race([canceled, collected]);
}

async function collectPaymentMethod(params: CollectParams): Promise<PaymentIntentResult> {
  if (!current().reader) return { error: { code: 'NOT_CONNECTED', message: 'No reader is connected.' } };
  if (cancelCollection) return { error: { code: 'READER_BUSY', message: 'The reader is busy.' } };
  const { clientSecret } = params.paymentIntent;
  const canceled = new Promise<never>((_, reject) => {
    cancelCollection = () =>
      reject(Object.assign(new Error('The payment was canceled.'), { code: 'CANCELED' }));
  });
  setPaymentStatus('waitingForInput');
  try {
    return { paymentIntent: { ...(await askCustomer(params, canceled)), clientSecret } };
  } catch (error) {
    change({ prompt: null });
    setPaymentStatus(current().reader ? 'ready' : 'notReady');
    return { error: toFailure(error) };
  } finally {
    cancelCollection = null;
  }
}

function showResult(isApproved: boolean, text: string): void {
  const prompt: Prompt = { step: 'result', isApproved, text };
  change({ prompt });
  setTimeout(() => {
    if (current().prompt === prompt) change({ prompt: null });
  }, RESULT_SHOWN_MS);
}

const processPaymentIntent: StripeTerminal['processPaymentIntent'] = async ({ paymentIntent }) => {
  setPaymentStatus('processing');
  change({ prompt: { step: 'wait', text: 'Processing ...' } });
  try {
    const paid = await ask('/local/reader/confirm', { client_secret: paymentIntent.clientSecret });
    showResult(true, 'Approved. Thank you!');
    return { paymentIntent: paid };
  } catch (error) {
    const failure = toFailure(error);
    showResult(false, failure.message);
    return { error: failure };
  } finally {
    setPaymentStatus('ready');
  }
};

async function cancelCollectPaymentMethod() {
  if (!cancelCollection) return { error: { code: 'CANCEL_FAILED', message: 'There is nothing to cancel.' } };
  cancelCollection();
  return {};
}

export const operations = {
  retrievePaymentIntent,
  collectPaymentMethod,
  processPaymentIntent,
  cancelCollectPaymentMethod,
  async setReaderDisplay(cart: ReaderDisplayCart) {
    change({ cart });
    return {};
  },
  async clearReaderDisplay() {
    change({ cart: null });
    return {};
  },
};
