/*
 * Tests the address search from the request to the line on a receipt, with a fake fetch in place
 * of the network. The first half queues answers and checks which results, legacy requests and
 * warnings come of them. The second half calls the text functions directly, with tables of inputs
 * and expected lines. Console warnings are silenced for the whole run, and one test inspects them.
 */
import { afterAll, describe, expect, it, vi } from 'vitest';
import {
  buildCustomerAddressEntry,
  formatCustomerAddressDisplay,
  mergeAptIntoFormatted,
} from './addressText';
import { parseAddressComponents } from './place';
import { fetchAddressSuggestions, fetchPlaceDetails } from './requests';

const apiKey = 'AIza-secret';
/**
 * Queues one answer per pair, handed out in the order of the calls: the first pair answers the
 * current service, the second the legacy one.
 */
const answers = (...list: [status: number, body: unknown][]) => {
  const fetchImpl = vi.fn<(url: string, init?: RequestInit) => Promise<Response>>();
  for (const [status, body] of list) {
    // Each queued call gets its own Response, because a body can be read only once.
    fetchImpl.mockResolvedValueOnce(new Response(JSON.stringify(body), { status }));
  }
  return fetchImpl;
};
/**
 * The default input is long enough to be sent; more can override it or add a signal, regions or a
 * session.
 */
const search = (fetchImpl: ReturnType<typeof answers>, more = {}) =>
  fetchAddressSuggestions({ input: '12 34', apiKey, fetchImpl, ...more });

const warnings = vi.spyOn(console, 'warn').mockImplementation(() => {});
afterAll(() => warnings.mockRestore());

describe('searching', () => {
  it.each([
    ['12 3', apiKey, 'below_threshold'],
    ['12 34', '  ', 'missing_key'],
  ])('sends nothing for %j with the key %j', async (input, key, status) => {
    // Nothing is queued, as both rows must be settled before a request is made. A key of blanks
    // counts as missing.
    const fetchImpl = answers();
    expect(await search(fetchImpl, { input, apiKey: key })).toEqual({ suggestions: [], status });
    expect(fetchImpl).not.toHaveBeenCalled();
  });

  it('gives at most five usable suggestions', async () => {
    const structuredFormat = { mainText: { text: '1 Oak St' }, secondaryText: { text: 'Springfield, IL' } };
    // The first entry has no id and the second no text, so both are dropped. That leaves a to f,
    // six usable ones, of which f is cut.
    const predictions = [
      { structuredFormat },
      { placeId: 'empty' },
      { placeId: 'a', structuredFormat },
      ...['b', 'c', 'd', 'e', 'f'].map((placeId) => ({ placeId, text: { text: placeId } })),
    ];
    const fetchImpl = answers([
      200,
      { suggestions: predictions.map((placePrediction) => ({ placePrediction })) },
    ]);
    const { status, suggestions } = await search(fetchImpl);
    expect(status).toBe('ok');
    expect(suggestions.map(({ placeId }) => placeId)).toEqual(['a', 'b', 'c', 'd', 'e']);
    // This prediction has no text of its own, so its description is joined from the main and the
    // secondary text.
    expect(suggestions[0]?.description).toBe('1 Oak St, Springfield, IL');
  });

  // Either sign is enough: the status with no message, or the message with no status.
  it.each([
    [{ status: 'PERMISSION_DENIED', message: '' }],
    [{ status: '', message: 'Places API (New) has not been used in project 1' }],
  ])('turns to the legacy service after %j', async (error) => {
    const predictions = [{ place_id: 'x', description: '1 Oak St' }];
    const fetchImpl = answers([403, { error }], [200, { status: 'OK', predictions }]);
    // Seven codes show the difference between the two services: the first request carries all of
    // them unchanged, the second five in lower case.
    const regionCodes = ['US', 'CA', 'MX', 'FR', 'DE', 'IT', 'ES'];
    expect((await search(fetchImpl, { regionCodes, sessionToken: 's' })).suggestions[0]?.placeId).toBe('x');
    expect(JSON.parse(fetchImpl.mock.calls[0]?.[1]?.body as string).includedRegionCodes).toEqual(regionCodes);
    // The legacy request has its parameters in the address, where the current one has them in a
    // JSON body.
    const query = new URL(fetchImpl.mock.calls[1]?.[0] ?? '').searchParams;
    expect(query.get('components')).toBe('country:us|country:ca|country:mx|country:fr|country:de');
    expect(query.get('sessiontoken')).toBe('s');
  });

  it('reports every other refusal, of the legacy service too', async () => {
    const error = { status: 'INVALID_ARGUMENT', message: `Bad key ${apiKey}` };
    expect(await search(answers([400, { error }]))).toMatchObject({
      error: 'places_http_error',
      httpStatus: 400,
      googleError: error,
    });
    // The legacy service refuses with HTTP 200 and names the reason in the body, so httpStatus
    // stays 200 in the result.
    const denied = { status: 'REQUEST_DENIED', error_message: 'No' };
    const legacy = answers([403, { error: { status: 'PERMISSION_DENIED' } }], [200, denied]);
    expect(await search(legacy)).toMatchObject({
      httpStatus: 200,
      googleError: { status: 'REQUEST_DENIED', message: 'No' },
    });
  });

  it('tells an aborted search from a failed one, and the log nothing of the key', async () => {
    // The error quotes the key on purpose, so that the log has something to mask.
    const lost = () => Promise.reject(new TypeError(`fetch failed for ?key=${apiKey}`));
    expect(await search(answers().mockImplementation(lost))).toMatchObject({ error: 'places_network_error' });
    expect(warnings).toHaveBeenCalledOnce();
    expect(JSON.stringify(warnings.mock.calls)).not.toContain(apiKey);
    // The request rejects with the same TypeError as before, so the signal alone makes this an
    // abort.
    const signal = AbortSignal.abort();
    expect(await search(answers().mockImplementation(lost), { signal })).toMatchObject({ status: 'aborted' });
  });
});

