export const FEE_PAYERS = Object.freeze({ MERCHANT: 'merchant', CUSTOMER: 'customer' });
export type FeePayer = (typeof FEE_PAYERS)[keyof typeof FEE_PAYERS];

/** A business's fee settings, under the names of its row's columns; percents as in 2.9 for 2.9 %. */
export interface BusinessFeeConfig {
  processing_fee_payer: FeePayer;
  service_fee_payer: FeePayer;
  processing_fee_percent: number;
  processing_fee_fixed_cents: number;
  pos_processing_fee_percent: number;
  pos_processing_fee_fixed_cents: number;
  keyed_in_processing_fee_percent: number;
  keyed_in_processing_fee_fixed_cents: number;
  foreign_card_surcharge_percent: number;
  foreign_card_fee_payer: FeePayer;
  restaurant_order_fee_cents: number;
  online_customer_service_fee_cents: number;
  pos_customer_service_fee_cents: number;
}

/** What a customer pays on top of one charge's base amount, and how it came about. */
export interface CustomerFeePassThrough {
  customerServiceFeeCents: number;
  customerProcessingFeeCents: number;
  keyedInPlatformFeeCents: number;
  restaurantPlatformFeeCents: number;
  totalPlatformFeeCents: number;
  processingFeePayer: FeePayer;
  serviceFeePayer: FeePayer;
  appliedProcessingPercent: number;
  appliedProcessingFixedCents: number;
  foreignSurchargePercent: number;
  isInternationalCard: boolean;
  isCash: boolean;
  isOnline: boolean;
  isCardPresent: boolean;
  isKeyedIn: boolean;
}
