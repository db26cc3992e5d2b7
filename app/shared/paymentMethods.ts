import type { TranslationKey } from '../../locales/types';
import { comparable } from './fields';
import type { PaymentBuckets } from './salesReport/types';
import { PAYMENT_METHODS } from './vocab';

export type PaymentMethod = (typeof PAYMENT_METHODS)[keyof typeof PAYMENT_METHODS];

interface MethodFacts {
  /** Cards go through the processor; everything else is counted in the drawer. */
  isCard: boolean;
  label: TranslationKey;
  /** The columns of the sales report that its money counts in, besides the total. */
  columns: readonly Exclude<keyof PaymentBuckets, 'total'>[];
}

/**
 * What the register has to know of each way to pay: a new one doesn't compile until it is here. No compiler tells that the
 * backend has to learn it, too. That books whatever is no card as cash (`private.tenders`), and gives back through the card
 * processor whatever isn't called cash (`private.release_steps`), so that such an order couldn't be cancelled.
 */
export const METHOD_FACTS: Record<PaymentMethod, MethodFacts> = {
  [PAYMENT_METHODS.CARD]: {
    isCard: true,
    label: 'common.paymentMethods.card',
    columns: ['terminal', 'card'],
  },
  [PAYMENT_METHODS.CARD_PRESENT]: {
    isCard: true,
    label: 'common.paymentMethods.cardTerminal',
    columns: ['terminal', 'card'],
  },
  [PAYMENT_METHODS.KEYED_IN]: {
    isCard: true,
    label: 'common.paymentMethods.keyedIn',
    columns: ['manual', 'manualKeyedIn', 'card'],
  },
  [PAYMENT_METHODS.CASH]: {
    isCard: false,
    label: 'common.paymentMethods.cash',
    columns: ['cash'],
  },
};

const isMethod = (name: string): name is PaymentMethod => Object.hasOwn(METHOD_FACTS, name);

/** Null for a name that only other programs use. */
export const factsOfMethod = (name: string): MethodFacts | null =>
  isMethod(name) ? METHOD_FACTS[name] : null;

/** As other programs name payments by card. */
const OTHER_CARDS = ['card_present', 'stripe', 'pos', 'online'];

export const getChargeMethod = ({ payment_method: method }: { payment_method: string | null }): string =>
  comparable(method);
export const isCardLikeMethod = (method: string | null | undefined): boolean =>
  factsOfMethod(comparable(method))?.isCard ?? OTHER_CARDS.includes(comparable(method));
