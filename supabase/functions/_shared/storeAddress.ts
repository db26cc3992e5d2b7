import { Refusal } from './refusal.ts';

type Fields = Record<string, string | null | undefined>;

/** As the restaurants' rows have it: in fields or as one text. */
export type StoreAddress = Fields | string | null;

/** "218 Battery Walk, Suite 2, Burlington, VT 05401" */
const ONE_LINE = /^(.+),\s*([^,]+),\s*([^,]+?)[\s,]+(\d{5}(?:-\d{4})?)(?:,\s*(?:USA?|United States))?$/i;

function readText(text: string): Fields {
  const [, street, city, state, zip] = ONE_LINE.exec(text.trim()) ?? [];
  return { street, city, state, zip };
}

export function toProcessorAddress(address: StoreAddress) {
  const fields = typeof address === 'string' ? readText(address) : (address ?? {});
  const { street, city, state, country } = fields;
  const postalCode = fields['zip'] || fields['zipcode'] || fields['postal_code'] || fields['postcode'];
  if (!street || !city || !state || !postalCode) {
    throw new Refusal(400, "Card readers need the store's full address: street, city, state and ZIP code.");
  }
  return { line1: street, city, state, postal_code: postalCode, country: country || 'US' };
}
