/*
 * Checks how a business's fee settings are read, what a customer pays on top of a price, and which
 * payment accounts and keys are accepted. The fee calculations build on the settings: they name
 * only a few fields, so most expected cents follow from the default rates. The account tests stand
 * alone and work on plain merchant records.
 */
import { describe, expect, it } from 'vitest';
import { calculateCustomerFeePassThrough, type CustomerFeeInput } from './customerFees';
import { DEFAULT_BUSINESS_FEE_CONFIG, normalizeBusinessFeeConfig } from './feeConfig';
import {
  isUsableStripeAccountId,
  isValidStripePublishableKey,
  resolveStripeAccountId,
} from './processorAccounts';

describe('fee settings of a business', () => {
  it.each([null, undefined, 'text', {}, []])('are the defaults for %j', (row) => {
    expect(normalizeBusinessFeeConfig(row)).toEqual(DEFAULT_BUSINESS_FEE_CONFIG);
  });

  // '2.745' is rounded to hundredths as 2.75 and 99.5 cents to 100, while 600 is cut to the
  // maximum of 500. 'high', null and '' fall back to 2.9, and the unknown payer 'platform' to
  // 'customer'.
  it.each([
    ['processing_fee_percent', 5, 4],
    ['processing_fee_percent', -1, 0],
    ['processing_fee_percent', '2.745', 2.75],
    ['processing_fee_percent', 4.004, 4],
    ['processing_fee_percent', 'high', 2.9],
    ['processing_fee_percent', null, 2.9],
    ['processing_fee_percent', '', 2.9],
    ['processing_fee_percent', ' ', 0],
    ['foreign_card_surcharge_percent', 3.5, 3],
    ['pos_processing_fee_fixed_cents', 99.5, 100],
    ['pos_processing_fee_fixed_cents', 150, 100],
    ['pos_customer_service_fee_cents', 600, 500],
    ['processing_fee_payer', ' Customer ', 'customer'],
    ['service_fee_payer', 'platform', 'customer'],
  ])('read %s %j as %j and leave the others alone', (field, value, expected) => {
    expect(normalizeBusinessFeeConfig({ [field]: value })).toEqual({
      ...DEFAULT_BUSINESS_FEE_CONFIG,
      [field]: expected,
    });
  });
});

