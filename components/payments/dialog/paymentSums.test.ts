import { expect, it } from 'vitest';
import type { PaymentEntry } from '../../../app/services/checkout/paying/entries';
import { includesServiceFee } from './paymentSums';

const cash = { method: 'cash' } as PaymentEntry;
const card = (serviceFeeCents: number) => ({ method: 'keyed-in', serviceFeeCents }) as PaymentEntry;

it.each([
  ['the first card', [cash], true],
  ['the second card', [card(50), cash], false],
  ['the card that takes the place of the first one', [card(0)], true],
  ['the third card', [card(0), card(50)], false],
])('the service fee of a payment comes with %s: %j', (_card, tenders, isDue) => {
  expect(includesServiceFee(tenders)).toBe(isDue);
});
