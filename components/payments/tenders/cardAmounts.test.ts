import { expect, it } from 'vitest';
import { computeCardAmounts } from './cardAmounts';

const feeConfig = {
  processing_fee_payer: 'customer',
  service_fee_payer: 'customer',
  pos_customer_service_fee_cents: 50,
  pos_processing_fee_percent: 3,
  pos_processing_fee_fixed_cents: 30,
} as const;

it.each([
  ['the first card', 'card-present', true, 2000, 50, 82],
  // 4 % of what this card pays: the service fee that the first one paid does not count.
  ['a second card', 'card-present', false, 2000, 0, 80],
  ['a large amount, below the ceiling', 'keyed-in', false, 10000, 0, 380],
  ['nothing', 'keyed-in', true, 0, 0, 0],
] as const)(
  'adds the fees of %s',
  (_, method, includeServiceFee, baseCents, serviceFeeCents, processingFeeCents) => {
    expect(computeCardAmounts({ baseCents, method, feeConfig, includeServiceFee })).toMatchObject({
      serviceFeeCents,
      processingFeeCents,
      totalCents: baseCents + serviceFeeCents + processingFeeCents,
    });
  },
);
