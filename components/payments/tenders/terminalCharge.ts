import { invokeTerminalIntent } from '../../../app/data/payments/functions';
import type { Merchant } from '../../../app/data/types';
import { translate } from '../../../app/i18n/translate';
import type { ReaderCardEntry } from '../../../app/services/checkout/paying/entries';
import { readCents } from '../../../app/shared/numbers';
import { PAYMENT_METHODS } from '../../../app/shared/vocab';
import type { TranslationKey } from '../../../locales/types';
import {
  type PaymentIntentResult,
  presentedCard,
  type ReaderPaymentIntent,
} from '../../../platform/readerRecords';
import { buildReaderDisplayCart, type ReaderCart } from '../../../services/terminal/displayCart';
import {
  buildCollectPaymentMethodParams,
  extractTerminalTipCents,
} from '../../../services/terminal/readerRules';
import type { TerminalContextValue } from '../../../services/terminal/types';
import { type CardAmounts, tenderAmounts } from './cardAmounts';
import type { Charge } from './charge';
import { findPaidAccount, intentIdIn } from './paidAccount';

export interface TerminalCharge {
  charge: Charge;
  amounts: CardAmounts;
  businessId: number;
  locationId: number | null;
  merchant?: Merchant | null;
  stripeAccountId?: string | null;
  reader: Pick<
    TerminalContextValue,
    | 'connectedReader'
    | 'hasReaderScreen'
    | 'setReaderDisplay'
    | 'retrievePaymentIntent'
    | 'collectPaymentMethod'
    | 'processPaymentIntent'
  >;
  readerCart?: ReaderCart | null;
  tipEligibleAmountCents?: number | null;
  skipTipping: boolean;
  /** Tells staff which step has begun. */
  onStep: (step: TranslationKey) => void;
  /** What staff read while the customer is asked for the card. */
  collectStep: TranslationKey;
}

const AUTHORISED = new Set(['succeeded', 'requiresCapture', 'requires_capture']);

/** Charges the whole amount on the reader: creates the payment, asks the customer for the card, and has it charged. */
export async function runTerminalChargeFlow(input: TerminalCharge): Promise<ReaderCardEntry> {
  const { charge, amounts, reader, onStep } = input;
  const intent = await openIntent(input);
  if (reader.hasReaderScreen) {
    // The customer can pay without seeing the order.
    await charge.after(reader.setReaderDisplay(toDisplayCart(input)).catch(() => {}));
  }

  onStep('payments.card.retrievingIntent');
  const retrieved = await charge.after(reader.retrievePaymentIntent(intent.clientSecret));
  const paymentIntent = intentOf(retrieved, 'payments.card.retrieveIntentFailed');

  onStep(input.collectStep);
  const { tipEligibleAmountCents, skipTipping } = input;
  const params = buildCollectPaymentMethodParams({
    paymentIntent,
    connectedReader: reader.connectedReader,
    totalChargeCents: amounts.totalCents,
    tipEligibleAmountCents,
    skipTipping,
  });
  const collected = intentOf(await charge.after(reader.collectPaymentMethod(params)));

  onStep('payments.card.processingPayment');
  const processed = intentOf(await charge.after(reader.processPaymentIntent({ paymentIntent: collected })));
  const { status = '' } = processed;
  if (!AUTHORISED.has(status)) throw new Error(translate('payments.errors.notFullyAuthorized', { status }));
  return toEntry(amounts, intent, processed, collected);
}

function intentOf(
  { paymentIntent, error }: PaymentIntentResult,
  otherwise?: TranslationKey,
): ReaderPaymentIntent {
  if (paymentIntent && !error) return paymentIntent;
  throw new Error(error?.message || (otherwise && translate(otherwise)));
}

interface OpenedIntent {
  clientSecret: string;
  intentId: string;
  stripeAccountId: string;
}

async function openIntent(input: TerminalCharge): Promise<OpenedIntent> {
  const { charge, amounts, businessId, locationId } = input;
  const account = await charge.after(findPaidAccount(input));
  if (amounts.baseCents <= 0) throw new Error(translate('payments.errors.amountMustBePositive'));
  const answer = await invokeTerminalIntent({
    amount: amounts.totalCents,
    base_amount: amounts.baseCents,
    business_id: businessId,
    location_id: locationId,
    merchant_id: account.merchant ? String(account.merchant.id) : null,
    payment_type: 'card_present',
  });
  const clientSecret = answer?.client_secret;
  if (!clientSecret) throw new Error(translate('payments.card.missingClientSecret'));
  const intentId = answer.intent_id || intentIdIn(clientSecret);
  const stripeAccountId = answer.stripe_account_id || account.stripeAccountId;
  await charge.open({ intentId, stripeAccountId, amountCents: amounts.totalCents, businessId });
  return { clientSecret, intentId, stripeAccountId };
}

function toDisplayCart({ readerCart, amounts }: TerminalCharge) {
  return buildReaderDisplayCart({
    items: readerCart?.items,
    taxCents: readerCart?.taxCents,
    deliveryFeeCents: readerCart?.deliveryFeeCents,
    serviceFeeCents: readCents(readerCart?.serviceFeeCents) + amounts.serviceFeeCents,
    processingFeeCents: amounts.processingFeeCents,
    totalCents: amounts.totalCents,
  });
}

function toEntry(
  amounts: CardAmounts,
  { intentId, stripeAccountId }: OpenedIntent,
  processedIntent: ReaderPaymentIntent,
  collectedIntent: ReaderPaymentIntent,
): ReaderCardEntry {
  const { tipCents, finalChargedCents } = extractTerminalTipCents({
    processedIntent,
    collectedIntent,
    preTipChargeCents: amounts.totalCents,
  });
  const { brand, last4 } = presentedCard(processedIntent);
  return {
    ...tenderAmounts(amounts, finalChargedCents),
    method: PAYMENT_METHODS.CARD_PRESENT,
    methodLabel: 'Stripe Terminal',
    tipCents,
    tip: tipCents / 100,
    cardBrand: brand || 'unknown',
    last4: last4 || '****',
    cardType: 'credit',
    isPartial: false,
    intent_id: processedIntent.id || intentId,
    stripeAccountId,
  };
}