it('reads a place, also from the legacy service', async () => {
  // The short name equals the long one unless given, as for Illinois and IL.
  const component = (type: string, long_name: string, short_name = long_name) => ({
    types: [type],
    long_name,
    short_name,
  });
  // The apartment comes before the house number here, and the street must still read '1 Oak St',
  // without it.
  const result = {
    address_components: [
      component('subpremise', '4B'),
      component('street_number', '1'),
      component('route', 'Oak St'),
      component('locality', 'Springfield'),
      component('administrative_area_level_1', 'Illinois', 'IL'),
      component('postal_code', '62701'),
    ],
    formatted_address: '1 Oak St #4B, Springfield, IL 62701',
    geometry: { location: { lat: 39.8, lng: -89.6 } },
    place_id: 'x',
  };
  // The refusal sends the request on to the legacy service, whose answer is the one that gets
  // parsed.
  const fetchImpl = answers(
    [403, { error: { status: 'PERMISSION_DENIED' } }],
    [200, { status: 'OK', result }],
  );
  expect(await fetchPlaceDetails({ placeId: 'x', apiKey, fetchImpl })).toEqual({
    street: '1 Oak St',
    apt: '4B',
    formatted: '1 Oak St #4B, Springfield, IL 62701',
    city: 'Springfield',
    state: 'IL',
    zip: '62701',
    postcode: '62701',
    lat: 39.8,
    lng: -89.6,
    place_id: 'x',
  });
  // An empty latitude must give null, not 0, and the formatted line stands in for the missing
  // street.
  expect(parseAddressComponents({ formattedAddress: 'The Pier', location: { latitude: '' } })).toMatchObject({
    street: 'The Pier',
    lat: null,
    place_id: null,
  });
});

// The two Harbor Rd rows belong together: 12 as the house number does not count as the apartment,
// but 12 between commas does, even when it was entered as 'Apt 12'. The last row holds characters
// that are special in a pattern.
it.each([
  ['1 Oak St, Springfield', '1 Oak St', 'Apt 4', '1 Oak St, Apt 4, Springfield'],
  ['1 Oak St #4B, Springfield', '1 Oak St', '#4B', '1 Oak St #4B, Springfield'],
  ['12 Harbor Rd, Portland', '12 Harbor Rd', '12', '12 Harbor Rd, 12, Portland'],
  ['12 Harbor Rd, 12, Portland', '12 Harbor Rd', 'Apt 12', '12 Harbor Rd, 12, Portland'],
  ['The Pier', '1 Oak St', '4', 'The Pier, 4'],
  ['', '1 Oak St', '4', '1 Oak St, 4'],
  ['1 Oak St', '1 Oak St', 'C++(', '1 Oak St, C++('],
])('puts the apartment into %j (street %j, apartment %j)', (formatted, street, apt, merged) => {
  expect(mergeAptIntoFormatted(formatted, street, apt)).toBe(merged);
});

it('stores the picked place, unless the text was edited afterwards', () => {
  // One coordinate is missing, so the stored entry must have neither.
  const place = {
    street: '1 Oak St',
    formatted: '1 Oak St, Springfield',
    city: 'Springfield',
    zip: '62701',
    lat: 1,
    lng: null,
  };
  // Case and outer spaces do not make an edit; the entry takes the spelling of the place, not that
  // of the typed text.
  expect(buildCustomerAddressEntry(' 1 oak st, springfield ', place, '4B')).toEqual({
    street: '1 Oak St',
    formatted: '1 Oak St, 4B, Springfield',
    apt: '4B',
    city: 'Springfield',
    zip: '62701',
    postcode: '62701',
  });
  // One changed word drops the whole place, with its city and zip, as they may no longer be true
  // of the new text.
  expect(buildCustomerAddressEntry('1 Oak Street', place)).toEqual({ street: '1 Oak Street' });
  // Without a place the typed text is the street, and a formatted line is added only because there
  // is an apartment.
  expect(buildCustomerAddressEntry('1 Oak St', null, '4B')).toEqual({
    street: '1 Oak St',
    apt: '4B',
    formatted: '1 Oak St, 4B',
  });
  expect(buildCustomerAddressEntry(' ')).toBeNull();
});

// Covers text and records, the compact line without the town, and an apartment that equals the
// house number. The last row shows an apartment being put into a stored formatted line that lacks
// it.
it.each([
  [{}, false, ''],
  [' 1 Oak St ', false, '1 Oak St'],
  [{ street: '1 Oak St', unit: '4B', city: 'Springfield' }, true, '1 Oak St, 4B'],
  [
    { street: '1 Oak St', city: 'Springfield', state: 'IL', zip: '62701' },
    false,
    '1 Oak St, Springfield, IL 62701',
  ],
  [{ street: '4 Oak St', apt: '4' }, true, '4 Oak St, 4'],
  [{ street: '1 Oak St', apt: '4', formatted: '1 Oak St, Springfield' }, false, '1 Oak St, 4, Springfield'],
])('shows the address %j (compact: %s) as %j', (address, compact, line) => {
  expect(formatCustomerAddressDisplay(address, { compact })).toBe(line);
});
