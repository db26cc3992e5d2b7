import { useDeferredValue, useMemo } from 'react';
import { useStore } from 'zustand';
import type { OrderView } from '../../app/services/orders/types';
import { usePage } from '../ui/pages';
import { lastingView } from './list/lastingView';
import {
  searchOrders,
  type SortConfig,
  sortedBy,
  type SortKey,
  sortOrders,
  type StatusFilter,
} from './orderList';

export const PAGE_SIZE = 10;

interface View {
  status: StatusFilter;
  search: string;
  sort: SortConfig;
}

export const orderListView = lastingView<View>({
  status: 'all',
  search: '',
  sort: { key: 'createdAt', direction: 'desc' },
});

/** Another view begins at its start: the page of the former one may lie behind its end. */
const look = (change: Partial<View>) => orderListView.setState({ ...change, page: 1 });

const setPage = (page: number) => orderListView.setState({ page });
const setStatus = (status: StatusFilter) => look({ status });
const setSearch = (search: string) => look({ search });
const sortBy = (key: SortKey) => look({ sort: sortedBy(key, orderListView.getState().sort) });

/** What staff want to see of the orders, in pages. */
export function useOrderList(orders: readonly OrderView[]) {
  const { status, search, sort, page } = useStore(orderListView);
  // Typing is never held up by a long list.
  const searched = useDeferredValue(search);
  const found = useMemo(() => searchOrders(orders, searched), [orders, searched]);
  const sorted = useMemo(
    () => sortOrders(status === 'all' ? found : found.filter((order) => order.status === status), sort),
    [found, status, sort],
  );
  const { shown, ...pages } = usePage(sorted, PAGE_SIZE, page);
  const isFiltered = search !== '' || status !== 'all';
  return {
    status,
    search,
    sort,
    shown,
    pages: { ...pages, setPage },
    isFiltered,
    setStatus,
    setSearch,
    sortBy,
  };
}
