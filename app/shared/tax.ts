export interface TaxRateResolution {
  /** A fraction: 0.0725 for 7.25 %. */
  rate: number;
  ratePercent: number;
  stateCode: string | null;
  zip: string | null;
  source: 'location_override' | 'db_zip' | 'db_state' | 'us_state_table' | 'default_fallback';
  label: string;
}
