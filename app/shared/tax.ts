import { isRecord } from './fields';
import { type NumberLike, readNumber } from './numbers';
import { US_PREPARED_FOOD_TAX_RATES, US_STATE_NAME_TO_CODE, ZIP_PREFIX_RANGES } from './usStates';

/** @public Named here for other programs. */
export { US_PREPARED_FOOD_TAX_RATES, US_STATE_NAME_TO_CODE };

export interface TaxRateResolution {
  /** A fraction: 0.0725 for 7.25 %. */
  rate: number;
  ratePercent: number;
  stateCode: string | null;
  zip: string | null;
  source: 'location_override' | 'db_zip' | 'db_state' | 'us_state_table' | 'default_fallback';
  label: string;
}

export interface TaxedLocation {
  /** The location's own rate in percent, above all others. */
  tax_rate?: NumberLike;
  address?: unknown;
}

/** A row of the taxes table; `rates` may be a JSON text. */
export interface TaxRow {
  rates?: unknown;
  state?: string | null;
  zipcodes?: unknown;
}

const DEFAULT_PERCENT = 6;
const MAX_PERCENT = 25;

export function extractUsZip5(value: unknown): string | null {
  if (typeof value !== 'string' && typeof value !== 'number') return null;
  return /^\d{5}/.exec(String(value).trim())?.[0] ?? null;
}

export function normalizeUsStateCode(value: unknown): string | null {
  if (typeof value !== 'string') return null;
  const name = value.trim().toUpperCase().replace(/\s+/g, ' ');
  return US_STATE_NAME_TO_CODE[name.replaceAll('.', '')] ?? US_STATE_NAME_TO_CODE[name] ?? null;
}

export function inferUsStateFromZip(value: unknown): string | null {
  const prefix = Number(extractUsZip5(value)?.slice(0, 3));
  return ZIP_PREFIX_RANGES.find(([first, last]) => first <= prefix && prefix <= last)?.[2] ?? null;
}

/** "7.25%" */
export function formatTaxPercent(percent: NumberLike): string {
  const number = readNumber(percent);
  return Number.isFinite(number) && number > 0 ? `${Math.round(number * 1000) / 1000}%` : '0%';
}

function readPercent(value: unknown): number | null {
  const percent = readNumber(value);
  return percent >= 0 && percent <= MAX_PERCENT ? percent : null;
}

function parseRates(rates: unknown): unknown {
  if (typeof rates !== 'string') return rates;
  try {
    return JSON.parse(rates);
  } catch {
    return null;
  }
}

function readRowPercent(row: TaxRow | null | undefined): number | null {
  const rates = parseRates(row?.rates);
  return isRecord(rates) ? readPercent(rates.default ?? rates.fastfood) : null;
}

function resolution(
  source: TaxRateResolution['source'],
  ratePercent: number,
  stateCode: string | null,
  zip: string | null,
): TaxRateResolution {
  const label = `Sales Tax (${formatTaxPercent(ratePercent)}${stateCode ? ` ${stateCode}` : ''})`;
  return { rate: ratePercent / 100, ratePercent, stateCode, zip, source, label };
}

/** The rate that a location's orders are taxed at: its own, else its tax row's, its state's, or a default. */
export function resolveUsTaxRate({
  location,
  dbTaxRow,
}: { location?: TaxedLocation | null; dbTaxRow?: TaxRow | null } = {}): TaxRateResolution {
  const address = isRecord(location?.address) ? location.address : {};
  const zip = extractUsZip5(address.zip || address.zipcode || address.postal_code || address.postcode);
  const state = normalizeUsStateCode(address.state) ?? inferUsStateFromZip(zip);

  const override = location?.tax_rate;
  const ownPercent = override == null || override === '' ? null : readPercent(override);
  if (ownPercent !== null) return resolution('location_override', ownPercent, state, zip);

  const rowPercent = readRowPercent(dbTaxRow);
  if (rowPercent !== null) {
    const zipcodes = dbTaxRow?.zipcodes;
    const isForZip = zip !== null && Array.isArray(zipcodes) && zipcodes.includes(zip);
    const rowState = normalizeUsStateCode(dbTaxRow?.state) ?? state;
    return resolution(isForZip ? 'db_zip' : 'db_state', rowPercent, rowState, zip);
  }

  const statePercent = state === null ? undefined : US_PREPARED_FOOD_TAX_RATES[state];
  if (statePercent !== undefined) return resolution('us_state_table', statePercent, state, zip);
  return resolution('default_fallback', DEFAULT_PERCENT, null, null);
}
