/*
 * Works out what a customer pays on top of a charge: a service fee and a processing fee, each
 * passed on only if the business's settings name the customer as its payer. The settings and the
 * payment are normalized first, then the channel picks the rates and the platform fees. The
 * service fee has to be known before the processing fee, which is charged on the base plus that
 * service fee. Cash and an empty base bring no fees.
 */
import {
  type BusinessFeeConfig,
  FEE_PAYERS,
  type FeePayer,
  normalizeBusinessFeeConfig,
  PLATFORM_FEE_CENTS,
} from './feeConfig';
import { type NumberLike, readCents } from './numbers';
import { isForeignCard, type Payment, type PaymentChannel, readPaymentChannel } from './paymentChannel';

/** What a customer pays on top of one charge's base amount, and how it came about. */
export interface CustomerFeePassThrough {
  customerServiceFeeCents: number;
  customerProcessingFeeCents: number;
  keyedInPlatformFeeCents: number;
  restaurantPlatformFeeCents: number;
  totalPlatformFeeCents: number;
  processingFeePayer: FeePayer;
  serviceFeePayer: FeePayer;
  /**
   * The rate including any surcharge, before the cap. It is filled in even when the restaurant
   * bears the fee, so it can't be used to recompute the customer's amount.
   */
  appliedProcessingPercent: number;
  appliedProcessingFixedCents: number;
  foreignSurchargePercent: number;
  isInternationalCard: boolean;
  isCash: boolean;
  isOnline: boolean;
  isCardPresent: boolean;
  isKeyedIn: boolean;
}

export interface CustomerFeeInput extends Payment {
  baseCents?: NumberLike;
  /** A business's row, or its normalized settings. */
  businessFeeConfig?: object | null;
  /**
   * Leaving this out or passing null keeps the cap; only an explicit false lifts it.
   */
  enforce4PctCap?: boolean;
}

/**
 * A share of the charged amount, not a percent figure like the rates in the settings.
 */
const CAP = 0.04;

function ratesOf(
  channel: PaymentChannel,
  config: BusinessFeeConfig,
): { percent: number; fixedCents: number } {
  // The channels are tested in turn, and whatever is neither cash, card-present nor keyed in gets
  // the online rates.
  if (channel.isCash) return { percent: 0, fixedCents: 0 };
  if (channel.isCardPresent) {
    return { percent: config.pos_processing_fee_percent, fixedCents: config.pos_processing_fee_fixed_cents };
  }
  if (channel.isKeyedIn) {
    return {
      percent: config.keyed_in_processing_fee_percent,
      fixedCents: config.keyed_in_processing_fee_fixed_cents,
    };
  }
  return { percent: config.processing_fee_percent, fixedCents: config.processing_fee_fixed_cents };
}

function platformFeesOf(channel: PaymentChannel, config: BusinessFeeConfig) {
  // The platform's own fee is the floor: a business can set a higher online fee, but a lower one
  // has no effect.
  const onlineFeeCents = channel.isOnline
    ? Math.max(PLATFORM_FEE_CENTS.ONLINE_CUSTOMER_SERVICE_FEE, config.online_customer_service_fee_cents)
    : 0;
  const restaurantCents = config.restaurant_order_fee_cents;
  const totalCents = restaurantCents + onlineFeeCents;
  // Online the customer is asked for the whole total, the restaurant's part included. Elsewhere
  // the amount is a setting of its own that does not enter totalCents.
  const customerCents = channel.isOnline ? totalCents : config.pos_customer_service_fee_cents;
  return {
    restaurantCents,
    totalCents,
    customerCents: config.service_fee_payer === FEE_PAYERS.CUSTOMER ? customerCents : 0,
  };
}
const NO_PLATFORM_FEES: ReturnType<typeof platformFeesOf> = {
  restaurantCents: 0,
  totalCents: 0,
  customerCents: 0,
};

export function calculateCustomerFeePassThrough(input?: CustomerFeeInput | null): CustomerFeePassThrough {
  const config = normalizeBusinessFeeConfig(input?.businessFeeConfig);
  const baseCents = readCents(input?.baseCents);
  const channel = readPaymentChannel(input ?? {});
  const hasFees = !channel.isCash && baseCents > 0;

  const isInternationalCard = !channel.isCash && isForeignCard(input ?? {});
  // The surcharge needs a foreign card that is not physically present and a business that passes
  // it on. Otherwise it is 0 and the plain channel rate applies.
  const paysSurcharge =
    isInternationalCard && !channel.isCardPresent && config.foreign_card_fee_payer === FEE_PAYERS.CUSTOMER;
  const surchargePercent = paysSurcharge ? config.foreign_card_surcharge_percent : 0;

  const rates = ratesOf(channel, config);
  // Two decimals are kept, which removes the noise of adding binary fractions.
  const percent = Math.round((rates.percent + surchargePercent) * 100) / 100;
  const platformFees = hasFees ? platformFeesOf(channel, config) : NO_PLATFORM_FEES;

  let processingFeeCents = 0;
  if (hasFees && config.processing_fee_payer === FEE_PAYERS.CUSTOMER) {
    const chargedCents = baseCents + platformFees.customerCents;
    const feeCents = Math.round(chargedCents * (percent / 100)) + rates.fixedCents;
    // The cap covers the fixed cents too. With 2000 charged at 2.9% plus 30 cents the fee would be
    // 58 + 30 = 88, and the cap of 80 wins.
    const capCents = input?.enforce4PctCap === false ? Infinity : Math.round(chargedCents * CAP);
    processingFeeCents = Math.min(feeCents, capCents);
  }

  return {
    customerServiceFeeCents: platformFees.customerCents,
    customerProcessingFeeCents: processingFeeCents,
    keyedInPlatformFeeCents: 0,
    restaurantPlatformFeeCents: platformFees.restaurantCents,
    totalPlatformFeeCents: platformFees.totalCents,
    processingFeePayer: config.processing_fee_payer,
    serviceFeePayer: config.service_fee_payer,
    appliedProcessingPercent: percent,
    appliedProcessingFixedCents: rates.fixedCents,
    foreignSurchargePercent: surchargePercent,
    isInternationalCard,
    ...channel,
  };
}
