import { translate } from '../../../i18n/translate';
import type { OrderRecord } from '../../orders/types';
import { afterwards, startNextOrder, tellPaymentFailure } from '../endings';
import type { CartOrder } from '../placing/cartOrder';
import { OrderChangedError, OrderEndedError } from '../placing/orderErrors';
import { toOrderPayload } from '../placing/payload';
import { sendOrQueue } from '../placing/sendOrQueue';
import type { PaymentEntry } from './entries';
import { finishPayment, type OnPaid } from './finishPayment';
import { mergeCheckoutOrderResult } from './mergeResult';
import { processCheckout } from './processCheckout';
import { type Sale, sumUpSale } from './tenders';

interface CartPayment {
  order: CartOrder;
  payments: readonly PaymentEntry[];
  onPaid: OnPaid;
  /** The cart holds the dishes of others by now, too, and its guest owes another amount. */
  onOrderChanged: () => void;
}

/** Records the cart's order with what was taken for it. */
export async function executeConfirmPayment({ order, payments, onPaid, onOrderChanged }: CartPayment) {
  try {
    const sale = sumUpSale(order, payments);
    const paid = await recordSale(order, sale);
    afterwards(() => startNextOrder(order));
    finishPayment(paid, sale, order.scope.activeRestaurant, onPaid);
  } catch (error) {
    tellPaymentFailure(error, 'pos.cart.paymentFailedTitle', 'pos.cart.paymentFailedMessage');
    if (error instanceof OrderChangedError || error instanceof OrderEndedError) onOrderChanged();
  }
}

async function recordSale(order: CartOrder, sale: Sale): Promise<OrderRecord> {
  const { businessId, locationId, feeConfig } = order.scope;
  if (!businessId || !locationId) throw new Error(translate('pos.cart.missingBusinessOrLocation'));
  const { payments, cashPayments, paymentMethod, customerServiceFeeCents, processingFeeCents } = sale;
  // Without the fees of its cards: when the payment is refused, the order doesn't owe them.
  const orderPayload = toOrderPayload(order, 'draft', {
    businessId,
    locationId,
    paymentMethod,
    deliveryAddress: order.address,
    processingFeePayer: feeConfig?.processing_fee_payer,
    serviceFeePayer: feeConfig?.service_fee_payer,
  });
  const checkout = { orderPayload, payments, cashPayments };
  const recorded = await sendOrQueue(
    order,
    { ...checkout, mode: 'cash_paid' },
    (idempotencyKey, restoredOrderId) =>
      processCheckout({
        ...checkout,
        serviceFeeCents: customerServiceFeeCents,
        processingFeeCents,
        restoredOrderId,
        idempotencyKey,
      }),
  );
  // One that waits for the network gets its number from the backend.
  const asPaid = { baseOrder: {}, orderPayload, checkoutResult: { payment_status: 'paid' } };
  return recorded?.order ?? mergeCheckoutOrderResult(asPaid);
}
