import { render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { restoreOrder } from '../../../app/services/checkout/takingBack/restoreOrder';
import type { OrderView } from '../../../app/services/orders/types';
import { orderService } from '../../../app/services/OrderService';
import { RestoringOrder } from './RestoringOrder';

it('shows that an order is fetched for the cart, and gives it up when the list is left', async () => {
  let answer = (_order: OrderView) => {};
  const late = new Promise<OrderView>((resolve) => (answer = resolve));
  vi.spyOn(orderService, 'getOrderById').mockReturnValue(late);
  const openCounter = vi.fn<() => void>();
  const restored = restoreOrder({
    orderId: 7,
    mayBeRestored: () => true,
    openCounter,
    failure: 'common.error',
  });
  const { unmount } = render(<RestoringOrder />);
  expect(screen.getByText('Loading the order into the cart...')).toBeTruthy();
  unmount();
  answer(orderService.transformOrder({ id: 7, status: 'abandoned' }));
  expect(await restored).toBe(false);
  expect(openCounter).not.toHaveBeenCalled();
});
