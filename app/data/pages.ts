import type { PostgrestSingleResponse } from '@supabase/supabase-js';
import { rowsOf } from './answers';
import type { IsoTime } from './types';

/** The backend hands out no more rows at once, whatever a query asks for. */
const ROWS_PER_PAGE = 1000;

interface RowQuery<Row> extends PromiseLike<PostgrestSingleResponse<Row[]>> {
  lte: (column: string, value: string) => RowQuery<Row>;
  or: (conditions: string) => RowQuery<Row>;
  order: (column: string, options: { ascending: boolean }) => RowQuery<Row>;
  limit: (count: number) => RowQuery<Row>;
}

interface DatedRow {
  id: number;
  created_at: IsoTime;
}

interface Reading {
  /** The most rows that are wanted. */
  most?: number;
  /** Ends the reading before its next page. */
  signal?: AbortSignal;
}

/**
 * All rows of a query, newest first. Each page goes on from the last row read: counted from the
 * start, the pages would shift with every sale that is made meanwhile.
 */
export async function readNewestFirst<Row extends DatedRow>(
  select: () => RowQuery<Row>,
  { most = Number.POSITIVE_INFINITY, signal }: Reading = {},
): Promise<Row[]> {
  const rows: Row[] = [];
  for (;;) {
    const size = Math.min(ROWS_PER_PAGE, most - rows.length);
    const last = rows.at(-1);
    const query = last
      ? select().lte('created_at', last.created_at).or(`created_at.lt.${last.created_at},id.lt.${last.id}`)
      : select();
    const page = query
      .order('created_at', { ascending: false })
      .order('id', { ascending: false })
      .limit(size);
    const found = rowsOf<Row>(await page);
    rows.push(...found);
    if (found.length < size || rows.length >= most) return rows;
    if (signal?.aborted) throw new Error('Nobody waits for these rows any more.');
  }
}
