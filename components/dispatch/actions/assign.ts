/*
 * Sends the selected orders out with one driver and tells the dispatcher what came of it. The main
 * flow checks the selection against the board, empties it, asks the backend for one order after
 * the other and gathers failures by order id. What failed goes back into the board state, a toast
 * sums up the result, and a reload brings the board up to date. The two small functions at the end
 * come before that: they put a single order into the selection that the flow reads.
 */
import { labelled } from '../../../app/i18n/labelled';
import { translate } from '../../../app/i18n/translate';
import { fleetOperations } from '../../../app/services/drivers';
import { GivenMeanwhileError } from '../../../app/services/drivers/deliveries';
import { reasonOf, sentenceOf } from '../../../app/services/failure';
import { DRIVER_STATUSES } from '../../../app/shared/vocab';
import type { FleetDriver } from '../../../app/store/drivers/types';
import { getCurrentTenantScope } from '../../../app/utils/authStorage';
import { currentBoard } from '../board/board';
import { selectOnly, setBoardState, useBoardState } from '../board/boardState';
import { type DispatchOrder, isOrderDispatchable } from '../board/dispatchOrder';
import { calculateOrderDistance } from '../board/distance';
import { resolveEffectiveDriverStatus } from '../board/driverStatus';
import { isRunning, reloadBoard, runChange, type Tell, tell, type Work } from './change';

const FAILED = ['dispatch.toasts.dispatchFailedTitle', 'dispatch.toasts.dispatchFailedMsg'] as const;

const codesOf = (orders: readonly DispatchOrder[]): string =>
  orders.map(({ orderCode }) => orderCode).join(', ');

/**
 * With four orders and one failure, sent is 3 and an info toast names the order left over. The
 * first failure gives the reason for the rest.
 */
function tellDispatched(
  tellOutcome: Tell,
  driver: string,
  orders: readonly DispatchOrder[],
  failures: ReadonlyMap<number, unknown>,
  isReassigned: boolean,
): void {
  const sent = orders.length - failures.size;
  const [failure] = failures.values();
  if (failures.size === 0) {
    const title = isReassigned ? 'orderReassignedTitle' : 'driverDispatchedTitle';
    const text = translate('dispatch.toasts.dispatchedMsg', { count: sent, driver });
    tellOutcome('success', `dispatch.toasts.${title}`, text);
  } else if (sent > 0) {
    const left = codesOf(orders.filter(({ id }) => failures.has(id)));
    const error = labelled(left, reasonOf(failure, translate, FAILED[1]));
    const numbers = { count: sent, succeeded: sent, failed: failures.size };
    const text = translate('dispatch.toasts.partialDispatchMsg', { ...numbers, driver, error });
    // The fourth argument makes the teller remember a failure although the toast is an info, so
    // the success of another change cannot replace it at once.
    tellOutcome('info', 'dispatch.toasts.partialDispatchTitle', text, {
      name: left,
      title: FAILED[0],
      text: sentenceOf(failure, translate, FAILED[1]),
    });
  } else {
    // The order codes are missing here because runChange got them as its name, and its teller puts
    // them before error texts.
    tellOutcome('error', FAILED[0], sentenceOf(failure, translate, FAILED[1]));
  }
}

/**
 * Sends the driver out with all selected orders, and leaves the board to the next driver meanwhile. Orders that could not be
 * given are selected again, for another try.
 */
export async function assignOrdersToDriverFlow(driver: FleetDriver): Promise<void> {
  // runChange refuses a second run too, but the first one has emptied the selection by then:
  // without this line a double tap would be told that no orders are selected.
  if (isRunning('assign', driver.driverKey)) return;
  const { selectedOrders, reassignedOrderId } = useBoardState.getState();
  const { ordersById, counts } = currentBoard();
  const orders = selectedOrders.map(({ id }) => ordersById.get(id));
  if (orders.length === 0) {
    tell('error', 'dispatch.toasts.noOrdersSelectedTitle', translate('dispatch.toasts.noOrdersSelectedMsg'));
    return;
  }
  if (!orders.every(isOrderDispatchable)) {
    tell(
      'error',
      'dispatch.toasts.orderNotDispatchableTitle',
      translate('dispatch.toasts.orderNotDispatchableAssignMsg'),
    );
    return;
  }
  const { driverKey, driverPoolType, name } = driver;
  const activeOrders = counts.get(driverKey)?.activeOrders;
  if (resolveEffectiveDriverStatus(driver, activeOrders) === DRIVER_STATUSES.OFFLINE) return;

  const { activeRestaurant } = getCurrentTenantScope();
  // This very array marks an untouched selection: the comparison after the requests is by
  // identity, not by length.
  const noOrders: typeof selectedOrders = [];
  const work: Work = async (isHere, tellOutcome) => {
    setBoardState({ selectedOrders: noOrders, reassignedOrderId: null });
    const failures = new Map<number, unknown>();
    // Each request has its own catch, so a refused order does not stop those after it. The place
    // also finds the order in the list above, which has the same sequence.
    for (const [place, { id, shownDriverId }] of selectedOrders.entries()) {
      const miles = calculateOrderDistance(orders[place], activeRestaurant);
      await fleetOperations
        .assignDeliveryDriver(id, driverKey, miles, driverPoolType, shownDriverId)
        .catch((error: unknown) => failures.set(id, error));
    }
    if (!isHere()) return;
    // Whoever wants to take an order from the driver who has got it meanwhile has to choose it anew. One that is delivered or
    // cancelled by now would keep all others from going out.
    const { ordersById: present } = currentBoard();
    // If order 2 failed for lack of a network and order 3 with GivenMeanwhileError, just 2 can be
    // selected again, while the toast counts both.
    const left = selectedOrders.filter(
      ({ id }) =>
        failures.has(id) &&
        !(failures.get(id) instanceof GivenMeanwhileError) &&
        isOrderDispatchable(present.get(id)),
    );
    // What the dispatcher has selected since is for another driver.
    if (left.length > 0 && useBoardState.getState().selectedOrders === noOrders) {
      setBoardState({ selectedOrders: left, reassignedOrderId });
    }
    tellDispatched(tellOutcome, name, orders, failures, reassignedOrderId !== null);
    await reloadBoard();
  };
  await runChange('assign', driverKey, work, FAILED, codesOf(orders));
}

export function startReassign(order: DispatchOrder): void {
  if (!isOrderDispatchable(order)) return;
  selectOnly(order, true);
  tell(
    'info',
    'dispatch.toasts.selectNewDriverTitle',
    translate('dispatch.toasts.selectNewDriverMsg', { order: order.orderCode }),
  );
}

export function selectToAssign(order: DispatchOrder): void {
  selectOnly(order);
  tell(
    'info',
    'dispatch.toasts.orderSelectedTitle',
    translate('dispatch.toasts.orderSelectedMsg', { order: order.orderCode }),
  );
}
