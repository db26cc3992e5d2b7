import { searchable } from '../../../app/shared/fields';
import { formatOrderCode } from '../../../app/shared/formatters';
import { matchesPhone } from '../../../app/shared/phoneSearch';
import type { StatusFilter } from './boardState';
import { DISPATCH_STATUSES, type DispatchOrder } from './dispatchOrder';

export const DISPATCH_PAGE_SIZE = 15;
export const DISPATCH_STATUS_FILTERS: readonly StatusFilter[] = ['all', ...DISPATCH_STATUSES];

type Orders = readonly DispatchOrder[];

export function searchOrders(orders: Orders, searchText: string): Orders {
  const query = searchable(searchText.trim());
  if (!query) return orders;
  return orders.filter(
    ({ id, orderNumber, customerName, customerPhone, driverName }) =>
      [formatOrderCode(orderNumber), customerName, driverName, String(id)].some((text) =>
        searchable(text ?? '').includes(query),
      ) || matchesPhone(customerPhone, query),
  );
}

export const filterOrders = (orders: Orders, filter: StatusFilter): Orders =>
  filter === 'all' ? orders : orders.filter(({ dispatchStatus }) => dispatchStatus === filter);

export function pageOf(orders: Orders, chosenPage: number) {
  const pageCount = Math.max(1, Math.ceil(orders.length / DISPATCH_PAGE_SIZE));
  const page = Math.min(chosenPage, pageCount);
  const start = (page - 1) * DISPATCH_PAGE_SIZE;
  return { page, pageCount, shown: orders.slice(start, start + DISPATCH_PAGE_SIZE) };
}
