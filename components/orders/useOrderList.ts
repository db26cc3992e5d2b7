import { useCallback, useDeferredValue, useMemo, useState } from 'react';
import type { OrderView } from '../../app/services/OrderService';
import { usePages } from '../ui/pages';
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

const EVERYTHING: View = { status: 'all', search: '', sort: { key: 'createdAt', direction: 'desc' } };

/** What staff want to see of the orders, in pages. */
export function useOrderList(orders: readonly OrderView[]) {
  const [{ status, search, sort }, setView] = useState(EVERYTHING);
  // Typing is never held up by a long list.
  const searched = useDeferredValue(search);
  const found = useMemo(() => searchOrders(orders, searched), [orders, searched]);
  const sorted = useMemo(
    () => sortOrders(status === 'all' ? found : found.filter((order) => order.status === status), sort),
    [found, status, sort],
  );
  const { shown, setPage, ...pages } = usePages(sorted, PAGE_SIZE);

  /** Another view begins at its start: the page of the former one may lie behind its end. */
  const look = useCallback(
    (change: (view: View) => Partial<View>) => {
      setView((view) => ({ ...view, ...change(view) }));
      setPage(1);
    },
    [setPage],
  );
  return {
    status,
    search,
    sort,
    shown,
    pages: { ...pages, setPage },
    isFiltered: search !== '' || status !== 'all',
    setStatus: useCallback((next: StatusFilter) => look(() => ({ status: next })), [look]),
    setSearch: useCallback((next: string) => look(() => ({ search: next })), [look]),
    sortBy: useCallback((key: SortKey) => look((view) => ({ sort: sortedBy(key, view.sort) })), [look]),
  };
}
