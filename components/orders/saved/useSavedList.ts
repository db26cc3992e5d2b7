import { useDeferredValue, useMemo } from 'react';
import type { SavedOrder } from '../../../services/savedOrders/types';
import { usePage } from '../../ui/pages';
import { lastingView } from '../list/lastingView';
import { searchOrders } from '../orderList';

export const SAVED_PAGE_SIZE = 8;
export const SAVED_TYPES = ['dine-in', 'pickup', 'delivery'] as const;
export type SavedType = 'all' | (typeof SAVED_TYPES)[number];

const isOf = (type: string) => (order: SavedOrder) => order.fulfillment_type.toLowerCase() === type;

export const countByType = (orders: readonly SavedOrder[], type: string): number =>
  orders.filter(isOf(type)).length;

const useView = lastingView<{ type: SavedType; search: string }>({ type: 'all', search: '' });

const setPage = (page: number) => useView.setState({ page });
const setType = (type: SavedType) => useView.setState({ type, page: 1 });
const setSearch = (search: string) => useView.setState({ search, page: 1 });

/** What staff want to see of the saved orders, in pages. */
export function useSavedList(orders: readonly SavedOrder[]) {
  const { type, search, page } = useView();
  const searched = useDeferredValue(search);
  const found = useMemo(() => {
    const people = orders.map((order) => ({
      order,
      orderNumber: order.orderNumber,
      customerName: order.customer?.name,
      customerPhone: order.customer?.phone,
    }));
    const matches = searchOrders(people, searched).map(({ order }) => order);
    return type === 'all' ? matches : matches.filter(isOf(type));
  }, [orders, type, searched]);
  const { shown, ...pages } = usePage(found, SAVED_PAGE_SIZE, page);
  const isFiltered = search !== '' || type !== 'all';
  return { type, search, found, shown, pages: { ...pages, setPage }, isFiltered, setType, setSearch };
}
