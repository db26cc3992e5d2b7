import type { CustomerAddressEntry } from '../../data/types';

export interface AddressSuggestion {
  placeId: string;
  description: string;
  mainText: string;
  secondaryText: string;
}

export type PlacesError = 'fetch_unavailable' | 'places_http_error' | 'places_network_error';

export interface AddressSuggestionResult {
  suggestions: AddressSuggestion[];
  status: 'ok' | 'below_threshold' | 'missing_key' | 'aborted' | 'error';
  error?: PlacesError;
  httpStatus?: number;
  googleError?: { status: string; message: string };
}

/** An address read from a place: every member is there, though it may be empty. */
export type PlaceAddress = Required<Omit<CustomerAddressEntry, 'apartment' | 'unit'>>;

export interface LocationBias {
  circle: { center: { latitude: number; longitude: number }; radius?: number };
}

type RequestFunction = (url: string, init?: RequestInit) => Promise<Response>;

interface PlacesRequest {
  apiKey?: string | null;
  /** Ties the searches of one typing session to the details of the suggestion picked from it. */
  sessionToken?: string | null;
  signal?: AbortSignal | null;
  fetchImpl?: RequestFunction | null;
}

export interface SuggestionRequest extends PlacesRequest {
  input: string;
  regionCodes?: readonly string[] | null;
  locationBias?: LocationBias | null;
}

export interface DetailsRequest extends PlacesRequest {
  placeId: string;
  fallbackDescription?: string | null;
}

/** A request after its checks: there is a key and something to send it with. */
export type Ready<Request extends PlacesRequest> = Request & { apiKey: string; fetchImpl: RequestFunction };
