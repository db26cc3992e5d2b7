import { isPayable, isTerminalStatus } from '../../app/services/orders/statusRules';
import type { OrderView } from '../../app/services/orders/types';
import { PAYMENT_METHODS, PAYMENT_STATUSES } from '../../app/shared/vocab';
import { getChargeMethod } from './orderCancellation';

export const isUnpaid = ({ payLater, transactionId, closed }: OrderView): boolean =>
  payLater || (!transactionId && !closed);

export const isDelivery = ({ fulfillment_type, fulfillmentType }: OrderView): boolean =>
  (fulfillment_type || fulfillmentType).toLowerCase() === 'delivery';

export const hasDriver = ({ driverId, driverProfileId }: OrderView): boolean =>
  Boolean(driverId ?? driverProfileId);

/** Once an order is done nobody can collect its money any more, except the driver who brings it. */
export const mustBePaidFirst = (order: OrderView): boolean =>
  isUnpaid(order) && order.totalAmount > 0 && !(isDelivery(order) && hasDriver(order));

const heldChargesOf = ({ charges }: OrderView) =>
  charges.filter(({ status }) => status === PAYMENT_STATUSES.REQUIRES_CAPTURE);

/** What is taken from cards when the order is completed. */
export const heldCentsOf = (order: OrderView): number =>
  heldChargesOf(order).reduce((sum, { amount }) => sum + amount, 0);

/** A card that was typed in is charged when the order is completed, so a tip can still be added. */
export const awaitsTip = (order: OrderView): boolean =>
  !isTerminalStatus(order.status) &&
  heldChargesOf(order).some((charge) => getChargeMethod(charge) === PAYMENT_METHODS.KEYED_IN);

/** The cart knows no discounts, and the guest was promised this one. */
export const mayBeRestored = (order: OrderView): boolean => isPayable(order) && order.discount === 0;
