import { randomId } from './ids';
import type { Sql } from './ledger';
import { ProcessorError } from './processorError';

export interface Card {
  id: string;
  brand: string;
  last4: string;
  country: string;
  declined: boolean;
}

export type TestCardName = 'success' | 'declined' | 'foreign';

const TEST_CARDS: Record<TestCardName, Omit<Card, 'id'> & { number: string }> = {
  success: { number: '4242424242424242', brand: 'visa', last4: '4242', country: 'US', declined: false },
  declined: { number: '4000000000000002', brand: 'visa', last4: '0002', country: 'US', declined: true },
  foreign: { number: '4000008260000000', brand: 'visa', last4: '0000', country: 'GB', declined: false },
};

const cardError = (message: string, code: string, declineCode?: string) =>
  new ProcessorError(402, message, {
    type: 'card_error',
    code,
    ...(declineCode && { decline_code: declineCode }),
  });

export const cardDeclined = () => cardError('Your card was declined.', 'card_declined', 'generic_decline');

export function isTestCardName(value: unknown): value is TestCardName {
  return typeof value === 'string' && Object.hasOwn(TEST_CARDS, value);
}

/** Keeps what a receipt shows of a card; its number goes no further than this function. */
export async function keepTestCard(sql: Sql, name: TestCardName): Promise<Card> {
  const { brand, last4, country, declined } = TEST_CARDS[name];
  const card = { id: randomId('pm'), brand, last4, country, declined };
  await sql.query(
    `insert into payment_stand_in.cards (id, brand, last4, country, declined) values ($1, $2, $3, $4, $5)`,
    [card.id, brand, last4, country, declined],
  );
  return card;
}

const digits = (value: unknown) =>
  (typeof value === 'string' || typeof value === 'number' ? String(value) : '').replaceAll(/[\s-]/g, '');

/** Finds the test card that was typed in, refusing what the processor's own card field would refuse. */
export function readTypedCard(input: Record<string, unknown>, now = new Date()): TestCardName {
  const number = digits(input['number']);
  const month = Number(digits(input['exp_month']));
  const typedYear = Number(digits(input['exp_year']));
  const year = typedYear < 100 ? 2000 + typedYear : typedYear;
  if (!/^\d{12,19}$/.test(number)) throw cardError('Your card number is incorrect.', 'incorrect_number');
  if (!Number.isInteger(month) || month < 1 || month > 12) {
    throw cardError("Your card's expiration month is invalid.", 'invalid_expiry_month');
  }
  if (!Number.isInteger(year) || year > now.getFullYear() + 50) {
    throw cardError("Your card's expiration year is invalid.", 'invalid_expiry_year');
  }
  if (new Date(year, month, 1) <= now) throw cardError('Your card has expired.', 'expired_card');
  if (!/^\d{3,4}$/.test(digits(input['cvc']))) {
    throw cardError("Your card's security code is invalid.", 'invalid_cvc');
  }
  const names = Object.keys(TEST_CARDS).filter(isTestCardName);
  const name = names.find((candidate) => TEST_CARDS[candidate].number === number);
  if (!name) {
    throw cardError(
      'Your card was declined. Only the test card numbers work here.',
      'card_declined',
      'test_mode_live_card',
    );
  }
  return name;
}
