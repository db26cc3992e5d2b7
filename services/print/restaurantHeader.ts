import { translate } from '../../app/i18n/translate';
import { at, firstText, joined } from '../../app/shared/fields';
import { formatUsPhone } from '../../app/shared/formatters';
import { centerText, slipText } from './slipLines';
import type { PrintMarkup } from './types';

/** The active location, or what a screen keeps of it. */
export interface RestaurantRecord {
  name?: string | null;
  address?: unknown;
  phone?: string | null;
  email?: string | null;
}

export interface RestaurantHeader {
  name: string;
  address: string;
  phone: string;
}

/** A restaurant's address in one line. */
export function formatRestaurantAddress(address: unknown): string {
  if (typeof address === 'string') return address;
  const part = (...names: string[]) => firstText(...names.map((name) => at(address, name)));
  return part('formatted') || joined([part('street'), part('city'), part('state'), part('zip', 'postcode')]);
}

export const formatRestaurantHeader = (
  restaurant: RestaurantRecord | null | undefined,
): RestaurantHeader => ({
  name: restaurant?.name || translate('common.restaurant'),
  address: formatRestaurantAddress(restaurant?.address),
  phone: formatUsPhone(restaurant?.phone),
});

/** The lines below the name, for what is known. */
export const contactLines = ({ address, phone }: RestaurantHeader): PrintMarkup[] => [
  address ? centerText(address) : '',
  phone ? centerText(slipText('telPrefix', { phone })) : '',
];
