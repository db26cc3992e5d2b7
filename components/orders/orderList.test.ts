import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { transformOrder } from '../../app/services/orders/transformOrder';
import { orderService } from '../../app/services/OrderService';
import { useOrderStore } from '../../app/store/useOrderStore';
import { resetScopeCaches } from '../../app/utils/authStorage';
import { pageNumbers } from '../ui/pages';
import { searchOrders, sumRevenueCents } from './orderList';
import { useOrderList } from './useOrderList';
import { usePresentOrder } from './usePresentOrder';

const order = (id: number, fields: object = {}) =>
  transformOrder({ id, number: id, status: 'pending', total: 1000, ...fields });

it.each([
  ['47', [47], 'the number of a receipt, and no other'],
  ['#474', [474], 'a number as it is printed'],
  ['74', [474], 'a part of a number'],
  ['ann', [12], 'a name'],
  ['NUÑEZ', [12], 'a name whose accents are typed otherwise'],
  ['(802) 555-01', [12], 'a phone as people read it'],
  ['+1 802 555 0147', [12], 'a phone with its country'],
  ['  ', [474, 47, 12], 'nothing in particular'],
  ['bob', [], 'nobody'],
])('typing "%s" finds %j: %s', (search, expected) => {
  const ann = { customer: { name: 'Ann Núñez', phone: '+18025550147' } };
  const orders = [order(474), order(47), order(12, ann)];
  expect(searchOrders(orders, search).map(({ id }) => id)).toEqual(expected);
});

it('counts as revenue what was paid and not given back', () => {
  const paid = { transaction_id: 1, payment_status: 'paid' };
  const orders = [
    order(1, paid),
    order(2),
    order(3, { ...paid, status: 'refunded' }),
    order(4, { ...paid, status: 'cancelled' }),
    order(5, { ...paid, status: 'done', total: 250 }),
  ];
  expect(sumRevenueCents(orders)).toBe(1250);
});

it.each([
  [1, '1 2 … 10'],
  [4, '1 … 3 4 5 … 10'],
  [5, '1 … 4 5 6 … 10'],
  [10, '1 … 9 10'],
])('page %i of 10 offers %s', (page, expected) => {
  expect(
    pageNumbers(page, 10)
      .map((number) => number ?? '…')
      .join(' '),
  ).toBe(expected);
});

it('shows another view from its start, and the last page when a list gets shorter', () => {
  const orders = Array.from({ length: 25 }, (_, id) => order(id + 1, id < 2 ? { status: 'ready' } : {}));
  const { result, rerender } = renderHook(useOrderList, { initialProps: orders });
  const view = () => ({ page: result.current.pages.page, count: result.current.shown.length });
  act(() => result.current.pages.setPage(3));
  expect(view()).toEqual({ page: 3, count: 5 });
  act(() => result.current.setStatus('ready'));
  expect(view()).toEqual({ page: 1, count: 2 });
  act(() => result.current.setStatus('all'));
  act(() => result.current.pages.setPage(3));
  rerender(orders.slice(0, 15));
  expect(view()).toEqual({ page: 2, count: 5 });
});

it('keeps its view while staff visit other tabs and locations, until they sign out', async () => {
  const orders = [order(1), order(2, { status: 'ready' })];
  const visit = () => renderHook(useOrderList, { initialProps: orders });
  const first = visit();
  act(() => first.result.current.setStatus('ready'));
  first.unmount();
  await resetScopeCaches({ businessId: 1, locationId: 4, scopeVersion: 2 });
  expect(visit().result.current).toMatchObject({ status: 'ready', shown: [{ id: 2 }] });
  await act(() => resetScopeCaches({ businessId: null, locationId: null }));
  expect(visit().result.current).toMatchObject({ status: 'all', shown: orders });
});

it('goes on showing an order that left the list when another register closed it', async () => {
  const open = order(7, { status: 'ready' });
  useOrderStore.setState({ ordersById: new Map([[7, open]]) });
  const { result } = renderHook(() => usePresentOrder(7));
  expect(result.current).toBe(open);
  const cancelled = order(7, { status: 'cancelled', closed: true });
  vi.spyOn(orderService, 'getOrderById').mockResolvedValueOnce(cancelled);
  act(() => {
    useOrderStore.setState({ ordersById: new Map() });
  });
  expect(result.current).toBe(open);
  await vi.waitFor(() => expect(result.current?.status).toBe('cancelled'));
});
