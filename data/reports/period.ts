import type { ResolvedScope } from '../../app/data/scope';
import type { IsoTime } from '../../app/data/types';
import { supabase } from '../../app/services/supabase/client';

/** From `startIso` on, up to but without `endIso`; without an end, up to now. */
export interface Period {
  startIso: IsoTime;
  endIso?: IsoTime | null;
  /** Ends a long reading that nobody waits for any more. */
  signal?: AbortSignal;
}

/** Reads rows of a business, and of one location when there is one, whose time lies in the period. */
export function selectInPeriod<Row>(
  table: string,
  columns: string,
  timeColumn: string,
  { businessId, locationId }: ResolvedScope,
  { startIso, endIso }: Period,
) {
  let query = supabase
    .from(table)
    .select<string, Row>(columns)
    .eq('business_id', businessId)
    .gte(timeColumn, startIso);
  if (locationId != null) query = query.eq('location_id', locationId);
  return endIso ? query.lt(timeColumn, endIso) : query;
}
