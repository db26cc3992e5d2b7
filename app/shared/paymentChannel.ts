import { comparable } from './fields';
const ONLINE_SOURCES = ['web', 'online', 'website'];
const KEYED_IN_METHODS = ['keyed-in', 'keyed_in'];
const CARD_PRESENT_METHODS = ['card-present', 'card_present', 'tap_to_pay', 'terminal'];

export interface Payment {
  /** Where the order was placed: "pos", "web" ... */
  source?: string | null;
  paymentMethod?: string | null;
  isInternationalCard?: boolean | null;
  cardCountry?: string | null;
}

/** How a payment is taken, on which its fees depend. */
export function readPaymentChannel({ source, paymentMethod }: Payment) {
  const method = comparable(paymentMethod) || 'card';
  const isOnline = ONLINE_SOURCES.includes(comparable(source) || 'web');
  return {
    isCash: method === 'cash',
    isOnline,
    isCardPresent: CARD_PRESENT_METHODS.includes(method) || (method === 'card' && !isOnline),
    isKeyedIn: KEYED_IN_METHODS.includes(method),
  };
}

export type PaymentChannel = ReturnType<typeof readPaymentChannel>;

export function isForeignCard({ isInternationalCard, cardCountry }: Payment): boolean {
  return Boolean(isInternationalCard) || (comparable(cardCountry) || 'us') !== 'us';
}
