import type { Id } from '../../data/types';
import { type TaxedLocation, resolveUsTaxRate } from '../../shared/tax';

export interface TaxRate {
  taxRate: number;
  taxLabel: string;
}

/** The last rate found for each location, for a time without a network. */
export type KnownTaxRates = Record<string, TaxRate>;

/** A location record, or a ZIP code alone. */
export type TaxPlace = (TaxedLocation & { id?: Id }) | string | number | null | undefined;

const toTaxRate = ({ rate, label }: ReturnType<typeof resolveUsTaxRate>): TaxRate => ({
  taxRate: rate,
  taxLabel: label || 'Sales Tax',
});

const toLocation = (place: TaxPlace) =>
  typeof place === 'string' || typeof place === 'number'
    ? { address: { zip: String(place) } }
    : (place ?? null);

async function readTaxRow({ address }: TaxedLocation) {
  // Only now: the start of the app can do without the reports' reads.
  const { fetchTaxRowForLocation } = await import('../../../data/reportsRepo');
  return fetchTaxRowForLocation({ address });
}

interface TaxRateAnswer {
  found: TaxRate;
  /** What is known of the locations' rates from now on. */
  known: KnownTaxRates;
  /** False for the last known rate, or a guess, where the rate could not be read. */
  isCertain: boolean;
}

/** Never rejects. */
export async function findTaxRate(place: TaxPlace, known: KnownTaxRates): Promise<TaxRateAnswer> {
  const location: (TaxedLocation & { id?: Id }) | null = toLocation(place);
  const id = location?.id;
  const ofLastTime = id == null ? undefined : known[id];
  try {
    // A location with a rate of its own needs no other: until it came, orders would be taxed as at the location before.
    const needsRow = location && resolveUsTaxRate({ location }).source !== 'location_override';
    const row = needsRow ? await readTaxRow(location) : null;
    const found = toTaxRate(resolveUsTaxRate({ location, dbTaxRow: row }));
    if (row === undefined) return { found: ofLastTime ?? found, known, isCertain: false };
    return { found, known: id == null ? known : { ...known, [id]: found }, isCertain: true };
  } catch (error) {
    console.warn('[useCartStore] fetchTaxRate error:', error instanceof Error ? error.message : error);
    return { found: ofLastTime ?? toTaxRate(resolveUsTaxRate()), known, isCertain: false };
  }
}
