import type { Charge, Transaction } from '../../data/types';
import { formatMoneyCents } from '../../shared/formatters';
import { type NumberLike, readNumber } from '../../shared/numbers';

type ChargeRow = Omit<Partial<Charge>, 'amount' | 'refunded'> & {
  id: number;
  amount?: NumberLike;
  refunded?: NumberLike;
};

/** A charge as screens show it. Rows and older code name fields differently, so it answers to both. */
export interface ChargeRecord {
  id: number;
  transactionId: Charge['transaction_id'];
  transaction_id: Charge['transaction_id'];
  orderId: Charge['order_id'];
  order_id: Charge['order_id'];
  paymentMethod: Charge['payment_method'];
  payment_method: Charge['payment_method'];
  /** Cents. */
  amount: number;
  amountDollars: number;
  formattedAmount: string;
  status: Charge['status'];
  /** Cents. */
  refunded: number;
  livemode: boolean;
  /** The payment's id at the card processor. */
  processorTransactionId: Charge['processor_transaction_id'];
  processor_transaction_id: Charge['processor_transaction_id'];
  processor_merchant_id: string | null;
  createdAt: string | undefined;
  data: Charge['data'];
}

export interface TransactionSummary extends Omit<Transaction, 'charges'> {
  totalFormatted: string;
  chargedFormatted: string;
  charges: ChargeRecord[];
}

export function toChargeRecord(row: ChargeRow): ChargeRecord {
  const {
    transaction_id = null,
    order_id = null,
    payment_method = null,
    processor_transaction_id = null,
  } = row;
  const amount = readNumber(row.amount ?? 0);
  return {
    id: row.id,
    transactionId: transaction_id,
    transaction_id,
    orderId: order_id,
    order_id,
    paymentMethod: payment_method,
    payment_method,
    amount,
    amountDollars: amount / 100,
    formattedAmount: formatMoneyCents(amount),
    status: row.status ?? null,
    refunded: readNumber(row.refunded ?? 0),
    livemode: row.livemode ?? false,
    processorTransactionId: processor_transaction_id,
    processor_transaction_id,
    processor_merchant_id: row.processor_merchant_id || null,
    createdAt: row.created_at,
    data: row.data ?? null,
  };
}

export const transformCharge = (row: ChargeRow | null | undefined): ChargeRecord | null =>
  row ? toChargeRecord(row) : null;

export const summarize = (transaction: Transaction): TransactionSummary => ({
  ...transaction,
  totalFormatted: formatMoneyCents(transaction.total ?? 0),
  chargedFormatted: formatMoneyCents(transaction.charged ?? 0),
  charges: (transaction.charges ?? []).map(toChargeRecord),
});
