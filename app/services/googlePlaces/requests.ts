import type { CustomerAddressEntry } from '../../data/types';
import { isRecord } from '../../shared/fields';
import { fetchLegacyDetails, fetchLegacySuggestions } from './legacy';
import {
  failed,
  isAbort,
  isSwitchedOff,
  networkDetails,
  readRefusal,
  refused,
  warn,
  withoutSuggestions,
} from './outcome';
import { parseAddressComponents } from './place';
import { normalizeAutocompleteSuggestions } from './suggestions';
import type { AddressSuggestionResult, DetailsRequest, SuggestionRequest } from './types';

const BASE_URL = 'https://places.googleapis.com/v1/places';
export const PLACES_AUTOCOMPLETE_URL = `${BASE_URL}:autocomplete`;
export const PLACES_DETAILS_BASE_URL = BASE_URL;

const AUTOCOMPLETE_FIELDS = [
  'suggestions.placePrediction.placeId',
  'suggestions.placePrediction.text.text',
  'suggestions.placePrediction.structuredFormat',
].join(',');
const DETAILS_FIELDS = 'id,formattedAddress,addressComponents,location';

/** Shorter texts find too much to be worth a paid request. */
export const MIN_AUTOCOMPLETE_NON_WS_CHARS = 4;

export function countNonWhitespaceChars(text?: string | null): number {
  return (text ?? '').replaceAll(/\s/g, '').length;
}

export function shouldTriggerAutocomplete(text?: string | null): boolean {
  return countNonWhitespaceChars(text) >= MIN_AUTOCOMPLETE_NON_WS_CHARS;
}

export async function fetchAddressSuggestions({
  input,
  apiKey,
  sessionToken,
  signal,
  regionCodes = ['us'],
  locationBias = null,
  fetchImpl = globalThis.fetch,
}: SuggestionRequest): Promise<AddressSuggestionResult> {
  if (!shouldTriggerAutocomplete(input)) return withoutSuggestions('below_threshold');
  const key = apiKey?.trim();
  if (!key) return withoutSuggestions('missing_key');
  if (!fetchImpl) return failed('fetch_unavailable');

  const endpoint = PLACES_AUTOCOMPLETE_URL;
  const body = {
    input: input.trim(),
    includedPrimaryTypes: ['street_address', 'subpremise', 'premise', 'route'],
    ...(sessionToken && { sessionToken }),
    ...(regionCodes?.length && { includedRegionCodes: regionCodes }),
    ...(isRecord(locationBias) && { locationBias }),
  };
  const headers = {
    'Content-Type': 'application/json',
    'X-Goog-Api-Key': key,
    'X-Goog-FieldMask': AUTOCOMPLETE_FIELDS,
  };
  try {
    const answer = await fetchImpl(endpoint, { method: 'POST', headers, body: JSON.stringify(body), signal });
    if (answer.ok)
      return { suggestions: normalizeAutocompleteSuggestions(await answer.json()), status: 'ok' };
    const refusal = await readRefusal(answer);
    if (isSwitchedOff(answer.status, refusal)) {
      const request = { input, apiKey: key, sessionToken, signal, regionCodes, locationBias, fetchImpl };
      return await fetchLegacySuggestions(request);
    }
    const { googleStatus, googleMessage } = refusal;
    const details = { endpoint, httpStatus: answer.status, googleStatus, googleMessage };
    warn('autocomplete HTTP error', key, { ...details, body: refusal.body.slice(0, 400) });
    return refused(answer.status, refusal);
  } catch (error) {
    if (isAbort(error, signal)) return withoutSuggestions('aborted');
    warn('autocomplete network error', key, { endpoint, ...networkDetails(error) });
    return failed('places_network_error');
  }
}

/** The address of a suggestion, or null when the service does not give it. */
export async function fetchPlaceDetails({
  placeId,
  apiKey,
  sessionToken,
  signal,
  fallbackDescription = '',
  fetchImpl = globalThis.fetch,
}: DetailsRequest): Promise<CustomerAddressEntry | null> {
  const id = placeId.trim();
  const key = apiKey?.trim();
  if (!id || !key || !fetchImpl) return null;

  const query = sessionToken ? `?sessionToken=${encodeURIComponent(sessionToken)}` : '';
  const url = `${PLACES_DETAILS_BASE_URL}/${encodeURIComponent(id)}${query}`;
  try {
    const headers = { 'X-Goog-Api-Key': key, 'X-Goog-FieldMask': DETAILS_FIELDS };
    const answer = await fetchImpl(url, { headers, signal });
    if (answer.ok) return parseAddressComponents(await answer.json(), fallbackDescription ?? '');
    const refusal = await readRefusal(answer);
    if (isSwitchedOff(answer.status, refusal)) {
      const request = { placeId: id, apiKey: key, sessionToken, signal, fallbackDescription, fetchImpl };
      return await fetchLegacyDetails(request);
    }
    const { googleStatus, googleMessage } = refusal;
    const details = { url, httpStatus: answer.status, googleStatus, googleMessage };
    warn('details HTTP error', key, { ...details, body: refusal.body.slice(0, 300) });
  } catch (error) {
    if (!isAbort(error, signal)) warn('details network error', key, { url, ...networkDetails(error) });
  }
  return null;
}
