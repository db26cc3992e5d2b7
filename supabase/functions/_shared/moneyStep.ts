import { type CardStep, runCardStep } from './cardPayments.ts';
import type { Call } from './edgeFunction.ts';
import { requiredId } from './fields.ts';
import { callProcedure } from './procedures.ts';
import { Refusal } from './refusal.ts';

interface Outcome {
  status?: string;
  payment_status?: string | null;
  /** What cards held and the processor has given up: it does so with every hold after a week. */
  expired_cents?: number;
}

interface Begun {
  answer?: Outcome;
  intents?: CardStep[];
}

/** The answer, unless staff have to learn of money that is missing. */
function checkTaken(outcome: Outcome): Outcome {
  const { status, payment_status, expired_cents: cents = 0 } = outcome;
  // Another register that has cancelled the order meanwhile has released its cards, too: nothing is owed then.
  if (cents === 0 || status === 'cancelled' || status === 'refunded') return outcome;
  const lost = `The card payment of $${(cents / 100).toFixed(2)} has expired or was released, and nothing was taken.`;
  if (payment_status === 'canceled') throw new Refusal(409, `${lost} Please collect it again.`);
  const next = 'Complete the order once more to close it without this money, or cancel it.';
  throw new Refusal(409, `${lost} ${next}`, 'PARTLY_UNPAID');
}

/**
 * One change of an order's money: the database says what to do, the processor does it, the database records it. Ended
 * anywhere in between, the same request finishes the rest, since each of the three notices what was done before.
 */
export function moneyStep(name: 'checkout' | 'capture' | 'cancel' | 'refund') {
  return async ({ userId, backend, body, key }: Call): Promise<object> => {
    const businessId = requiredId(body, 'business_id');
    const args = { p_user_id: userId, p_request: body, p_key: key };
    const { answer, intents = [] } = await callProcedure<Begun>(backend, `pos_begin_${name}`, args);
    if (answer) return checkTaken(answer);

    const outcomes = await Promise.allSettled(intents.map((step) => runCardStep(step, businessId)));
    const reports = outcomes.flatMap((outcome) => (outcome.status === 'fulfilled' ? [outcome.value] : []));
    const failed = outcomes.find((outcome) => outcome.status === 'rejected');
    // An order is paid with all its cards or not at all; anything else keeps what was done of it.
    if (failed && (name === 'checkout' || reports.length === 0)) throw failed.reason;

    const results = name === 'checkout' ? { p_card_payments: reports } : { p_results: reports };
    // The key stays free for the rest: its next request must not be told that everything was done.
    const p_key = failed ? null : key;
    const recorded = await callProcedure<Outcome>(backend, `pos_record_${name}`, {
      ...args,
      p_key,
      ...results,
    });
    checkTaken(recorded);
    if (failed) throw failed.reason;
    return recorded;
  };
}
