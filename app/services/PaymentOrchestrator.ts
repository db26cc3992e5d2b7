import { generateIdempotencyKey } from './checkout/keys';
import { cancelOrRefund } from './checkout/paying/cancelOrRefund';
import { captureOrderPayment } from './checkout/paying/capture';
import { mergeCheckoutOrderResult } from './checkout/paying/mergeResult';
import { payExistingOrder } from './checkout/paying/payExistingOrder';
import { processCheckout } from './checkout/paying/processCheckout';
import { buildPosOrderPayload } from './checkout/placing/payload';
import { serializeOrderItemsCents } from './orders/lines';

export type { CancelOrRefundInput } from './checkout/paying/cancelOrRefund';
export type { CaptureInput } from './checkout/paying/capture';
export type { OrderableLine } from './orders/lines';
export type { PosOrderInput } from './checkout/placing/payload';
export type { PayExistingOrderInput } from './checkout/paying/payExistingOrder';
export type { CheckoutResult, ProcessCheckoutInput } from './checkout/paying/processCheckout';
export type * from './checkout/types';
/** @public Named here for other programs. */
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
