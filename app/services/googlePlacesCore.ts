/** @public Named here for other programs. */
export { randomUuid as createSessionToken } from '../../platform/uuid';
/** @public Named here for other programs. */
export {
  buildCustomerAddressEntry,
  formatCustomerAddressDisplay,
  mergeAptIntoFormatted,
} from './googlePlaces/addressText';
/** @public Named here for other programs. */
export { LEGACY_PLACES_AUTOCOMPLETE_URL, LEGACY_PLACES_DETAILS_URL } from './googlePlaces/legacy';
/** @public Named here for other programs. */
export { parseAddressComponents } from './googlePlaces/place';
export * from './googlePlaces/requests';
export * from './googlePlaces/suggestions';
export type * from './googlePlaces/types';
