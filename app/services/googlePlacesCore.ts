export { randomUuid as createSessionToken } from '../../platform/uuid';
export {
  buildCustomerAddressEntry,
  formatCustomerAddressDisplay,
  mergeAptIntoFormatted,
} from './googlePlaces/addressText';
export { LEGACY_PLACES_AUTOCOMPLETE_URL, LEGACY_PLACES_DETAILS_URL } from './googlePlaces/legacy';
export { parseAddressComponents } from './googlePlaces/place';
export * from './googlePlaces/requests';
export * from './googlePlaces/suggestions';
export type * from './googlePlaces/types';
