import { cancelOrRefund } from './checkout/cancelOrRefund';
import { captureOrderPayment } from './checkout/capture';
import { generateIdempotencyKey } from './checkout/keys';
import { mergeCheckoutOrderResult } from './checkout/mergeResult';
import { payExistingOrder } from './checkout/payExistingOrder';
import { buildPosOrderPayload } from './checkout/payload';
import { processCheckout } from './checkout/processCheckout';
import { serializeOrderItemsCents } from './orders/lines';

export type { CancelOrRefundInput } from './checkout/cancelOrRefund';
export type { CaptureInput } from './checkout/capture';
export type { OrderableLine } from './orders/lines';
export type { PosOrderInput } from './checkout/payload';
export type { PayExistingOrderInput } from './checkout/payExistingOrder';
export type { CheckoutResult, ProcessCheckoutInput } from './checkout/processCheckout';
export type * from './checkout/types';
export {
  buildPosOrderPayload,
  cancelOrRefund,
  captureOrderPayment,
  generateIdempotencyKey,
  mergeCheckoutOrderResult,
  payExistingOrder,
  processCheckout,
  serializeOrderItemsCents,
};

/** Settles orders with the payment backend. */
export const paymentOrchestrator = {
  generateIdempotencyKey,
  serializeOrderItemsCents,
  buildPosOrderPayload,
  mergeCheckoutOrderResult,
  processCheckout,
  payExistingOrder,
  captureOrderPayment,
  cancelOrRefund,
};
