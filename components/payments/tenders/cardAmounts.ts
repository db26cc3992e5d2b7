import type { CardTenderEntry } from '../../../app/services/checkout/paying/entries';
import { calculateCustomerFeePassThrough } from '../../../app/shared/customerFees';
import { type BusinessFeeConfig, FEE_PAYERS } from '../../../app/shared/feeConfig';

/** What a card is charged, before any tip. */
export interface CardAmounts {
  baseCents: number;
  serviceFeeCents: number;
  processingFeeCents: number;
  feeCents: number;
  totalCents: number;
  /** 2.9 for 2.9 %, on base and service fee. */
  processingPercent: number;
  processingFixedCents: number;
  isInternationalCard: boolean;
}

interface Options {
  baseCents: number;
  method: CardTenderEntry['method'];
  feeConfig?: Partial<BusinessFeeConfig> | null;
  /** The customer pays it once, with the first card. */
  includeServiceFee?: boolean;
  /** A code such as "US", as far as it is known before the charge. */
  cardCountry?: string | null;
}

export function computeCardAmounts({
  baseCents,
  method,
  feeConfig,
  includeServiceFee = true,
  cardCountry,
}: Options): CardAmounts {
  const fees = calculateCustomerFeePassThrough({
    baseCents,
    source: 'pos',
    paymentMethod: method,
    // Left out of the rule, not of its result: the processing fee must not exceed 4 % of what this card pays.
    businessFeeConfig: includeServiceFee
      ? feeConfig
      : { ...feeConfig, service_fee_payer: FEE_PAYERS.MERCHANT },
    cardCountry,
  });
  const { customerServiceFeeCents: serviceFeeCents, customerProcessingFeeCents: processingFeeCents } = fees;
  const feeCents = serviceFeeCents + processingFeeCents;
  return {
    baseCents,
    serviceFeeCents,
    processingFeeCents,
    feeCents,
    totalCents: baseCents + feeCents,
    processingPercent: fees.appliedProcessingPercent,
    processingFixedCents: fees.appliedProcessingFixedCents,
    isInternationalCard: fees.isInternationalCard,
  };
}

/** What a tender says about the money; `chargedCents` includes a tip. */
export function tenderAmounts(amounts: CardAmounts, chargedCents: number) {
  const now = new Date();
  return {
    id: now.getTime(),
    timestamp: now.toISOString(),
    amount: amounts.baseCents / 100,
    baseAmountCents: amounts.baseCents,
    amountCents: chargedCents,
    serviceFeeCents: amounts.serviceFeeCents,
    processingFeeCents: amounts.processingFeeCents,
    fee: amounts.feeCents / 100,
    charged_total: chargedCents / 100,
  };
}
