/*
 * Builds the customer address that is stored and the line that is shown from typed text, a picked
 * place and an apartment. Both paths use the same merge, which puts the apartment after the street
 * unless the line already holds it. Places and stored addresses are read as values of unknown
 * shape, so missing members turn into empty text.
 */
import type { CustomerAddressEntry } from '../../data/types';
import { at, comparable, firstText, isRecord, joined } from '../../shared/fields';

const trimmedAt = (holder: unknown, ...names: string[]) =>
  firstText(...names.map((name) => firstText(at(holder, name)).trim()));

const sameText = (a: string, b: string) => comparable(a) === comparable(b);

/**
 * The lookahead keeps longer words out: 'Apt4' and 'unit 4' fit, 'Aptos' does not.
 */
const APT_WORD = String.raw`(?:\b(?:apt|unit)(?![a-z])\.?|#)`;

/** The house may have the same number, so the apartment's counts only between commas or after a word for it. */
export function holdsApt(text: string, apt: string): boolean {
  // Takes the leading words off, so 'Apt #4B' is looked for as '4B' and also matches 'Unit 4B'. An
  // apartment that was only such a word leaves nothing to look for.
  const bare = apt.replace(new RegExp(`^(?:${APT_WORD}\\s*)+`, 'i'), '').trim();
  if (!bare) return false;
  // Apartments are free text; unescaped, one like 'C++(' would make the pattern invalid.
  const literal = bare.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');
  return new RegExp(`,\\s*${literal}\\s*(?:,|$)|${APT_WORD}[\\s#]*${literal}(?:[\\s,]|$)`, 'i').test(text);
}

/** The one-line address with the apartment after the street, once. */
export function mergeAptIntoFormatted(formattedText: string, streetText: string, aptText: string): string {
  const [formatted, street, apt] = [formattedText.trim(), streetText.trim(), aptText.trim()] as const;
  if (!apt) return formatted || street;
  if (!formatted) return joined([street, apt]);
  if (holdsApt(formatted, apt)) return formatted;
  const rest = formatted.slice(street.length);
  // The comma must follow at once, or '1 Oak St' would split '1 Oak Street'. With '1 Oak St,
  // Springfield' and '4' the rest is ', Springfield', giving '1 Oak St, 4, Springfield'. Otherwise
  // the apartment goes to the end.
  const startsWithStreet =
    street && sameText(formatted.slice(0, street.length), street) && rest.startsWith(',');
  return startsWithStreet ? `${formatted.slice(0, street.length)}, ${apt}${rest}` : `${formatted}, ${apt}`;
}

/** The address to store: the picked place's, unless the text was edited after the pick. */
export function buildCustomerAddressEntry(
  typedText: string | null | undefined,
  place: unknown = null,
  aptText: string | null = '',
): CustomerAddressEntry | null {
  const typed = (typedText ?? '').trim();
  const typedApt = (aptText ?? '').trim();
  if (!typed) return null;
  // Matching any one of the three texts means the place still describes what was typed.
  const isPicked = ['formatted', 'description', 'street'].some((name) =>
    sameText(firstText(at(place, name)), typed),
  );
  if (!isPicked) {
    return typedApt
      ? { street: typed, apt: typedApt, formatted: mergeAptIntoFormatted(typed, typed, typedApt) }
      : { street: typed };
  }

  const street = trimmedAt(place, 'street') || typed;
  const apt = typedApt || trimmedAt(place, 'apt', 'apartment');
  const city = trimmedAt(place, 'city');
  const state = trimmedAt(place, 'state');
  const zip = trimmedAt(place, 'zip', 'postcode');
  const [lat, lng] = [at(place, 'lat'), at(place, 'lng')];
  const placeId = firstText(at(place, 'place_id'));
  // Spreading an empty string or false adds no property, so unknown parts are absent instead of
  // empty. Coordinates go in as a pair or not at all.
  return {
    street,
    formatted: mergeAptIntoFormatted(trimmedAt(place, 'formatted') || street, street, apt),
    ...(apt && { apt }),
    ...(city && { city }),
    ...(state && { state }),
    ...(zip && { zip, postcode: zip }),
    ...(isFiniteNumber(lat) && isFiniteNumber(lng) && { lat, lng }),
    ...(placeId && { place_id: placeId }),
  };
}

/** One line for a screen or a receipt; compact leaves out town, state and zip. */
export function formatCustomerAddressDisplay(
  address: unknown,
  { compact = false }: { compact?: boolean } = {},
): string {
  if (typeof address === 'string') return address.trim();
  if (!isRecord(address)) return '';
  const street = trimmedAt(address, 'street');
  const apt = trimmedAt(address, 'apt', 'apartment', 'unit');
  const formatted = trimmedAt(address, 'formatted');
  // '4 Oak St' with apartment '4' still becomes '4 Oak St, 4', as the house number does not count
  // as the apartment.
  const streetLine = joined([street, holdsApt(street, apt) ? '' : apt]);
  if (compact) return streetLine || formatted;
  if (formatted) return mergeAptIntoFormatted(formatted, street, apt);
  const region = joined([trimmedAt(address, 'state'), trimmedAt(address, 'zip', 'postcode')], ' ');
  return joined([streetLine, trimmedAt(address, 'city'), region]);
}

const isFiniteNumber = (value: unknown): value is number =>
  typeof value === 'number' && Number.isFinite(value);
