/** Tells one piece of work from its repetitions; the backend does each key's work once. */
export function generateIdempotencyKey(prefix = 'pos'): string {
  return `${prefix}_${Date.now()}_${Math.random().toString(36).slice(2, 10)}`;
}

const TRY_MARK = '~';

/**
 * The key of a further try to pay the same cart with other tenders. Both tries create the one order, so that it can't be
 * paid twice when the first try had reached the backend after all.
 */
export const keyOfTry = (key: string, index: number) => (index ? `${key}${TRY_MARK}${index}` : key);

export const orderKeyOf = (checkoutKey: string) => checkoutKey.split(TRY_MARK)[0];

/** The key of the order that takes what the one under the given key can't take any more. */
export const keyApart = (checkoutKey: string, what: 'sold' | 'rest') => `${orderKeyOf(checkoutKey)}_${what}`;
