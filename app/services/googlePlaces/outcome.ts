/*
 * Shapes the results of a search that found nothing, failed or was refused, and writes the
 * warnings that go with them. Other results build on the empty one, so suggestions is a list
 * whatever happened. The functions here also read the service's own error, tell an abort from a
 * failure and decide whether a refusal means turning to the legacy service.
 */
import { at, firstText } from '../../shared/fields';
import type { AddressSuggestionResult, PlacesError } from './types';

export interface Refusal {
  googleStatus: string;
  googleMessage: string;
  body: string;
}

export const withoutSuggestions = (status: AddressSuggestionResult['status']): AddressSuggestionResult => ({
  suggestions: [],
  status,
});

export const failed = (
  error: PlacesError,
  details: Partial<AddressSuggestionResult> = {},
): AddressSuggestionResult => ({ ...withoutSuggestions('error'), error, ...details });

export function refused(
  httpStatus: number,
  { googleStatus: status, googleMessage: message }: Partial<Refusal>,
) {
  // googleError appears only if the service gave a status or a message; a bare HTTP failure passes
  // {} and gets none.
  const named = status || message ? { googleError: { status: status ?? '', message: message ?? '' } } : {};
  return failed('places_http_error', { httpStatus, ...named });
}

/** What the service says about a request that it refused. */
export async function readRefusal(answer: Response): Promise<Refusal> {
  // A body that cannot be read counts as empty; it then fails to parse, and both Google fields end
  // up empty.
  const body = await answer.text().catch(() => '');
  let error: unknown;
  try {
    error = at(JSON.parse(body), 'error');
  } catch {
    // Not every refusal is JSON.
  }
  return {
    googleStatus: firstText(at(error, 'status')),
    googleMessage: firstText(at(error, 'message')),
    body,
  };
}

/** Whether the key may not use the current generation of the service, which leaves the legacy one. */
export function isSwitchedOff(httpStatus: number, { googleStatus, googleMessage }: Refusal): boolean {
  // Other statuses do not lead to the legacy service, even if their message would fit the pattern
  // below.
  if (httpStatus !== 403) return false;
  return (
    googleStatus.toUpperCase() === 'PERMISSION_DENIED' ||
    /places api|permission denied|not been used|disabled/i.test(googleMessage)
  );
}

export function isAbort(error: unknown, signal?: AbortSignal | null): boolean {
  // The signal is asked too, since a request may reject with some other error after it was
  // aborted.
  return firstText(at(error, 'name')) === 'AbortError' || Boolean(signal?.aborted);
}

/** Warns without the key, which refusals and network failures may quote. */
export function warn(what: string, apiKey: string, details: Record<string, string | number>): void {
  // Only text values in details are masked, so the key must not be put into what.
  const entries = Object.entries(details).map(([name, value]) => [
    name,
    typeof value === 'string' ? value.replaceAll(apiKey, '***') : value,
  ]);
  console.warn(`[GooglePlaces] ${what}`, Object.fromEntries(entries));
}

export function networkDetails(error: unknown): { name: string; message: string } {
  // Anything can be thrown: a plain string becomes the message, under the name 'Error'.
  const isError = error instanceof Error;
  return { name: (isError && error.name) || 'Error', message: isError ? error.message : String(error) };
}
