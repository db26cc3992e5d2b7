import { supabase } from '../../app/services/supabase/client';
import { isRecord } from '../../app/shared/fields';
import { extractUsZip5, normalizeUsStateCode } from '../../app/shared/tax';

export interface TaxRow {
  id: number;
  state: string | null;
  zipcodes: string[] | null;
  /** Percent under `default` or `fastfood`; some rows hold the record as text. */
  rates: Record<string, unknown> | string | null;
}

/** The sales-tax row for a location's ZIP, else for its state; undefined when it could not be read. */
export async function fetchTaxRowForLocation(
  location: { address?: unknown } | null,
): Promise<TaxRow | null | undefined> {
  const address = isRecord(location?.address) ? location.address : {};
  const zip = extractUsZip5(address.zip || address.zipcode || address.postal_code);
  const state = normalizeUsStateCode(address.state);
  const taxes = () => supabase.from('taxes').select('*').limit(1);
  const byZip = zip ? await taxes().contains('zipcodes', [zip]).maybeSingle() : null;
  // Not the state's row: the one of the ZIP may hold another rate.
  if (byZip?.error) return undefined;
  if (byZip?.data) return byZip.data;
  const byState = state ? await taxes().eq('state', state).maybeSingle() : null;
  return byState?.error ? undefined : (byState?.data ?? null);
}
