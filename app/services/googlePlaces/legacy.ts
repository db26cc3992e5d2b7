/*
 * Asks the legacy generation of Google Places for suggestions and for the details of one place.
 * Both requests carry the key in the query and check the HTTP status first, then the status inside
 * the body. A failed search comes back as a result that names its error, while failed details come
 * back as null with a warning at most.
 */
import type { CustomerAddressEntry } from '../../data/types';
import { at, comparable, firstText } from '../../shared/fields';
import { failed, isAbort, networkDetails, refused, warn, withoutSuggestions } from './outcome';
import { parseAddressComponents } from './place';
import { normalizeLegacyAutocompletePredictions } from './suggestions';
import type {
  AddressSuggestionResult,
  DetailsRequest,
  LocationBias,
  Ready,
  SuggestionRequest,
} from './types';

const LEGACY_BASE_URL = 'https://maps.googleapis.com/maps/api/place';
export const LEGACY_PLACES_AUTOCOMPLETE_URL = `${LEGACY_BASE_URL}/autocomplete/json`;
export const LEGACY_PLACES_DETAILS_URL = `${LEGACY_BASE_URL}/details/json`;

/**
 * Further regions are dropped in the order given: of seven codes, the last two are not sent.
 */
const MOST_REGIONS = 5;

export async function fetchLegacySuggestions(
  request: Ready<SuggestionRequest>,
): Promise<AddressSuggestionResult> {
  const { apiKey, signal, fetchImpl } = request;
  const endpoint = LEGACY_PLACES_AUTOCOMPLETE_URL;
  // The body is read inside the try as well, so an answer that is not JSON ends as a network
  // error.
  try {
    const answer = await fetchImpl(`${endpoint}?${searchQuery(request)}`, { signal });
    if (!answer.ok) {
      warn('legacy autocomplete HTTP error', apiKey, { endpoint, httpStatus: answer.status });
      return refused(answer.status || 0, {});
    }
    const found: unknown = await answer.json();
    const googleStatus = firstText(at(found, 'status'));
    // Finding nothing is a successful search with an empty list, not an error.
    if (googleStatus === 'ZERO_RESULTS') return withoutSuggestions('ok');
    if (googleStatus === 'OK')
      return { suggestions: normalizeLegacyAutocompletePredictions(found), status: 'ok' };
    const googleMessage = firstText(at(found, 'error_message'));
    warn('legacy autocomplete API error', apiKey, { endpoint, googleStatus, googleMessage });
    // Refusals in the body usually arrive with HTTP 200, so a result can hold places_http_error
    // together with httpStatus 200.
    return refused(answer.status || 200, { googleStatus, googleMessage });
  } catch (error) {
    // Must come before the warning, because a search that was called off is no failure to log.
    if (isAbort(error, signal)) return withoutSuggestions('aborted');
    warn('legacy autocomplete network error', apiKey, { endpoint, ...networkDetails(error) });
    return failed('places_network_error');
  }
}

function searchQuery({
  input,
  apiKey,
  sessionToken,
  regionCodes,
  locationBias,
}: Ready<SuggestionRequest>): string {
  const query = new URLSearchParams({ input: input.trim(), types: 'address', key: apiKey });
  if (sessionToken) query.set('sessiontoken', sessionToken);
  // Normalised first, so blank codes neither use up a place among the five nor leave a bare
  // 'country:'.
  const regions = (regionCodes ?? []).map(comparable).filter(Boolean);
  if (regions.length) {
    const components = regions.slice(0, MOST_REGIONS).map((code) => `country:${code}`);
    query.set('components', components.join('|'));
  }
  addBias(query, locationBias);
  return query.toString();
}

function addBias(query: URLSearchParams, bias?: LocationBias | null): void {
  const { center, radius } = bias?.circle ?? {};
  // Tests for finite numbers, not truthy ones, as 0 is a valid latitude or longitude. Without a
  // usable centre the radius is left out too.
  if (!center || !Number.isFinite(center.latitude) || !Number.isFinite(center.longitude)) return;
  query.set('location', `${center.latitude},${center.longitude}`);
  // Sent as a whole number: 1500.6 becomes 1501.
  if (radius && Number.isFinite(radius) && radius > 0) query.set('radius', String(Math.round(radius)));
}

export async function fetchLegacyDetails({
  placeId,
  apiKey,
  sessionToken,
  signal,
  fetchImpl,
  fallbackDescription,
}: Ready<DetailsRequest>): Promise<CustomerAddressEntry | null> {
  const endpoint = LEGACY_PLACES_DETAILS_URL;
  // These are the members that parseAddressComponents reads from a legacy place; reading another
  // one there means asking for it here.
  const fields = 'formatted_address,address_component,geometry,place_id';
  const query = new URLSearchParams({ place_id: placeId, fields, key: apiKey });
  if (sessionToken) query.set('sessiontoken', sessionToken);
  try {
    const answer = await fetchImpl(`${endpoint}?${query.toString()}`, { signal });
    if (!answer.ok) {
      warn('legacy details HTTP error', apiKey, { endpoint, httpStatus: answer.status });
      return null;
    }
    const found: unknown = await answer.json();
    const googleStatus = firstText(at(found, 'status'));
    const place = at(found, 'result');
    // An OK without a result falls through to the warning and gives null.
    if (googleStatus === 'OK' && place) return parseAddressComponents(place, fallbackDescription ?? '');
    const googleMessage = firstText(at(found, 'error_message'));
    warn('legacy details API error', apiKey, { endpoint, googleStatus, googleMessage });
  } catch (error) {
    // An aborted request gives null as well, but without a warning.
    if (!isAbort(error, signal)) {
      warn('legacy details network error', apiKey, { endpoint, ...networkDetails(error) });
    }
  }
  return null;
}
