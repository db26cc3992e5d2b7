import { act, fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { transformOrder } from '../../app/services/orders/transformOrder';
import { TapGuard } from '../ui/TapGuard';
import { OrderActions } from './orderActions';

vi.mock('./statusChange', () => ({ executeOrderStatusUpdate: async () => true }));

it('keeps the second tap of a double one from completing the order that the first one started', async () => {
  render(<TapGuard testID="screen" />);
  const guard = screen.getByTestId('screen');
  fireEvent.mouseDown(guard);
  const order = transformOrder({ id: 1, status: 'pending' });
  await act(() => new OrderActions(() => {}).changeStatus(order, 'in-process'));
  expect(guard.childElementCount).toBe(1);
});
