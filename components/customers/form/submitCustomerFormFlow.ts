import { PHONE_IS_REGISTERED } from '../../../app/data/customersRepo';
import type { CustomerAddressEntry } from '../../../app/data/types';
import type { I18nContextValue } from '../../../app/i18n/I18nContext';
import { type CustomerRecord, customerService } from '../../../app/services/CustomerService';
import { sentenceOf } from '../../../app/services/failure';
import { buildCustomerAddressEntry } from '../../../app/services/googlePlaces/addressText';
import { textField } from '../../../app/shared/fields';
import { type CustomerFormData, type CustomerFormErrors, type CustomerToEdit, EMPTY_FORM } from './formData';
import { formatPhoneForDisplay, formatPhoneForStorage } from './phone';

interface CustomerFormSubmission {
  formData: CustomerFormData;
  initialData: CustomerToEdit;
  selectedAddress: CustomerAddressEntry | null;
  setIsSubmitting: (isSubmitting: boolean) => void;
  setErrors: (errors: CustomerFormErrors) => void;
  setFormData: (formData: CustomerFormData) => void;
  setSelectedAddress: (address: null) => void;
  onSubmit?: (customer: CustomerRecord) => unknown;
  onClose: () => void;
  t: I18nContextValue['t'];
}

function update(id: number, { phone, name, email }: CustomerFormData, initialData: CustomerToEdit) {
  // A stored phone may be longer than the form shows: only one that was changed is written back.
  const isChanged = phone !== formatPhoneForDisplay(initialData.phone ?? '');
  return customerService.updateCustomer(id, {
    name: name.trim(),
    ...(isChanged && { phone: formatPhoneForStorage(phone) }),
    email: email.trim() || null,
  });
}

function create({ phone, name, address, apt, email }: CustomerFormData, place: CustomerAddressEntry | null) {
  const entry = buildCustomerAddressEntry(address, place, apt);
  return customerService.createCustomer({
    name: name.trim(),
    phone: formatPhoneForStorage(phone),
    email: email.trim() || null,
    addresses: entry ? [entry] : [],
    default_address: 0,
  });
}

/** Saves a checked form. The form stays as it is when that fails. */
export async function submitCustomerFormFlow({
  formData,
  initialData,
  selectedAddress,
  setIsSubmitting,
  setErrors,
  setFormData,
  setSelectedAddress,
  onSubmit,
  onClose,
  t,
}: CustomerFormSubmission): Promise<void> {
  const { id } = initialData;
  setIsSubmitting(true);
  try {
    await onSubmit?.(await (id ? update(id, formData, initialData) : create(formData, selectedAddress)));
    setFormData(EMPTY_FORM);
    setSelectedAddress(null);
    setErrors({});
    onClose();
  } catch (error) {
    setErrors(
      textField(error, 'code') === PHONE_IS_REGISTERED
        ? { phone: t('pos.customers.phoneAlreadyRegistered') }
        : { submit: sentenceOf(error, t, 'pos.customers.saveCustomerFailed') },
    );
  } finally {
    setIsSubmitting(false);
  }
}
