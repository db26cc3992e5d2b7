import { create } from 'zustand';
import type { DeliveryAssignment, DriverShift } from '../../../app/data/types';
import type { OrderView } from '../../../app/services/orders/types';
import type { FleetDriver } from '../../../app/store/drivers/types';
import { registerResetOnScopeChange } from '../../../app/utils/authStorage';
import type { PrintJobRecord } from '../../../services/print/types';
import { currentBoard } from './board';
import { type DispatchOrder, type DispatchStatus, isOrderDispatchable } from './dispatchOrder';

export type StatusFilter = 'all' | DispatchStatus;
export type PoolFilter = 'all' | 'internal' | 'pooled';

interface SelectedOrder {
  id: number;
  /** Whom the dispatcher saw on the order when choosing it. Another register may send somebody else meanwhile. */
  shownDriverId: number | null;
}

/** The amounts of a shift that somebody is changing, as typed and as they were found. */
export interface LedgerEdit {
  shiftId: number;
  driver: DriverShift['driver'];
  float: string;
  drops: string;
  found: { float: string; drops: string };
}

/** Whether money may change hands for a shift as it stood when the question opened. */
export interface SettleQuestion {
  shift: DriverShift;
  /** Delivered orders whose card is only held: a tip may still be added to them. */
  heldOrders: readonly OrderView[];
  /** Tells the backend this question, asked again, from another register's. */
  key: string;
}

interface BoardState {
  /** In the order in which they were selected. */
  selectedOrders: readonly SelectedOrder[];
  /** The selected order whose driver is to be replaced. */
  reassignedOrderId: number | null;

  searchText: string;
  statusFilter: StatusFilter;
  currentPage: number;
  poolFilter: PoolFilter;
  /** The order that another tab has sent the dispatcher to; the token tells one request from the next. */
  focus: { orderId: number; token: string } | null;

  detailOrderId: number | null;
  showSettlementModal: boolean;
  ledgerEdit: LedgerEdit | null;
  /** Questions that wait for an answer hold what they were asked about: it may change until then. */
  confirmUnassignOrder: DispatchOrder | null;
  confirmReturnDriver: { driver: FleetDriver; deliveries: readonly DeliveryAssignment[] } | null;
  confirmSettleShift: SettleQuestion | null;
  printedRapport: { job: PrintJobRecord; shift: DriverShift } | null;
}

/** What the dispatcher is doing on the board. It begins anew at each visit and at each location. */
export const useBoardState = create<BoardState>(() => ({
  selectedOrders: [],
  reassignedOrderId: null,
  searchText: '',
  statusFilter: 'all',
  currentPage: 1,
  poolFilter: 'all',
  focus: null,
  detailOrderId: null,
  showSettlementModal: false,
  ledgerEdit: null,
  confirmUnassignOrder: null,
  confirmReturnDriver: null,
  confirmSettleShift: null,
  printedRapport: null,
}));

export const setBoardState = useBoardState.setState;

export const startBoardAnew = (): void => setBoardState(useBoardState.getInitialState());
registerResetOnScopeChange(startBoardAnew);

const toSelected = ({ id, driverProfileId }: DispatchOrder): SelectedOrder => ({
  id,
  shownDriverId: driverProfileId,
});

export const selectOnly = (order: DispatchOrder, isReassigned = false): void =>
  setBoardState({
    selectedOrders: [toSelected(order)],
    reassignedOrderId: isReassigned ? order.id : null,
  });

export function toggleSelect(orderId: number): void {
  const order = currentBoard().ordersById.get(orderId);
  if (!isOrderDispatchable(order)) return;
  setBoardState(({ selectedOrders }) => {
    const others = selectedOrders.filter(({ id }) => id !== orderId);
    const isAdded = others.length === selectedOrders.length;
    return { selectedOrders: isAdded ? [...others, toSelected(order)] : others, reassignedOrderId: null };
  });
}

export function deselect(isDone: (orderId: number) => boolean): void {
  const { selectedOrders, reassignedOrderId } = useBoardState.getState();
  const left = selectedOrders.filter(({ id }) => !isDone(id));
  if (left.length === selectedOrders.length) return;
  const isStillReassigned = left.some(({ id }) => id === reassignedOrderId);
  setBoardState({ selectedOrders: left, reassignedOrderId: isStillReassigned ? reassignedOrderId : null });
}
