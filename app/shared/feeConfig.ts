/*
 * Holds the default fees and card rates, and turns whatever a business's row contains into a
 * complete fee config. Platform cents and processing rates feed one frozen default config. The
 * normalizer then reads one setting at a time: a usable value is cleaned and kept within limits,
 * an unusable one gives way to the default of the same name. One bad column therefore leaves the
 * others alone, and the result has a value for each setting.
 */
import { comparable, isRecord } from './fields';
import { readNumber } from './numbers';

export const PLATFORM_FEE_CENTS = Object.freeze({
  RESTAURANT_ORDER_FEE: 0,
  ONLINE_CUSTOMER_SERVICE_FEE: 20,
  WEB_TOTAL_APPLICATION_FEE: 20,
  POS_CARD_APPLICATION_FEE: 0,
  CASH_APPLICATION_FEE: 0,
});

/** @public For other programs; nothing here uses it. */
export const SERVICE_FEE_CENTS = Object.freeze({
  WEB: PLATFORM_FEE_CENTS.ONLINE_CUSTOMER_SERVICE_FEE,
  POS_CARD: PLATFORM_FEE_CENTS.POS_CARD_APPLICATION_FEE,
  POS_CASH: PLATFORM_FEE_CENTS.CASH_APPLICATION_FEE,
});

/** Percents as in 2.9 for 2.9 %. */
export const DEFAULT_PROCESSING_RATES = Object.freeze({
  ONLINE_PERCENT: 2.9,
  ONLINE_FIXED_CENTS: 30,
  POS_PERCENT: 2.7,
  POS_FIXED_CENTS: 10,
  KEYED_IN_PERCENT: 3.5,
  KEYED_IN_FIXED_CENTS: 30,
  FOREIGN_SURCHARGE_PERCENT: 1.5,
});
/** @public For other programs; nothing here uses it. */
export const KEYED_IN_PLATFORM_FEE_PERCENT = 0;
export const FOREIGN_CARD_SURCHARGE_PERCENT = DEFAULT_PROCESSING_RATES.FOREIGN_SURCHARGE_PERCENT;

/**
 * The values are in lower case because `payer` compares them with text that `comparable` has
 * lowered; a value with capitals here would never match.
 */
export const FEE_PAYERS = Object.freeze({ MERCHANT: 'merchant', CUSTOMER: 'customer' });
export type FeePayer = (typeof FEE_PAYERS)[keyof typeof FEE_PAYERS];

/** A business's fee settings, under the names of its row's columns. */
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

/**
 * Defaults are handed out as they stand, without passing the limits below, so a new one has to fit
 * its range by itself: 3.5 percent is under the maximum of 4, 30 cents under 100.
 */
export const DEFAULT_BUSINESS_FEE_CONFIG: Readonly<BusinessFeeConfig> = Object.freeze({
  processing_fee_payer: FEE_PAYERS.MERCHANT,
  service_fee_payer: FEE_PAYERS.CUSTOMER,
  processing_fee_percent: DEFAULT_PROCESSING_RATES.ONLINE_PERCENT,
  processing_fee_fixed_cents: DEFAULT_PROCESSING_RATES.ONLINE_FIXED_CENTS,
  pos_processing_fee_percent: DEFAULT_PROCESSING_RATES.POS_PERCENT,
  pos_processing_fee_fixed_cents: DEFAULT_PROCESSING_RATES.POS_FIXED_CENTS,
  keyed_in_processing_fee_percent: DEFAULT_PROCESSING_RATES.KEYED_IN_PERCENT,
  keyed_in_processing_fee_fixed_cents: DEFAULT_PROCESSING_RATES.KEYED_IN_FIXED_CENTS,
  foreign_card_surcharge_percent: DEFAULT_PROCESSING_RATES.FOREIGN_SURCHARGE_PERCENT,
  foreign_card_fee_payer: FEE_PAYERS.MERCHANT,
  restaurant_order_fee_cents: PLATFORM_FEE_CENTS.RESTAURANT_ORDER_FEE,
  online_customer_service_fee_cents: PLATFORM_FEE_CENTS.ONLINE_CUSTOMER_SERVICE_FEE,
  pos_customer_service_fee_cents: PLATFORM_FEE_CENTS.RESTAURANT_ORDER_FEE,
});

const MAX_FIXED_FEE_CENTS = 100;
const MAX_SERVICE_FEE_CENTS = 500;

/**
 * The names of the settings whose type fits `Value`: each field maps to its own name or to
 * `never`, and the lookup at the end joins what is left into a union. `FieldOf<number>` thus
 * leaves out the three payer fields, so asking `percent` for one doesn't compile.
 */
type FieldOf<Value> = {
  [Field in keyof BusinessFeeConfig]: BusinessFeeConfig[Field] extends Value ? Field : never;
}[keyof BusinessFeeConfig];

/** A business's row, or any part of one, with each setting in its range and defaults for what is missing. */
export function normalizeBusinessFeeConfig(business: unknown = null): BusinessFeeConfig {
  const row = isRecord(business) ? business : {};

  const payer = (field: FieldOf<FeePayer>): FeePayer => {
    const text = comparable(row[field]);
    // ' Customer ' arrives here as 'customer' and is kept; an unknown word such as 'platform'
    // gives the field's default.
    return text === FEE_PAYERS.CUSTOMER || text === FEE_PAYERS.MERCHANT
      ? text
      : DEFAULT_BUSINESS_FEE_CONFIG[field];
  };
  const limited = (field: FieldOf<number>, max: number, steps: number) => {
    const value = row[field];
    // An empty column has to mean the default and not a fee of 0, so null and '' become NaN before
    // `readNumber` sees them.
    const number = value === null || value === '' ? Number.NaN : readNumber(value);
    if (!Number.isFinite(number)) return DEFAULT_BUSINESS_FEE_CONFIG[field];
    // Rounds first, then limits: percents keep two decimals (steps 100), cents become whole (steps
    // 1). With a maximum of 4, 4.004 goes through 400.4 and 400 to 4, 5 is cut to 4, and -1 is
    // raised to 0.
    return Math.min(max, Math.max(0, Math.round(number * steps) / steps));
  };
  const percent = (field: FieldOf<number>, max = 4) => limited(field, max, 100);
  const cents = (field: FieldOf<number>, max: number) => limited(field, max, 1);

  return {
    processing_fee_payer: payer('processing_fee_payer'),
    service_fee_payer: payer('service_fee_payer'),
    processing_fee_percent: percent('processing_fee_percent'),
    processing_fee_fixed_cents: cents('processing_fee_fixed_cents', MAX_FIXED_FEE_CENTS),
    pos_processing_fee_percent: percent('pos_processing_fee_percent'),
    pos_processing_fee_fixed_cents: cents('pos_processing_fee_fixed_cents', MAX_FIXED_FEE_CENTS),
    keyed_in_processing_fee_percent: percent('keyed_in_processing_fee_percent'),
    keyed_in_processing_fee_fixed_cents: cents('keyed_in_processing_fee_fixed_cents', MAX_FIXED_FEE_CENTS),
    foreign_card_surcharge_percent: percent('foreign_card_surcharge_percent', 3),
    foreign_card_fee_payer: payer('foreign_card_fee_payer'),
    restaurant_order_fee_cents: cents('restaurant_order_fee_cents', MAX_SERVICE_FEE_CENTS),
    online_customer_service_fee_cents: cents('online_customer_service_fee_cents', MAX_SERVICE_FEE_CENTS),
    pos_customer_service_fee_cents: cents('pos_customer_service_fee_cents', MAX_SERVICE_FEE_CENTS),
  };
}
