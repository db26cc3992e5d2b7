import type { Id, IsoTime } from '../../data/types';
import type { PosOrderPayload, TenderInputs } from '../../services/checkout/types';
import type { CartTry } from '../cart/types';

export type OutboxMode = 'save_only' | 'pay_later' | 'cash_paid';

/** An order that could not be sent, as the counter queues it. Card payments need the network and never wait here. */
export interface OutboxOrderData extends TenderInputs {
  mode?: OutboxMode;
  orderPayload?: PosOrderPayload;
  /** The key of the attempt that failed: the backend may have done its work. */
  idempotencyKey?: string;
  /** The order that was taken back into the cart and that this one replaces. */
  restoredOrderId?: Id | null;
  /** What its cart knew of the order in the backend. */
  cartTry?: CartTry | null;
  /** A fraction, for an order that gets dishes of others on its way. */
  taxRate?: number;
}

export interface OutboxEntry {
  id: string;
  /** The same text. */
  idempotencyKey: string;
  mode: OutboxMode;
  businessId: number | null;
  locationId: number | null;
  orderData: OutboxOrderData;
  createdAt: IsoTime;
  /** Refusals; a missing network is none. */
  retryCount: number;
  lastError: string | null;
  status: 'pending' | 'dead_letter';
  lastAttemptAt?: IsoTime;
  deadLetterReason?: string | null;
  failedAt?: IsoTime | null;
}

export interface OutboxLists {
  /** Waiting to be sent, oldest first. */
  syncQueue: readonly OutboxEntry[];
  /** Refused for good, until staff retry or dismiss them. */
  deadLetterQueue: readonly OutboxEntry[];
}
