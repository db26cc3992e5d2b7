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

/** The rate of a place, and what is known of the locations' rates afterwards. Never rejects. */
export async function findTaxRate(
  place: TaxPlace,
  known: KnownTaxRates,
): Promise<{ found: TaxRate; known: KnownTaxRates }> {
  try {
    const location: (TaxedLocation & { id?: Id }) | null = toLocation(place);
    const { fetchTaxRowForLocation } = await import('../../../data/reportsRepo');
    const row = location && (await fetchTaxRowForLocation({ address: location.address }));
    const resolution = resolveUsTaxRate({ location, dbTaxRow: row });
    const found = toTaxRate(resolution);
    const id = location?.id;
    if (id == null) return { found, known };
    const couldNotRead = row === undefined && resolution.source !== 'location_override';
    return couldNotRead ? { found: known[id] ?? found, known } : { found, known: { ...known, [id]: found } };
  } catch (error) {
    console.warn('[useCartStore] fetchTaxRate error:', error instanceof Error ? error.message : error);
    return { found: toTaxRate(resolveUsTaxRate()), known };
  }
}
