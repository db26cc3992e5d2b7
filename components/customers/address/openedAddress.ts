import type { CustomerAddressEntry } from '../../../app/data/types';
import { formatCustomerAddressDisplay } from '../../../app/services/googlePlaces/addressText';

export interface AddressToEdit {
  /** Shown for an address that has no street or no town of its own. */
  initialAddress?: string;
  initialApt?: string;
  initialAddressObj?: CustomerAddressEntry | null;
}

export interface AddressForm {
  address: string;
  apt: string;
  /** What is known of the address as long as its text is left as it is. */
  place: CustomerAddressEntry | null;
}

function addressLine({ street, city, state, zip, postcode }: CustomerAddressEntry): string {
  return street && city ? formatCustomerAddressDisplay({ street, city, state, zip, postcode }) : '';
}

/** As addresses typed by hand are stored: "12 Elm St, 4B". */
const withoutApt = (text: string, apt: string): string =>
  apt && text.toLowerCase().endsWith(`, ${apt.toLowerCase()}`) ? text.slice(0, -apt.length - 2) : text;

/** The apartment has a field of its own. Left in the text too, a corrected one would be stored beside the old one. */
export function openAddress({
  initialAddress = '',
  initialApt = '',
  initialAddressObj = null,
}: AddressToEdit): AddressForm {
  const stored = initialAddressObj;
  const address =
    (stored && addressLine(stored)) || withoutApt(initialAddress, initialApt) || stored?.street || '';
  const formatted = address || stored?.formatted || '';
  return { address, apt: initialApt, place: stored && { ...stored, formatted, apt: '', apartment: '' } };
}

/** The apartment of a picked place, unless one was typed. */
export const aptAfterPick = (typedApt: string, place: CustomerAddressEntry | null): string =>
  typedApt.trim() ? typedApt : place?.apt || typedApt;
