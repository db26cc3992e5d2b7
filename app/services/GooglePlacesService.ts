import type { CustomerAddressEntry } from '../data/types';
import { fetchAddressSuggestions, fetchPlaceDetails } from './googlePlaces/requests';
import type { AddressSuggestionResult, DetailsRequest, SuggestionRequest } from './googlePlaces/types';

/** @public Named here for other programs. */
export {
  MIN_AUTOCOMPLETE_NON_WS_CHARS,
  buildCustomerAddressEntry,
  countNonWhitespaceChars,
  createSessionToken,
  formatCustomerAddressDisplay,
  normalizeAutocompleteSuggestions,
  normalizeLegacyAutocompletePredictions,
  parseAddressComponents,
  shouldTriggerAutocomplete,
} from './googlePlacesCore';

/** Each request costs its owner money, so no key is built in: without one, addresses are typed in full. */
export function getGoogleMapsApiKey(): string {
  return (process.env.EXPO_PUBLIC_GOOGLE_PLACES_KEY ?? '').trim();
}

/** @public For other programs; nothing here uses it. */
export function getGoogleMapsApiKeyInfo() {
  const apiKey = getGoogleMapsApiKey();
  return {
    apiKey,
    hasKey: apiKey !== '',
    keyLength: apiKey.length,
    keyPrefix: apiKey.slice(0, 6),
    source: apiKey ? 'app configuration' : 'built-in default',
  };
}

type Search = Omit<SuggestionRequest, 'apiKey' | 'fetchImpl'>;
type Lookup = Omit<DetailsRequest, 'apiKey' | 'fetchImpl'>;

export function searchAddressSuggestions(search: Search): Promise<AddressSuggestionResult> {
  return fetchAddressSuggestions({ ...search, apiKey: getGoogleMapsApiKey() });
}

export function getAddressPlaceDetails(lookup: Lookup): Promise<CustomerAddressEntry | null> {
  return fetchPlaceDetails({ ...lookup, apiKey: getGoogleMapsApiKey() });
}
