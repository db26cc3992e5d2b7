import { useDeferredValue, useMemo, useState } from 'react';
import type { SavedOrder } from '../../../services/SavedService';
import { usePages } from '../../ui/pages';
import { searchOrders } from '../orderList';

export const SAVED_PAGE_SIZE = 8;
export const SAVED_TYPES = ['dine-in', 'pickup', 'delivery'] as const;
export type SavedType = 'all' | (typeof SAVED_TYPES)[number];

const isOf = (type: string) => (order: SavedOrder) => order.fulfillment_type.toLowerCase() === type;

export const countByType = (orders: readonly SavedOrder[], type: string): number =>
  orders.filter(isOf(type)).length;

/** What staff want to see of the saved orders, in pages. */
export function useSavedList(orders: readonly SavedOrder[]) {
  const [type, setType] = useState<SavedType>('all');
  const [search, setSearch] = useState('');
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
  const { shown, ...pages } = usePages(found, SAVED_PAGE_SIZE);
  return {
    type,
    search,
    found,
    shown,
    pages,
    isFiltered: search !== '' || type !== 'all',
    setType: (next: SavedType) => {
      setType(next);
      pages.setPage(1);
    },
    setSearch: (next: string) => {
      setSearch(next);
      pages.setPage(1);
    },
  };
}
