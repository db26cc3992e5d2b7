/** A number as rows, forms and older clients hand it over. */
export type NumberLike = number | string | null | undefined;

const DECIMAL = /^[+-]?(?:\d+\.?\d*|\.\d+)(?:e[+-]?\d+)?$/i;

/** Null and an empty text count as 0; whatever holds no decimal number is NaN. */
export function readNumber(value: unknown): number {
  if (typeof value === 'number') return value;
  if (value === null) return 0;
  if (typeof value !== 'string') return Number.NaN;
  const text = value.trim();
  if (text === '') return 0;
  return DECIMAL.test(text) ? Number(text) : Number.NaN;
}

/** The nearest whole number, exact halves upwards; 0 for what is no finite number. */
export function readWhole(value: unknown): number {
  const number = readNumber(value);
  // The sum turns -0, which would fail comparisons and print as "-0", into 0.
  return Number.isFinite(number) ? Math.round(number) + 0 : 0;
}

/** Whole cents that can't be negative: prices, fees, tips. */
export function readCents(value: unknown): number {
  return Math.max(0, readWhole(value));
}

/** Units of something ordered: at least one. */
export function readQuantity(value: unknown): number {
  return Math.max(1, readWhole(value ?? 1));
}
