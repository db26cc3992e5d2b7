import { assignDeliveryDriverRpc, unassignDeliveryDriverRpc } from '../../data/driversRepo';
import { fetchOrderById } from '../../data/ordersRepo';
import type { Id } from '../../data/types';
import { formatOrderStatusStatic } from '../../i18n/formatters';
import { translate } from '../../i18n/translate';
import { getActiveRestaurantId, getBusinessId } from '../getBusinessId';
import { updateDeliveryOrderInCache } from './deliveryCache';
import { readWritten } from './reading';
import { NON_DISPATCHABLE_STATUSES } from './statusRules';
import type { OrderView } from './types';

type Refusal = 'common.errors.cannotAssignStatus' | 'common.errors.cannotUnassignStatus';

async function changeDriver(
  orderId: Id,
  refusal: Refusal,
  change: () => Promise<unknown>,
): Promise<OrderView | null> {
  const businessId = await getBusinessId();
  const order = await fetchOrderById(orderId, businessId, await getActiveRestaurantId());
  if (!order) throw new Error(translate('common.errors.orderNotFoundInLocation'));
  if (NON_DISPATCHABLE_STATUSES.includes(order.status.toLowerCase())) {
    throw new Error(translate(refusal, { status: formatOrderStatusStatic(order.status) }));
  }
  await change();
  const view = await readWritten(orderId, businessId);
  if (view) await updateDeliveryOrderInCache(view);
  return view;
}

export const assignDriverToOrder = (orderId: Id, driverProfileId: Id): Promise<OrderView | null> =>
  changeDriver(orderId, 'common.errors.cannotAssignStatus', () =>
    assignDeliveryDriverRpc({ orderId, driverProfileId }),
  );

export const unassignDriverFromOrder = (orderId: Id): Promise<OrderView | null> =>
  changeDriver(orderId, 'common.errors.cannotUnassignStatus', () => unassignDeliveryDriverRpc(orderId));
