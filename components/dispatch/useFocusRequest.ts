import { useLocalSearchParams } from 'expo-router';
import { useEffect, useRef } from 'react';
import { translate } from '../../app/i18n/translate';
import { useOrderStore } from '../../app/store/useOrderStore';
import { tell } from './actions/change';
import { type DispatchBoard, useDispatchBoard } from './board/board';
import { selectOnly, setBoardState } from './board/boardState';
import { type DispatchOrder, isOrderDispatchable } from './board/dispatchOrder';
import { DISPATCH_PAGE_SIZE } from './board/listing';

/** How another tab asks for an order: by the parameters of the route, all texts. */
export type DispatchFocusParams = {
  focusOrderId?: string;
  focusOrderNumber?: string;
  /** Another one for each request. */
  focusNonce?: string;
};

function showOrder({ orders }: DispatchBoard, order: DispatchOrder, token: string): void {
  const { id: orderId } = order;
  setBoardState({
    searchText: '',
    statusFilter: 'all',
    currentPage: 1 + Math.floor(orders.indexOf(order) / DISPATCH_PAGE_SIZE),
    focus: { orderId, token },
  });
  if (isOrderDispatchable(order)) selectOnly(order);
  else setBoardState({ detailOrderId: orderId });
}

/** Puts the order in front that the route names, once for each request. */
export function useFocusRequest(): void {
  const { focusOrderId, focusOrderNumber, focusNonce } = useLocalSearchParams<DispatchFocusParams>();
  const board = useDispatchBoard();
  const isLoaded = useOrderStore(({ isLoading, lastSyncAt }) => !isLoading && lastSyncAt !== null);
  const lastToken = useRef<string | null>(null);
  useEffect(() => {
    const token = focusNonce || `order:${focusOrderId}`;
    const order = board.ordersById.get(Number(focusOrderId));
    if (!focusOrderId || token === lastToken.current || (!order && !isLoaded)) return;
    lastToken.current = token;
    if (order) {
      showOrder(board, order, token);
      return;
    }
    const text = translate('dispatch.toasts.orderNotReadyMsg', { order: focusOrderNumber || focusOrderId });
    tell('info', 'dispatch.toasts.orderNotReadyTitle', text);
  }, [focusOrderId, focusOrderNumber, focusNonce, board, isLoaded]);
}
