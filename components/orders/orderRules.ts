import { getAvailableStatuses, isPayable, isTerminalStatus } from '../../app/services/orders/statusRules';
import type { OrderView } from '../../app/services/orders/types';
import { at } from '../../app/shared/fields';
import { getChargeMethod } from '../../app/shared/paymentMethods';
import { PAYMENT_METHODS, PAYMENT_STATUSES, ORDER_STATUSES } from '../../app/shared/vocab';

export const isUnpaid = ({ payLater, transactionId, closed, paymentStatus }: OrderView): boolean =>
  // A hold that expired has left its transaction behind.
  payLater || (!closed && (!transactionId || paymentStatus === PAYMENT_STATUSES.CANCELED));

export const isDelivery = ({ fulfillment_type, fulfillmentType }: OrderView): boolean =>
  (fulfillment_type || fulfillmentType).toLowerCase() === 'delivery';

export const hasDriver = ({ driverId, driverProfileId }: OrderView): boolean =>
  Boolean(driverId ?? driverProfileId);

/** Once an order is completed nobody can collect its money any more, except the driver who brings it. */
export const mustBePaidFirst = (order: OrderView): boolean =>
  isUnpaid(order) && order.totalAmount > 0 && !(isDelivery(order) && hasDriver(order));

type HeldFacts = Pick<OrderView, 'status' | 'closed' | 'charges'>;

const heldChargesOf = ({ charges }: Pick<OrderView, 'charges'>) =>
  charges.filter(({ status }) => status === PAYMENT_STATUSES.REQUIRES_CAPTURE);

/** What is taken from cards when the order is completed. */
export const heldCentsOf = (order: OrderView): number =>
  heldChargesOf(order).reduce((sum, { amount }) => sum + amount, 0);

/** The next steps that staff may take; null when the order has come to its end. */
export function nextStatusesOf(order: HeldFacts): readonly string[] | null {
  const { status, closed } = order;
  if (!isTerminalStatus(status)) return getAvailableStatuses(status);
  // The kitchen is done with it, but only completing it takes what its card holds.
  const isHeld = status === ORDER_STATUSES.DONE && !closed && heldChargesOf(order).length > 0;
  return isHeld ? [ORDER_STATUSES.DONE] : null;
}

/** A card that was typed in is charged when the order is completed. Some can then be charged a tip, too. */
export const awaitsTip = (order: OrderView): boolean =>
  !order.closed &&
  heldChargesOf(order).some(
    (charge) =>
      getChargeMethod(charge) === PAYMENT_METHODS.KEYED_IN && at(charge.data, 'can_be_raised') === true,
  );

/** The cart knows no discounts, and the guest was promised this one. */
export const mayBeRestored = (order: OrderView): boolean => isPayable(order) && order.discount === 0;
