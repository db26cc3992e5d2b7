import { getCurrentLanguage } from './activeLanguage';

/** In French a space stands before the colon, one at which no line breaks. */
const colon = () => (getCurrentLanguage() === 'fr' ? '\u00A0:' : ':');

/** A label with its colon, and what it labels: "Note: no onions". */
export function labelled(label: string, value?: string | number): string {
  return value === undefined ? label + colon() : `${label}${colon()} ${value}`;
}
