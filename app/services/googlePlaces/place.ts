/*
 * Turns a place, in any of the shapes that Google answers with, into one flat address. The
 * components are first sorted into named parts, and the street, city and formatted line are then
 * put together from those. Members of the current shape are tried before the legacy ones, and
 * missing text stays empty while missing coordinates become null.
 */
import { at, firstText, joined, listAt } from '../../shared/fields';
import type { PlaceAddress } from './types';

type Part = 'streetNumber' | 'route' | 'apt' | 'locality' | 'sublocality' | 'state' | 'zip';

/** In the order in which a component that fits several parts is used. */
const PARTS: readonly { part: Part; types: readonly string[]; short?: boolean }[] = [
  { part: 'streetNumber', types: ['street_number'] },
  { part: 'route', types: ['route'] },
  { part: 'apt', types: ['subpremise'], short: true },
  { part: 'locality', types: ['locality'] },
  { part: 'sublocality', types: ['sublocality', 'sublocality_level_1', 'postal_town', 'neighborhood'] },
  { part: 'state', types: ['administrative_area_level_1'], short: true },
  { part: 'zip', types: ['postal_code'], short: true },
];

/**
 * The first component to fit a part keeps it, and each component fills at most one part.
 */
function readParts(components: readonly unknown[]): Record<Part, string> {
  const parts = { streetNumber: '', route: '', apt: '', locality: '', sublocality: '', state: '', zip: '' };
  for (const component of components) {
    const types = listAt(component, 'types');
    // A filled part is passed over, so a component typed both locality and sublocality becomes the
    // sublocality once a locality is known.
    const fitting = PARTS.find(
      (entry) => !parts[entry.part] && entry.types.some((type) => types.includes(type)),
    );
    // Components of other types, such as a country, are ignored.
    if (!fitting) continue;
    const long = firstText(at(component, 'longText'), at(component, 'long_name'));
    // Falls back on the long name, so a state without a short form is still kept.
    const short = firstText(at(component, 'shortText'), at(component, 'short_name'), long);
    parts[fitting.part] = fitting.short ? short : long;
  }
  return parts;
}

/** The address of a place of either generation of the service, or of its browser library. */
export function parseAddressComponents(place: unknown, fallbackText = ''): PlaceAddress {
  const current = listAt(place, 'addressComponents');
  const parts = readParts(current.length ? current : listAt(place, 'address_components'));
  const formatted = firstText(at(place, 'formattedAddress'), at(place, 'formatted_address'), fallbackText);
  // A place without number and route, such as 'The Pier', uses its whole formatted line as the
  // street.
  const street = joined([parts.streetNumber, parts.route], ' ') || formatted;
  return {
    street,
    apt: parts.apt.trim(),
    formatted: formatted || street,
    city: parts.locality || parts.sublocality,
    state: parts.state,
    zip: parts.zip,
    postcode: parts.zip,
    lat: readCoordinate(place, 'latitude', 'lat'),
    lng: readCoordinate(place, 'longitude', 'lng'),
    place_id: firstText(at(place, 'id'), at(place, 'place_id')) || null,
  };
}

function readCoordinate(place: unknown, name: string, legacyName: string): number | null {
  const legacy = at(place, 'geometry', 'location', legacyName);
  // ?? lets a coordinate of 0 stand. The legacy value may be a number or a function that returns
  // it, which is called here.
  const value =
    at(place, 'location', name) ?? (typeof legacy === 'function' ? (legacy() as unknown) : legacy);
  // Number('') is 0, so an empty text would otherwise put the place on the equator or the prime
  // meridian.
  if (value === '' || (typeof value !== 'string' && typeof value !== 'number')) return null;
  // Numeric text counts: '39.8' gives 39.8, while 'abc' gives null.
  return Number.isFinite(Number(value)) ? Number(value) : null;
}
