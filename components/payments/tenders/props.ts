import type { PaymentEntry } from '../../../app/services/checkout/paying/entries';

/** What the payment dialog gives each tender dialog. */
export interface TenderDialogProps {
  visible: boolean;
  /** There is nothing to collect any more: the dialog cancels what it has begun and closes. */
  isCalledOff?: boolean;
  onClose: () => void;
  /** Dollars still owed on the whole payment. */
  remainingAmount: number;
  onPaymentSuccess: (entry: PaymentEntry) => void;
}

export interface CardTenderDialogProps extends TenderDialogProps {
  /** The customer pays the service fee once, with the first card. */
  includeServiceFee?: boolean;
  /** Names the card payment that is being made; without values there is none. */
  updateActiveIntent: (intentId?: string | null, stripeAccountId?: string | null) => void;
  /**
   * Releases the card payment named last, or the given one. Resolves once nothing is left to release, and rejects while
   * the card may still be charged: then no other charge may start.
   */
  cancelActiveIntent: (intentId?: string | null, stripeAccountId?: string | null) => Promise<void>;
}
