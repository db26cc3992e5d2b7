import { assignDeliveryDriverRpc, unassignDeliveryDriverRpc } from '../../data/drivers/deliveries';
import { fetchOrderById } from '../../data/orders/reads';
import type { Id } from '../../data/types';
import { formatOrderStatusStatic } from '../../i18n/formatters';
import { translate } from '../../i18n/translate';
import { getActiveRestaurantId, getBusinessId } from '../getBusinessId';
import { updateDeliveryOrderInCache } from '../orders/deliveryCache';
import { readWritten } from '../orders/reading';
import { NON_DISPATCHABLE_STATUSES } from '../orders/statusRules';
import type { OrderView } from '../orders/types';

const REFUSALS = {
  assign: 'common.errors.cannotAssignStatus',
  unassign: 'common.errors.cannotUnassignStatus',
} as const;

/** Refuses for an order that is over or belongs elsewhere. What the screen shows may be old, so the backend is asked. */
export async function assertDriverChangeAllowed(orderId: Id, change: keyof typeof REFUSALS): Promise<void> {
  const order = await fetchOrderById(orderId, await getBusinessId(), await getActiveRestaurantId());
  if (!order) throw new Error(translate('common.errors.orderNotFoundInLocation'));
  if (NON_DISPATCHABLE_STATUSES.includes(order.status.toLowerCase())) {
    throw new Error(translate(REFUSALS[change], { status: formatOrderStatusStatic(order.status) }));
  }
}

async function readChanged(orderId: Id): Promise<OrderView | null> {
  const view = await readWritten(orderId, await getBusinessId());
  if (view) await updateDeliveryOrderInCache(view);
  return view;
}

/** @public For other programs: the dispatch board changes drivers in `deliveries.ts`. */
export async function assignDriverToOrder(orderId: Id, driverProfileId: Id): Promise<OrderView | null> {
  await assertDriverChangeAllowed(orderId, 'assign');
  await assignDeliveryDriverRpc({ orderId, driverProfileId });
  return readChanged(orderId);
}

/** @public For other programs: the dispatch board changes drivers in `deliveries.ts`. */
export async function unassignDriverFromOrder(orderId: Id): Promise<OrderView | null> {
  await assertDriverChangeAllowed(orderId, 'unassign');
  await unassignDeliveryDriverRpc(orderId);
  return readChanged(orderId);
}
