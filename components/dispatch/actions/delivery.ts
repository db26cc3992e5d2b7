/*
 * Carries out what happens to an order once it has a driver: picked up, delivered, taken off the
 * driver again, or finished by the driver's return. The request functions put a question into the
 * board state where one is needed, and the flow that answers it clears the question before it
 * sends anything. The changes run through runChange, which ignores a repeated press and words
 * failures. After the backend has answered, a flow stops if the location has changed; otherwise it
 * tells the outcome and reloads the board.
 */
import { translate } from '../../../app/i18n/translate';
import { fleetOperations } from '../../../app/services/drivers';
import type { FleetDriver } from '../../../app/store/drivers/types';
import { setBoardState } from '../board/boardState';
import { activeDeliveriesOfDriver } from '../board/deliveries';
import { type DispatchOrder, hasDriver, isOrderDispatchable } from '../board/dispatchOrder';
import { isRunning, reloadBoard, runChange, tell, type Work } from './change';

const { markDeliveryPickedUp, markDeliveryDelivered, markDriverReturned, unassignDeliveryDriver } =
  fleetOperations;

const DELIVERED_NOTE = '[POS_DISPATCH_DELIVERED]';
const STATUS_FAILED = [
  'dispatch.toasts.statusUpdateFailedTitle',
  'dispatch.toasts.statusUpdateFailedMsg',
] as const;

/**
 * The name in done yields both translation keys: orderPickedUp becomes orderPickedUpMsg and
 * orderPickedUpTitle, so a new value needs both texts.
 */
async function changeStatus(
  order: DispatchOrder,
  change: (assignmentId: number) => Promise<unknown>,
  done: 'orderPickedUp' | 'orderDelivered',
): Promise<void> {
  const { assignment, orderCode } = order;
  if (!assignment || !isOrderDispatchable(order)) return;
  const work: Work = async (isHere, tellOutcome) => {
    await change(assignment.id);
    if (!isHere()) return;
    const text = translate(`dispatch.toasts.${done}Msg`, { order: orderCode });
    tellOutcome('success', `dispatch.toasts.${done}Title`, text);
    await reloadBoard();
  };
  // Pick-up and delivery share this key, so a tap on one is ignored while the other still runs for
  // the same assignment.
  await runChange('deliver', assignment.id, work, STATUS_FAILED, orderCode);
}

export const markPickedUpFlow = (order: DispatchOrder): Promise<void> =>
  changeStatus(order, (id) => markDeliveryPickedUp(id), 'orderPickedUp');

/** What was due at the door counts as collected. */
export const markDeliveredFlow = (order: DispatchOrder): Promise<void> =>
  changeStatus(order, (id) => markDeliveryDelivered(id, { podNote: DELIVERED_NOTE }), 'orderDelivered');

function refuseUndispatch(): void {
  tell(
    'error',
    'dispatch.toasts.orderNotDispatchableTitle',
    translate('dispatch.toasts.orderNotDispatchableUnassignMsg'),
  );
}

export function requestUnassign(order: DispatchOrder): void {
  if (!hasDriver(order)) return;
  // The order is stored as it is now, and its driverProfileId is what the confirmed flow later
  // sends.
  if (isOrderDispatchable(order)) setBoardState({ confirmUnassignOrder: order });
  else refuseUndispatch();
}

/** Takes off the driver whom the question named, and nobody who got the order since. */
export async function unassignOrderFlow(order: DispatchOrder): Promise<void> {
  setBoardState({ confirmUnassignOrder: null });
  const work: Work = async (isHere, tellOutcome) => {
    await unassignDeliveryDriver(order.id, order.driverProfileId);
    if (!isHere()) return;
    tellOutcome(
      'success',
      'dispatch.toasts.orderUndispatchedTitle',
      translate('dispatch.toasts.orderUndispatchedMsg', { order: order.orderCode }),
    );
    await reloadBoard();
  };
  const failed = ['dispatch.toasts.undispatchFailedTitle', 'dispatch.toasts.undispatchFailedMsg'] as const;
  await runChange('undispatch', order.id, work, failed, order.orderCode);
}

/** A driver with orders on the way is asked about first. */
export function requestReturn(driver: FleetDriver): void {
  // Without this check a second tap could open the question while the return is already under way.
  if (isRunning('return', driver.driverKey)) return;
  const deliveries = activeDeliveriesOfDriver(driver);
  if (deliveries.length > 0) setBoardState({ confirmReturnDriver: { driver, deliveries } });
  else void driverReturnFlow(driver);
}

/**
 * Without a question the list stays empty, and the request names no deliveries to complete.
 */
export async function driverReturnFlow(
  driver: FleetDriver,
  deliveries: readonly { id: number }[] = [],
): Promise<void> {
  setBoardState({ confirmReturnDriver: null });
  const work: Work = async (isHere, tellOutcome) => {
    // These are the deliveries that the question listed. If it showed 11 and 12 and the driver has
    // got 13 since, 13 is not sent along.
    const completeActiveDeliveries = deliveries.map(({ id }) => id);
    const { completedCount, isAvailable } = await markDriverReturned(driver.driverKey, {
      completeActiveDeliveries,
    });
    if (!isHere()) return;
    const names = { driver: driver.name, count: completedCount };
    if (!isAvailable) {
      tellOutcome('info', 'dispatch.driverStatus.on_delivery', translate('fleet.stillOut', names));
    } else {
      // The count is the backend's, not the length of the list sent: 0 completed gives the plain
      // text that the driver is available.
      const text = completedCount > 0 ? 'driverReturnedCompleted' : 'driverNowAvailable';
      tellOutcome(
        'success',
        'dispatch.toasts.driverAvailableTitle',
        translate(`dispatch.toasts.${text}`, names),
      );
    }
    await reloadBoard();
  };
  const failed = [
    'dispatch.toasts.returnUpdateFailedTitle',
    'dispatch.toasts.returnUpdateFailedMsg',
  ] as const;
  await runChange('return', driver.driverKey, work, failed, driver.name);
}
