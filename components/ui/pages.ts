import { useMemo } from 'react';

/** The page numbers to offer: the first, the last and those around the current one; null stands for a gap. */
export function pageNumbers(current: number, count: number): (number | null)[] {
  return Array.from({ length: count }, (_, index) => index + 1).flatMap((page) => {
    if (page === 1 || page === count || Math.abs(page - current) <= 1) return page;
    return Math.abs(page - current) === 2 ? null : [];
  });
}

/** The chosen page of a list, or its last one when it has become shorter. */
export function usePage<Item>(items: readonly Item[], size: number, chosen: number) {
  const pageCount = Math.ceil(items.length / size);
  const page = Math.max(1, Math.min(chosen, pageCount));
  const shown = useMemo(() => items.slice((page - 1) * size, page * size), [items, page, size]);
  return { page, pageCount, shown };
}
