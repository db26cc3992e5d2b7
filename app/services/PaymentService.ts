import {
  fetchChargesForOrderId,
  fetchChargesForTransactions,
  fetchPaymentMethodsForTransactions,
  fetchTransactionWithCharges,
} from '../data/payments/charges';
import { invokePaymentIntent, invokeTerminalIntent } from '../data/payments/functions';
import type { Id } from '../data/types';
import { type NumberLike, readWhole } from '../shared/numbers';
import { PAYMENT_METHODS } from '../shared/vocab';
import type { CancelOrRefundInput } from './checkout/paying/cancelOrRefund';
import type { CaptureInput } from './checkout/paying/capture';
import type { PayExistingOrderInput } from './checkout/paying/payExistingOrder';
import type { ProcessCheckoutInput } from './checkout/paying/processCheckout';
import { getBusinessId } from './getBusinessId';
import { paymentOrchestrator } from './PaymentOrchestrator';
import {
  type ChargeRecord,
  type TransactionSummary,
  summarize,
  toChargeRecord,
  transformCharge,
} from './payments/charges';
import { calculateBackendCompatibleTotal } from './payments/compatibleTotal';

export type { ChargeRecord, TransactionSummary } from './payments/charges';

interface NewIntentInput {
  amountCents: NumberLike;
  businessId?: Id | null;
  locationId?: Id | null;
  merchantId?: Id | null;
  orderId?: Id | null;
  idempotencyKey?: string | null;
}

const describeIntent = ({ amountCents, businessId, locationId, merchantId, orderId }: NewIntentInput) => ({
  amount: readWhole(amountCents),
  business_id: businessId ?? null,
  location_id: locationId ?? null,
  merchant_id: merchantId ?? null,
  order_id: orderId ?? null,
});

/**
 * What screens do with payments. Whatever moves money raises its failures unchanged.
 *
 * @public For other programs; nothing here uses it.
 */
export const paymentService = {
  calculateBackendCompatibleTotal,
  getBusinessId,

  async cancelOrRefundStripePayment(input: Omit<CancelOrRefundInput, 'testMode'>): Promise<unknown> {
    return paymentOrchestrator.cancelOrRefund({
      ...input,
      isReturned: input.isReturned ?? false,
      actionType: input.actionType ?? 'cancel',
    });
  },

  async processStripeCheckout(input: ProcessCheckoutInput) {
    return paymentOrchestrator.processCheckout(input);
  },

  async collectPaymentForOrder(
    order: PayExistingOrderInput['order'] | Id,
    payments: PayExistingOrderInput['payments'] = [],
    cashPayments: PayExistingOrderInput['cashPayments'] = [],
    idempotencyKey: string | null = null,
  ) {
    const held = typeof order === 'object' ? order : { id: Number(order) };
    return paymentOrchestrator.payExistingOrder({ order: held, payments, cashPayments, idempotencyKey });
  },

  async captureOrderPayment(input: CaptureInput): Promise<unknown> {
    return paymentOrchestrator.captureOrderPayment(input);
  },

  async createTerminalPaymentIntent(input: NewIntentInput & { paymentType?: string }) {
    const body = { ...describeIntent(input), payment_type: input.paymentType ?? 'card_present' };
    return invokeTerminalIntent(body, input.idempotencyKey ?? null);
  },

  async createKeyedInPaymentIntent(input: NewIntentInput & { baseAmountCents?: NumberLike }) {
    const { amount, ...rest } = describeIntent(input);
    const body = {
      amount,
      base_amount: readWhole(input.baseAmountCents ?? input.amountCents),
      ...rest,
      payment_type: PAYMENT_METHODS.KEYED_IN,
      source: 'pos',
    };
    return invokePaymentIntent(body, input.idempotencyKey ?? null);
  },

  /** Empty when they can't be read. */
  async getPaymentMethodsForTransactions(transactionIds: readonly Id[]): Promise<Map<number, string | null>> {
    const rows = await fetchPaymentMethodsForTransactions(transactionIds).catch(() => []);
    return new Map(
      rows.flatMap(({ transaction_id: id, payment_method: method, status }) =>
        id === null || status === 'voided' ? [] : [[id, method]],
      ),
    );
  },

  /** Oldest first. Raises a failed read: to take it for "no charges" could release where a refund is due. */
  async getChargesForTransactions(transactionIds: readonly Id[]): Promise<Map<number, ChargeRecord[]>> {
    const charges = new Map<number, ChargeRecord[]>();
    for (const row of await fetchChargesForTransactions(transactionIds)) {
      if (row.transaction_id === null) continue;
      charges.set(row.transaction_id, [...(charges.get(row.transaction_id) ?? []), toChargeRecord(row)]);
    }
    return charges;
  },

  /** Oldest first; raises a failed read as well. */
  async getChargesForOrder(orderId: Id | null | undefined): Promise<ChargeRecord[]> {
    return (await fetchChargesForOrderId(orderId)).map(toChargeRecord);
  },

  /** Null when it can't be read. */
  async getTransactionSummary(transactionId: Id | null | undefined): Promise<TransactionSummary | null> {
    const transaction = await fetchTransactionWithCharges(transactionId).catch(() => null);
    return transaction && summarize(transaction);
  },

  transformCharge,
};

/** @public Named here for other programs. */
export default paymentService;