describe('what the customer pays on top', () => {
  // By default the merchant bears both of these fees, which would make the expected processing fee
  // 0 in each row.
  const customerPays = { processing_fee_payer: 'customer', foreign_card_fee_payer: 'customer' };

  // The last two columns are service fee and processing fee in cents. At the reader, 1000 costs 27
  // + 10 = 37; keyed in it would be 35 + 30 = 65, which the 4 % cap lowers to 40. Online, the
  // service fee counts too: 4 % of 1020 is 40.8, so 41. A foreign keyed-in card adds 1.5 %, which
  // makes 500 + 30 = 530 without the cap; the foreign card at the reader is expected at 270 + 10,
  // without that surcharge.
  it.each<[string, CustomerFeeInput, number, number]>([
    ['a card at the reader', { baseCents: 1000, source: 'pos', paymentMethod: 'card-present' }, 0, 37],
    ['"card" at the counter', { baseCents: 1000, source: 'pos', paymentMethod: 'card' }, 0, 37],
    ['a small keyed-in card, capped', { baseCents: 1000, source: 'pos', paymentMethod: 'keyed-in' }, 0, 40],
    ['a keyed-in card', { baseCents: 10000, source: 'pos', paymentMethod: 'Keyed_In' }, 0, 380],
    ['an online card', { baseCents: 1000 }, 20, 41],
    ['one cent', { baseCents: 1, source: 'pos', paymentMethod: 'keyed-in' }, 0, 0],
    ['nothing', { baseCents: 0 }, 0, 0],
    ['cash', { baseCents: 1000, paymentMethod: 'cash', cardCountry: 'FR' }, 0, 0],
    [
      'a foreign keyed-in card',
      { baseCents: 10000, source: 'pos', paymentMethod: 'keyed-in', cardCountry: 'fr' },
      0,
      400,
    ],
    [
      'a foreign keyed-in card without the cap',
      {
        baseCents: 10000,
        source: 'pos',
        paymentMethod: 'keyed-in',
        cardCountry: 'fr',
        enforce4PctCap: false,
      },
      0,
      530,
    ],
    [
      'a foreign card at the reader',
      { baseCents: 10000, source: 'pos', paymentMethod: 'terminal', isInternationalCard: true },
      0,
      280,
    ],
    [
      'a domestic keyed-in card',
      { baseCents: 10000, source: 'pos', paymentMethod: 'keyed-in', cardCountry: ' us ' },
      0,
      380,
    ],
  ])('%s', (_, input, serviceFee, processingFee) => {
    const fees = calculateCustomerFeePassThrough({ businessFeeConfig: customerPays, ...input });
    expect([fees.customerServiceFeeCents, fees.customerProcessingFeeCents]).toEqual([
      serviceFee,
      processingFee,
    ]);
  });

  it('charges the processing fee on the service fee too', () => {
    const businessFeeConfig = { ...customerPays, pos_customer_service_fee_cents: 50 };
    const input = { baseCents: 1000, source: 'pos', paymentMethod: 'card-present', businessFeeConfig };
    // 2.7 % of 1050 is 28.35, and the 10 fixed cents make it 38.35, rounded to 38; on 1000 alone
    // it would be 37.
    expect(calculateCustomerFeePassThrough(input)).toMatchObject({
      customerServiceFeeCents: 50,
      customerProcessingFeeCents: 38,
    });
  });

  it('leaves fees that the merchant pays out, but tells the rate', () => {
    const businessFeeConfig = { service_fee_payer: 'merchant', restaurant_order_fee_cents: 15 };
    // The 35 cents are the default online service fee of 20 plus the order fee of 15: the
    // platform's total still counts what the merchant pays.
    expect(calculateCustomerFeePassThrough({ baseCents: 1000, businessFeeConfig })).toMatchObject({
      customerServiceFeeCents: 0,
      customerProcessingFeeCents: 0,
      totalPlatformFeeCents: 35,
      appliedProcessingPercent: 2.9,
      appliedProcessingFixedCents: 30,
    });
  });

  it('never goes below the online service fee', () => {
    const businessFeeConfig = { online_customer_service_fee_cents: 0 };
    expect(
      calculateCustomerFeePassThrough({ baseCents: 1000, businessFeeConfig }).customerServiceFeeCents,
    ).toBe(20);
  });

  it('charges nothing without an input', () => {
    expect(calculateCustomerFeePassThrough()).toMatchObject({
      customerServiceFeeCents: 0,
      totalPlatformFeeCents: 0,
    });
  });
});

describe('processor accounts', () => {
  it('takes the first account of the mode', () => {
    const merchant = {
      related_accounts: { test_account_id: ' ', live_account_id: null },
      data: { stripe: { test_account_id: ' acct_T ', account_id: 'acct_L' }, account_id: 'acct_other' },
      stripe_account_id: 'acct_row',
    };
    // The blank id under `related_accounts` is passed over, and ' acct_T ' is trimmed. In live
    // mode, `data.stripe.account_id` wins over the ids in `data` and in the row itself.
    expect(resolveStripeAccountId(merchant, true)).toBe('acct_T');
    expect(resolveStripeAccountId(merchant)).toBe('acct_L');
    expect(resolveStripeAccountId(null)).toBeNull();
  });

  it('never charges live money to a test account', () => {
    const merchant = { data: { test_account_id: 'acct_T', stripe_account_id: 'acct_T' } };
    expect(resolveStripeAccountId(merchant, true)).toBe('acct_T');
    // The same id is also listed as the test account, so live mode gives null instead of the id in
    // the general field.
    expect(resolveStripeAccountId(merchant)).toBeNull();
  });

  it('tells real account ids and keys from others', () => {
    expect(
      [' acct_1A ', 'acct_test_1', 'acct_demo_1', 'cus_1', '', null].map(isUsableStripeAccountId),
    ).toEqual([true, false, false, false, false, false]);
    expect(isValidStripePublishableKey(' pk_live_1')).toBe(true);
    expect(isValidStripePublishableKey('pk_live_1', true)).toBe(false);
    // Stripe's `sk_` keys are secret ones, so matching the mode isn't enough to be publishable.
    expect(isValidStripePublishableKey('sk_test_1', true)).toBe(false);
  });
});
