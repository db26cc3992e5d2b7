/*
 * Checks that `once` moves on to the next numbered key after a replayed refusal, and passes a
 * fresh refusal to its caller.
 */
import { Stripe } from 'stripe';
import { expect, test, vi } from 'vitest';
import { once } from '../_shared/processor.ts';

/**
 * The two kinds of refusal differ in the replay header alone, so that must decide.
 */
const refusal = (isRemembered: boolean) =>
  new Stripe.errors.StripeInvalidRequestError({
    message: 'Insufficient funds',
    type: 'invalid_request_error',
    headers: isRemembered ? { 'idempotent-replayed': 'true' } : {},
  });

test('a refusal that the processor remembers does not stand in the way of a later try', async () => {
  const work = vi.fn(async (key: string) => {
    if (key === 'refund:0') throw refusal(true);
    return key;
  });
  expect(await once('refund', work)).toBe('refund:1');
  await expect(once('refund', () => Promise.reject(refusal(false)))).rejects.toThrow('Insufficient funds');
});
