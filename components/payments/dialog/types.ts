import type { PaymentEntry } from '../../../app/services/checkout/paying/entries';
import type { ReaderCart } from '../../../services/terminal/displayCart';

/** What the host of the payment dialog gets once the tenders cover the amount. */
export interface PaymentCompletion {
  /** In the order taken. */
  payments: readonly PaymentEntry[];
  /** Dollars taken off the order: neither fees nor tips. */
  totalPaid: number;
  /** Dollars that were to be collected. */
  totalAmount: number;
  /** Dollars. */
  totalFees: number;
  totalTipCents: number;
  /** Dollars. */
  totalTip: number;
  cashReceivedCents: number;
  cashChangeCents: number;
  remainingAmount: 0;
  timestamp: string;
}

export interface PayLaterRequest {
  isPayLater: true;
  /** Dollars. */
  totalAmount: number;
  timestamp: string;
}

export interface PaymentModalProps {
  visible: boolean;
  /** The dialog has closed itself and is to be hidden. */
  onClose: () => void;
  /** Dollars to collect; card fees and reader tips come on top. It may change: another register adds a dish. */
  totalAmount: number;
  fulfillmentType?: string | null;
  /** The backend has the order already, so that not even cash can pay it without a network. */
  isRecorded?: boolean;
  /** Fills the customer's screen on the reader. */
  readerCart?: ReaderCart | null;
  /** The part of the charge on which the reader may ask for a tip. */
  tipEligibleAmountCents?: number | null;
  /** Records the payment and hides the dialog. While the dialog stays, the payment counts as not recorded. */
  onPaymentComplete: (completion: PaymentCompletion) => unknown;
  /**
   * Given as soon as there is nothing to collect any more. The dialog then ends by itself and calls it, but not before
   * everything that it lists was given back.
   */
  onCalledOff?: () => void;
  /** Without it, paying later is not offered. */
  onPayLater?: (request: PayLaterRequest) => unknown;
}
