interface TenderEntry {
  /** When it was taken, in milliseconds. */
  id: number;
  methodLabel: string;
  /** Dollars that it takes off the order. Fees and tips never count towards it. */
  amount: number;
  /** The customer's fees in dollars. */
  fee: number;
  isPartial: boolean;
  timestamp: string;
}

export interface CashTenderEntry extends TenderEntry {
  method: 'cash';
  received: number;
  change: number;
  amountCents: number;
  receivedCents: number;
  changeCents: number;
}

interface CardCharge extends TenderEntry {
  /** `amount` in cents. */
  baseAmountCents: number;
  /** All that the card is charged, fees and tip included. */
  amountCents: number;
  serviceFeeCents: number;
  processingFeeCents: number;
  charged_total: number;
  cardBrand: string;
  last4: string;
  intent_id: string;
  stripeAccountId: string;
}

export interface ReaderCardEntry extends CardCharge {
  method: 'card-present';
  tipCents: number;
  tip: number;
  cardType: 'credit';
}

export interface KeyedInCardEntry extends CardCharge {
  method: 'keyed-in';
  tipCents?: undefined;
}

export type CardTenderEntry = ReaderCardEntry | KeyedInCardEntry;

/** One tender of a payment. It never changes; it leaves the payment only as a whole. */
export type PaymentEntry = CashTenderEntry | CardTenderEntry;

/** What staff hand back after a payment, in cents. */
export interface ChangeDueSummary {
  /** "#42"; may be empty. */
  orderCode: string;
  totalCents: number;
  receivedCents: number;
  changeCents: number;
}
