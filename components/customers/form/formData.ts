import type { Customer, CustomerAddressEntry } from '../../../app/data/types';
import type { I18nContextValue } from '../../../app/i18n/I18nContext';
import { formatPhoneForDisplay, isValidPhone } from './phone';

/** With an id it is a customer to change, else what is known of a new one. */
export type CustomerToEdit = Partial<Pick<Customer, 'id' | 'name' | 'phone' | 'email'>> & {
  address?: CustomerAddressEntry | string | null;
};

export interface CustomerFormData {
  /** As it is shown. */
  phone: string;
  name: string;
  address: string;
  apt: string;
  email: string;
}

export type CustomerFormErrors = Partial<Record<'phone' | 'name' | 'address' | 'submit', string>>;

export const EMPTY_FORM: CustomerFormData = { phone: '', name: '', address: '', apt: '', email: '' };

export function openCustomer(
  { phone, name, email, address }: CustomerToEdit,
  searchHint = '',
): CustomerFormData {
  const entry = typeof address === 'string' ? { street: address } : address;
  return {
    phone: formatPhoneForDisplay(phone || searchHint),
    name: name ?? '',
    address: entry?.street ?? '',
    apt: entry?.apt || entry?.apartment || '',
    email: email ?? '',
  };
}

const SHORTEST = 2;

/** What keeps the form from being saved; nothing when it is complete. */
export function checkCustomerForm(
  { phone, name, address }: CustomerFormData,
  isNew: boolean,
  t: I18nContextValue['t'],
): CustomerFormErrors {
  const required = (text: string, field: string) => {
    const { length } = text.trim();
    if (length === 0) return t('pos.customers.fieldRequired', { field });
    return length < SHORTEST ? t('pos.customers.fieldMinLength', { field, min: SHORTEST }) : '';
  };
  const invalidPhone = isValidPhone(phone) ? '' : t('pos.customers.invalidPhone');
  const errors = {
    phone: required(phone, t('pos.customers.phoneLabel')) || invalidPhone,
    name: required(name, t('pos.customers.nameLabel')),
    address: isNew ? required(address, t('common.address')) : '',
  };
  return Object.fromEntries(Object.entries(errors).filter(([, text]) => text));
}
