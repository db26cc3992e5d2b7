import { useEffect, useState } from 'react';
import type { OrderView } from '../../app/services/orders/types';
import { orderService } from '../../app/services/OrderService';
import { useOrderStore } from '../../app/store/useOrderStore';

/** An order as it is now, whichever register changes it. */
export function usePresentOrder(orderId: number | null): OrderView | null {
  const listed = useOrderStore((book) => (orderId === null ? undefined : book.ordersById.get(orderId)));
  const [last, setLast] = useState<OrderView | null>(null);
  if (listed && listed !== last) setLast(listed);

  const hasLeftList = orderId !== null && !listed;
  useEffect(() => {
    // One that is filed away or parked leaves the list; staff who look at it must learn that, too.
    if (hasLeftList) void orderService.getOrderById(orderId).then(setLast, () => {});
  }, [hasLeftList, orderId]);

  return listed ?? (last?.id === orderId ? last : null);
}
