import type { Location } from '../../../app/data/types';
import type { I18nContextValue } from '../../../app/i18n/I18nContext';

export function addressLine({ address }: Location, t: I18nContextValue['t']): string {
  if (!address) return t('auth.selectLocation.noAddressProvided');
  if (typeof address === 'string') return address;
  const parts = [address.street, address.city, address.state, address.postcode];
  return parts.filter(Boolean).join(', ') || t('auth.selectLocation.noAddress');
}
