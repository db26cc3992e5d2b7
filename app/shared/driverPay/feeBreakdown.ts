/*
 * Splits one customer payment into the processor's fee, the system's fee and the merchant's net.
 * For both fees a reported amount takes precedence, and an estimate from the default rates of the
 * channel stands in where none is known. The foreign part is then derived from the processor's
 * fee, as what exceeds the ordinary fee for the same channel. Cash and zero amounts get no
 * estimated fees.
 */
import { DEFAULT_PROCESSING_RATES, FOREIGN_CARD_SURCHARGE_PERCENT, PLATFORM_FEE_CENTS } from '../feeConfig';
import { type NumberLike, readCents, readNumber } from '../numbers';
import { isForeignCard, type Payment, type PaymentChannel, readPaymentChannel } from '../paymentChannel';

/**
 * A ceiling in percent, applied to whatever surcharge the caller passes.
 */
const MAX_FOREIGN_SURCHARGE_PERCENT = 3;

export interface PaymentForFees extends Payment {
  amountCents?: NumberLike;
  /** Null while the processor has not reported its fee. */
  stripeFeeCents?: NumberLike;
  platformFeeCents?: NumberLike;
  restaurantFeeCents?: NumberLike;
  onlineCustomerFeeCents?: NumberLike;
  foreignSurchargePercent?: NumberLike;
}

interface ChannelRate {
  percent: number;
  fixedCents: number;
}

/**
 * Tells "not reported" from "reported as nothing": 0 is a known fee and suppresses the estimate,
 * while null, an empty string or unreadable text leads to one.
 */
const isKnown = (fee: NumberLike) => fee != null && fee !== '' && Number.isFinite(readNumber(fee));

function channelRate({ isCardPresent, isKeyedIn }: PaymentChannel): ChannelRate {
  const rates = DEFAULT_PROCESSING_RATES;
  if (isCardPresent) return { percent: rates.POS_PERCENT, fixedCents: rates.POS_FIXED_CENTS };
  if (isKeyedIn) return { percent: rates.KEYED_IN_PERCENT, fixedCents: rates.KEYED_IN_FIXED_CENTS };
  return { percent: rates.ONLINE_PERCENT, fixedCents: rates.ONLINE_FIXED_CENTS };
}

/**
 * Keeps the surcharge between 0 and the ceiling: 7 becomes 3, and a negative or unreadable value
 * becomes 0.
 */
function surchargePercent(value: NumberLike) {
  const percent = readNumber(value);
  return Number.isFinite(percent) ? Math.min(MAX_FOREIGN_SURCHARGE_PERCENT, Math.max(0, percent)) : 0;
}

/**
 * How one customer payment splits into the processor's fee, the system's fee and what the merchant keeps.
 *
 * @public For other programs; nothing here uses it.
 */
export function calculateTransactionFeeBreakdown({
  amountCents = 0,
  stripeFeeCents: reportedStripeFee = null,
  platformFeeCents: reportedPlatformFee = null,
  restaurantFeeCents = PLATFORM_FEE_CENTS.RESTAURANT_ORDER_FEE,
  onlineCustomerFeeCents = PLATFORM_FEE_CENTS.ONLINE_CUSTOMER_SERVICE_FEE,
  foreignSurchargePercent = FOREIGN_CARD_SURCHARGE_PERCENT,
  ...payment
}: PaymentForFees = {}) {
  const grossAmountCents = readCents(amountCents);
  const channel = readPaymentChannel(payment);
  const { isCash, isOnline } = channel;
  const isInternationalCard = !isCash && isForeignCard(payment);
  // Switches off the estimates only. Fees that were reported still count, even for cash.
  const isFree = isCash || grossAmountCents === 0;

  const restaurantFee = readCents(restaurantFeeCents);
  const ordinaryFee = isFree ? 0 : restaurantFee + (isOnline ? readCents(onlineCustomerFeeCents) : 0);
  // A reported fee replaces the sum of both parts; it is not added to them.
  const ourFeeCents = isKnown(reportedPlatformFee) ? readCents(reportedPlatformFee) : ordinaryFee;
  // Limited to the fee itself, so the customer's portion, which is the rest, can't turn negative.
  // With a fee of 35 and a restaurant part of 15, the customer's is 20. Cash is not split,
  // although ourFeeCents may be above 0.
  const restaurantFeePortionCents = isCash ? 0 : Math.min(ourFeeCents, restaurantFee);

  const { percent, fixedCents } = channelRate(channel);
  // Called with the surcharge for the estimate and with 0 for the ordinary fee, so both share the
  // same rounding and fixed cents and their difference is the surcharge alone.
  const processingFee = (extraPercent: number) =>
    Math.round((grossAmountCents * (percent + extraPercent)) / 100) + fixedCents;
  const isReported = isKnown(reportedStripeFee);
  const estimatedFee = isFree
    ? 0
    : processingFee(isInternationalCard ? surchargePercent(foreignSurchargePercent) : 0);
  const stripeFeeCents = isReported ? readCents(reportedStripeFee) : estimatedFee;

  // The net amount below stops at 0 when the fees exceed the payment, so net plus fees need not
  // equal the gross.
  const totalFeeCents = stripeFeeCents + ourFeeCents;
  return {
    grossAmountCents,
    stripeFeeCents,
    ourFeeCents,
    restaurantFeePortionCents,
    customerServiceFeePortionCents: isCash ? 0 : ourFeeCents - restaurantFeePortionCents,
    totalFeeCents,
    netAmountCents: Math.max(0, grossAmountCents - totalFeeCents),
    isCash,
    isOnline,
    isEstimatedStripeFee: !isReported && !isFree,
    isInternationalCard,
    estimatedForeignFeeCents:
      isInternationalCard && grossAmountCents > 0 ? Math.max(0, stripeFeeCents - processingFee(0)) : 0,
  };
}
