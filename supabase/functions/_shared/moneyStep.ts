import { type CardStep, runCardStep } from './cardPayments.ts';
import type { Call } from './edgeFunction.ts';
import { requiredId } from './fields.ts';
import { callProcedure } from './procedures.ts';
import { Refusal } from './refusal.ts';

interface Begun {
  answer?: object;
  intents?: CardStep[];
}

interface Recorded {
  status?: string;
  payment_status?: string | null;
}

type Report = Awaited<ReturnType<typeof runCardStep>>;

/** What cards held and the processor has given up: it does so with every hold after a week. */
const expiredCents = (reports: Report[]): number =>
  reports.reduce((sum, { status, amount }) => sum + (status === 'canceled' ? amount : 0), 0);

function tellExpired(cents: number, { payment_status }: Recorded): Refusal {
  const lost = `The card payment of $${(cents / 100).toFixed(2)} has expired or was released, and nothing was taken.`;
  const next =
    payment_status === 'canceled'
      ? 'Please collect it again.'
      : 'The rest is paid. Complete the order once more to close it all the same, or cancel it.';
  return new Refusal(409, `${lost} ${next}`);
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
    const expired = name === 'capture' ? expiredCents(reports) : 0;

    const results = name === 'checkout' ? { p_card_payments: reports } : { p_results: reports };
    // The key stays free for the rest: its next request must not be told that everything was done.
    const p_key = failed || expired > 0 ? null : key;
    const recorded = await callProcedure<Recorded>(backend, `pos_record_${name}`, {
      ...args,
      p_key,
      ...results,
    });
    // Another register that has cancelled the order meanwhile has released its cards, too: nothing is owed then.
    const isOver = recorded.status === 'cancelled' || recorded.status === 'refunded';
    if (expired > 0 && !isOver) throw tellExpired(expired, recorded);
    if (failed) throw failed.reason;
    return recorded;
  };
}
