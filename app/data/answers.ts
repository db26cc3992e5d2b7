import type { PostgrestSingleResponse } from '@supabase/supabase-js';

/** What the backend sent; its error is thrown as it came, since callers tell errors apart by code, text and status. */
export function dataOf<Data>(answer: PostgrestSingleResponse<Data>): Data {
  if (answer.error) throw Object.assign(answer.error, { status: answer.status });
  return answer.data;
}

export function rowsOf<Row>(answer: PostgrestSingleResponse<Row[]>): Row[] {
  return dataOf<Row[] | null>(answer) ?? [];
}

/** A procedure that the backend has not got yet. Older backends answer so, and callers then read the tables. */
export function isMissingProcedure(error: { code?: string; message?: string }, name: string): boolean {
  return (
    error.code === 'PGRST202' || error.code === '42883' || (error.message ?? '').toLowerCase().includes(name)
  );
}
