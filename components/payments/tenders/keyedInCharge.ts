import { CARD_ENTRY_APP } from '../../../app/context/StripeContext';
import { invokePaymentIntent } from '../../../app/data/payments/functions';
import type { Location, Merchant } from '../../../app/data/types';
import { translate } from '../../../app/i18n/translate';
import type { KeyedInCardEntry } from '../../../app/services/checkout/paying/entries';
import { type BusinessFeeConfig, FEE_PAYERS } from '../../../app/shared/feeConfig';
import { isUsableStripeAccountId } from '../../../app/shared/processorAccounts';
import { PAYMENT_METHODS } from '../../../app/shared/vocab';
import {
  type CardPaymentResult,
  confirmCardPayment,
  createCardPaymentMethod,
  setUpCardEntry,
} from '../../../platform/cardEntry';
import { type CardAmounts, computeCardAmounts, tenderAmounts } from './cardAmounts';
import type { Charge } from './charge';
import { findPaidAccount, intentIdIn } from './paidAccount';

export interface KeyedInCharge {
  charge: Charge;
  activeRestaurant: Location | null;
  cachedMerchant?: Merchant | null;
  /** The account that the card field is set up for. */
  currentStripeAccountId?: string | null;
  setStripeAccountId?: (accountId: string) => void;
  publishableKey: string;
  feeConfig: BusinessFeeConfig;
  includeServiceFee: boolean;
  amounts: CardAmounts;
  isPartialPayment: boolean;
  /** Told what the card is charged in the end: a foreign one may cost more. */
  onAmounts: (amounts: CardAmounts) => void;
  onConfirming: () => void;
}

/** Holds the amount on the card in the field. The money is taken when the order is completed. */
export async function executeKeyedInPaymentFlow(input: KeyedInCharge): Promise<KeyedInCardEntry> {
  const { charge, activeRestaurant: location } = input;
  if (!location?.business_id) throw new Error(translate('payments.keyedIn.missingBusinessId'));
  const payee = await charge.after(
    findPaidAccount({
      businessId: location.business_id,
      locationId: location.id,
      merchant: input.cachedMerchant,
      stripeAccountId: input.currentStripeAccountId,
    }),
  );
  const fieldAccount = await charge.after(setUpFor(input, payee.stripeAccountId));
  const card = await charge.after(readCard(input));
  input.onAmounts(card.amounts);

  const { intent, clientSecret } = await createIntent(location, payee, card);
  if (intent.intentId) await charge.open(intent);
  if (!clientSecret.startsWith('pi_')) throw new Error(translate('payments.keyedIn.invalidClientSecret'));

  input.onConfirming();
  await charge.after(setUpFor({ ...input, currentStripeAccountId: fieldAccount }, intent.stripeAccountId));
  const paid = authorised(await charge.after(confirmCardPayment(clientSecret).catch(raiseCrash)));
  return toEntry(card.amounts, input.isPartialPayment, intent, paid);
}

function raiseCrash(reason: unknown): never {
  const error = reason instanceof Error ? reason.message : String(reason);
  throw new Error(translate('payments.keyedIn.stripeSdkError', { error }), { cause: reason });
}

/** A card belongs to the account that its field was set up for. */
async function setUpFor(
  { currentStripeAccountId, setStripeAccountId, publishableKey }: KeyedInCharge,
  stripeAccountId: string,
): Promise<string> {
  if (stripeAccountId !== currentStripeAccountId) {
    setStripeAccountId?.(stripeAccountId);
    await setUpCardEntry({ ...CARD_ENTRY_APP, publishableKey, stripeAccountId }).catch(raiseCrash);
  }
  return stripeAccountId;
}

interface Card {
  id?: string;
  country?: string;
  amounts: CardAmounts;
}

/** Where the customer pays for a foreign card, its country has to be known before the amount is fixed. */
async function readCard({ feeConfig, includeServiceFee, amounts }: KeyedInCharge): Promise<Card> {
  if (feeConfig.foreign_card_fee_payer !== FEE_PAYERS.CUSTOMER) return { amounts };
  const { paymentMethod, error } = await createCardPaymentMethod();
  if (error) throw refusal(error);
  const { id, country } = paymentMethod ?? {};
  const { baseCents } = amounts;
  const method = PAYMENT_METHODS.KEYED_IN;
  return {
    id,
    country,
    amounts: computeCardAmounts({ baseCents, method, feeConfig, includeServiceFee, cardCountry: country }),
  };
}

type Failure = NonNullable<CardPaymentResult['error']>;

const refusal = ({ localizedMessage, message }: Failure) =>
  new Error(localizedMessage || message || translate('payments.keyedIn.stripeConfirmationFailed'));

type Payee = Awaited<ReturnType<typeof findPaidAccount>>;

async function createIntent(location: Location, { merchant, stripeAccountId }: Payee, card: Card) {
  const { totalCents, baseCents, isInternationalCard } = card.amounts;
  const answer = await invokePaymentIntent({
    amount: totalCents,
    base_amount: baseCents,
    business_id: location.business_id,
    location_id: location.id,
    merchant_id: merchant && String(merchant.id),
    payment_type: PAYMENT_METHODS.KEYED_IN,
    source: 'pos',
    capture_method: 'manual',
    stripe_account_id: stripeAccountId,
    ...(card.id && { payment_method_id: card.id }),
    ...(card.country && { card_country: card.country }),
    ...(isInternationalCard && { is_international_card: true }),
  });
  if (!answer) throw new Error(translate('payments.keyedIn.invalidBackendResponse'));
  const { client_secret: clientSecret = '', stripe_account_id: named } = answer;
  const intent = {
    intentId: answer.intent_id || intentIdIn(clientSecret),
    stripeAccountId: isUsableStripeAccountId(named) ? named.trim() : stripeAccountId,
    amountCents: totalCents,
    businessId: location.business_id,
  };
  return { intent, clientSecret };
}

type Paid = NonNullable<CardPaymentResult['paymentIntent']>;

function authorised({ paymentIntent, error }: CardPaymentResult): Paid {
  if (error) throw refusal(error);
  const status = paymentIntent?.status ?? '';
  if (paymentIntent && (status === 'Succeeded' || status === 'RequiresCapture')) return paymentIntent;
  throw new Error(translate('payments.keyedIn.notAuthorizedStatus', { status }));
}

type Intent = Awaited<ReturnType<typeof createIntent>>['intent'];

function toEntry(amounts: CardAmounts, isPartial: boolean, intent: Intent, paid: Paid): KeyedInCardEntry {
  return {
    ...tenderAmounts(amounts, amounts.totalCents),
    method: PAYMENT_METHODS.KEYED_IN,
    methodLabel: 'Stripe Keyed-In',
    isPartial,
    cardBrand: paid.cardBrand || 'unknown',
    last4: paid.last4 || '****',
    intent_id: paid.id || intent.intentId,
    stripeAccountId: intent.stripeAccountId,
  };
}
