import { useEffect, useRef } from 'react';
import { freeIdleDrivers } from '../../app/data/drivers/cancellation';
import { DRIVER_POOL_TYPES, DRIVER_STATUSES } from '../../app/shared/vocab';
import { useFleetStore } from '../../app/store/drivers/fleet';
import { useOrderStore } from '../../app/store/useOrderStore';
import { endSettleQuestion } from './actions/shifts';
import { useDispatchBoard } from './board/board';
import { deselect, startBoardAnew, useBoardState } from './board/boardState';
import { activeDeliveriesOfDriver } from './board/deliveries';
import { isOrderDispatchable } from './board/dispatchOrder';

/** Keeps what the dispatcher is doing in step with what others do. */
export function useBoardUpkeep(): void {
  const { ordersById } = useDispatchBoard();
  useEffect(() => startBoardAnew, []);
  useEffect(() => deselect((id) => !isOrderDispatchable(ordersById.get(id))), [ordersById]);
  useOpenSettleQuestion();
  useStaleDriverSelfHeal();
}

/** Whoever confirmed the pay of a shift that is settled by now would hand it out twice. */
function useOpenSettleQuestion(): void {
  const question = useBoardState((board) => board.confirmSettleShift);
  const isGone = useFleetStore(
    ({ driverShifts, shiftsState }) =>
      question !== null && shiftsState === 'read' && !driverShifts.some(({ id }) => id === question.shift.id),
  );
  useEffect(() => {
    if (question && isGone) endSettleQuestion(question);
  }, [question, isGone]);
}

/**
 * Sets drivers free who count as on the road without a delivery. The lists here may lag behind another register, so the
 * backend is asked about their deliveries first; and once for each driver is enough.
 */
function useStaleDriverSelfHeal(): void {
  const { drivers, counts } = useDispatchBoard();
  const isReading = useFleetStore(({ loading, isRefreshing }) => loading || isRefreshing);
  const isBookLoading = useOrderStore(({ isLoading }) => isLoading);
  const healed = useRef(new Set<number>());
  useEffect(() => {
    if (isReading || isBookLoading) return;
    const stale = drivers
      .filter(
        (driver) =>
          driver.driverPoolType === DRIVER_POOL_TYPES.INTERNAL &&
          driver.status === DRIVER_STATUSES.ON_DELIVERY &&
          !counts.get(driver.driverKey)?.activeOrders &&
          activeDeliveriesOfDriver(driver).length === 0,
      )
      .flatMap(({ driverProfileId: id }) => (id && !healed.current.has(id) ? id : []));
    for (const id of stale) healed.current.add(id);
    if (stale.length > 0) void freeIdleDrivers(stale);
  }, [drivers, counts, isReading, isBookLoading]);
}
