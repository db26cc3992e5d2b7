import { act, fireEvent, render, screen } from '@testing-library/react';
import { expect, it, onTestFinished, vi } from 'vitest';
import { useConnection } from '../../app/providers/network/connection';
import type { OrderView } from '../../app/services/orders/types';
import { orderService } from '../../app/services/OrderService';
import { DOUBLE_TAP_MS } from '../../app/shared/doubleTap';
import { useCartStore } from '../../app/store/cart/store';
import { useOrderStore } from '../../app/store/useOrderStore';
import { setActiveStoreTimeZone } from '../../app/utils/storeTimeZone';
import type { AlertButton } from '../../platform/alert';
import { CustomerPastOrdersModal } from './CustomerPastOrdersModal';

const alert = vi.hoisted(() => vi.fn());
vi.mock('../../platform/alert', () => ({ showNativeAlert: alert }));
vi.mock('../../app/context/ProductContext', () => ({
  useProducts: () => ({
    products: [{ id: 3, name: 'Soup', price: 6 }],
    findParentForVariation: () => null,
    getModifiersForProduct: () => [],
  }),
}));

const fetchOrders = vi.spyOn(orderService, 'fetchOrdersByCustomer');

const order = {
  id: 1,
  createdAt: '2027-01-16T02:30:00Z',
  totalAmount: 1250,
  items: [
    { productId: 3, name: 'Soup', price: 500, quantity: 2 },
    { productId: 4, name: 'Pie', price: 250, quantity: 1 },
  ],
  customerId: 5,
  customerAddress: '1 Oak St, Salem',
  fulfillmentType: 'delivery',
} as OrderView;

const dialog = (customerId: number, onClose = () => {}) => (
  <CustomerPastOrdersModal isOpen customerId={customerId} onClose={onClose} />
);

it('puts an earlier order into the cart in place of what was there', async () => {
  setActiveStoreTimeZone('America/New_York');
  fetchOrders.mockResolvedValue([order]);
  // Of an order that was taken back, and saved as it is.
  useCartStore.getState().addToCart({ id: 9, name: 'Tea', price: 2 });
  const seen = { id: 41, lineIds: [1], dishes: { '[9,"",[]]': 1 } };
  useCartStore.setState({ resumedOrder: { id: 41, seen } });
  useOrderStore.setState({ restoredOrderId: 41 });
  const onClose = vi.fn<() => void>();
  await act(async () => render(dialog(5, onClose)));
  for (const text of ['Jan 15, 2027 9:30 PM', '$12.50', '2x Soup', '1 Oak St, Salem']) {
    expect(screen.getByText(text)).toBeTruthy();
  }
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const reorder = () => fireEvent.click(screen.getByRole('button', { name: 'REORDER' }));
  const answer = (name: string, afterMs = DOUBLE_TAP_MS) => {
    vi.advanceTimersByTime(afterMs);
    const buttons: AlertButton[] = alert.mock.lastCall?.[2];
    return act(async () => buttons.find(({ text }) => text === name)?.onPress?.());
  };
  reorder();
  // A double tap on "Reorder" is no answer.
  await answer('Replace', 100);
  await answer('Cancel');
  expect(useCartStore.getState().cartItems).toMatchObject([{ product: { name: 'Tea' } }]);
  reorder();
  await answer('Replace');
  expect(useCartStore.getState().cartItems).toMatchObject([{ product: { name: 'Soup', price: 6 } }]);
  expect(onClose).toHaveBeenCalledOnce();
  expect(alert.mock.lastCall).toContain('Left out of the order: Pie');
  setActiveStoreTimeZone(null);
});

it("never shows one customer's orders for another, nor none where they are not known", async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {});
  fetchOrders.mockImplementation(async (id) => (id === 5 ? [order] : Promise.reject(new Error('offline'))));
  const { rerender } = render(dialog(5));
  rerender(dialog(6));
  expect(await screen.findByText('Offline')).toBeTruthy();
  expect(screen.queryByText('No past orders found.')).toBeNull();
  expect(logged).toHaveBeenCalledOnce();

  fetchOrders.mockResolvedValue([]);
  useConnection.setState({ isConnected: false });
  act(() => useConnection.setState({ isConnected: true }));
  expect(await screen.findByText('No past orders found.')).toBeTruthy();
  logged.mockRestore();
});
