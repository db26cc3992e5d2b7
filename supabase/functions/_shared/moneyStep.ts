import { type CardStep, runCardStep } from './cardPayments.ts';
import type { Call } from './edgeFunction.ts';
import { requiredId } from './fields.ts';
import { callProcedure } from './procedures.ts';
import { Refusal } from './refusal.ts';

interface Begun {
  answer?: object;
  intents?: CardStep[];
}

type Report = Awaited<ReturnType<typeof runCardStep>>;

/** The processor gives every hold up after a week; the order then owes that money again. */
function findExpired(reports: Report[]): Refusal | null {
  const cents = reports.reduce((sum, { status, amount }) => sum + (status === 'canceled' ? amount : 0), 0);
  if (cents === 0) return null;
  const amount = `$${(cents / 100).toFixed(2)}`;
  return new Refusal(
    409,
    `The card payment of ${amount} has expired or was released, and nothing was taken. Please collect it again.`,
  );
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
    if (answer) return answer;

    const outcomes = await Promise.allSettled(intents.map((step) => runCardStep(step, businessId)));
    const reports = outcomes.flatMap((outcome) => (outcome.status === 'fulfilled' ? [outcome.value] : []));
    const failed = outcomes.find((outcome) => outcome.status === 'rejected');
    // An order is paid with all its cards or not at all; anything else keeps what was done of it.
    if (failed && (name === 'checkout' || reports.length === 0)) throw failed.reason;
    const refusal: unknown = (name === 'capture' && findExpired(reports)) || failed?.reason;

    const results = name === 'checkout' ? { p_card_payments: reports } : { p_results: reports };
    // The key stays free for the rest: its next request must not be told that everything was done.
    const p_key = refusal ? null : key;
    const recorded = await callProcedure<object>(backend, `pos_record_${name}`, {
      ...args,
      p_key,
      ...results,
    });
    if (refusal) throw refusal;
    return recorded;
  };
}
