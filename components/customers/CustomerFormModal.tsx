import { useRef, useState } from 'react';
import { StyleSheet, type TextInput, useWindowDimensions, View } from 'react-native';
import type { CustomerAddressEntry } from '../../app/data/types';
import { useI18n } from '../../app/i18n/I18nContext';
import type { CustomerRecord } from '../../app/services/CustomerService';
import { showToast } from '../../app/store/toasts';
import { Spacing } from '../theme';
import { Notice } from '../ui/Notice';
import { TextField } from '../ui/TextField';
import { useDialogRoom } from '../ui/useDialogRoom';
import { aptAfterPick } from './address/openedAddress';
import { AddressAutocompleteInput } from './AddressAutocompleteInput';
import { FormDialog } from './dialog/FormDialog';
import { useIsShown } from './dialog/useIsShown';
import {
  checkCustomerForm,
  type CustomerFormData,
  type CustomerFormErrors,
  type CustomerToEdit,
  openCustomer,
} from './form/formData';
import { formatPhoneForDisplay } from './form/phone';
import { submitCustomerFormFlow } from './form/submitCustomerFormFlow';
import { useFieldScroll } from './form/useFieldScroll';

/** @public Named here for other programs. */
export { formatPhoneForDisplay, formatPhoneForStorage, isValidPhone } from './form/phone';
/** @public Named here for other programs. */
export { submitCustomerFormFlow };

interface CustomerFormProps {
  initialData?: CustomerToEdit;
  /** What was searched for; a phone number in it is taken over. */
  searchHint?: string;
  onClose: () => void;
  /** Not called for a new customer once the form was closed. */
  onSubmit?: (customer: CustomerRecord) => unknown;
}

/** Creates a customer with a first address, or corrects name, phone and e-mail of one. */
export function CustomerFormModal({ isOpen, ...props }: CustomerFormProps & { isOpen: boolean }) {
  return isOpen ? <CustomerForm {...props} /> : null;
}

const SIDE_BY_SIDE_FROM = 600;
/** Of one that is pasted with its country code and blanks. */
const LONGEST_PHONE = 20;

function CustomerForm(props: CustomerFormProps) {
  const { t } = useI18n();
  const room = useDialogRoom();
  const isWide = useWindowDimensions().width >= SIDE_BY_SIDE_FROM;
  const { scrollRef, scrollTo, onAddressLayout } = useFieldScroll(isWide);
  const phoneInput = useRef<TextInput>(null);
  const nameInput = useRef<TextInput>(null);
  const addressInput = useRef<TextInput>(null);
  const emailInput = useRef<TextInput>(null);
  const inputs = { phone: phoneInput, name: nameInput, address: addressInput };
  const { form, errors, isSubmitting, isNew, edit, pickAddress, save } = useCustomerForm(props, (field) =>
    inputs[field].current?.focus(),
  );
  const common = {
    editable: !isSubmitting,
    autoCorrect: false,
    autoComplete: 'off',
    hasErrorLine: true,
  } as const;

  return (
    <FormDialog
      icon={isNew ? 'person-add-outline' : 'person-outline'}
      title={t(isNew ? 'pos.customers.createCustomerTitle' : 'pos.customers.updateCustomerTitle')}
      submitLabel={t(isNew ? 'common.create' : 'common.update')}
      submitIcon="checkmark"
      isBusy={isSubmitting}
      room={room}
      scrollRef={scrollRef}
      onSubmit={save}
      onClose={props.onClose}
    >
      <View style={isWide ? styles.row : null}>
        <TextField
          {...common}
          ref={phoneInput}
          label={t('pos.customers.phoneLabel')}
          required
          icon="call-outline"
          placeholder={t('pos.customers.phonePlaceholder')}
          value={form.phone}
          error={errors.phone}
          autoFocus={!form.phone}
          keyboardType="phone-pad"
          maxLength={LONGEST_PHONE}
          returnKeyType="next"
          submitBehavior="submit"
          onChangeText={(text) => edit('phone', formatPhoneForDisplay(text))}
          onFocus={() => scrollTo('phone')}
          onSubmitEditing={() => nameInput.current?.focus()}
          style={isWide ? styles.fill : null}
        />
        <TextField
          {...common}
          ref={nameInput}
          label={t('pos.customers.nameLabel')}
          required
          icon="person-outline"
          placeholder={t('pos.customers.namePlaceholder')}
          value={form.name}
          error={errors.name}
          autoFocus={Boolean(form.phone) && !form.name}
          autoCapitalize="words"
          returnKeyType={isNew ? 'next' : 'done'}
          submitBehavior="submit"
          onChangeText={(text) => edit('name', text)}
          onFocus={() => scrollTo('name')}
          onSubmitEditing={() => (isNew ? addressInput : emailInput).current?.focus()}
          style={isWide ? styles.fill : null}
        />
      </View>
      {isNew ? (
        <View style={styles.row} onLayout={onAddressLayout}>
          <AddressAutocompleteInput
            label={t('common.address')}
            required
            inputRef={addressInput}
            placeholder={t('pos.customers.addressPlaceholder')}
            value={form.address}
            error={errors.address}
            editable={!isSubmitting}
            maxDropdownHeight={room.listHeight}
            onChangeText={(text) => edit('address', text)}
            onSelectAddress={pickAddress}
            onFocus={() => scrollTo('address')}
            onDropdownVisibilityChange={(isListShown) => {
              if (isListShown) scrollTo('address');
            }}
            containerStyle={styles.fill}
          />
          <TextField
            {...common}
            label={t('pos.customers.aptLabel')}
            placeholder={t('pos.customers.aptPlaceholder')}
            value={form.apt}
            autoCapitalize="characters"
            returnKeyType="next"
            submitBehavior="submit"
            onChangeText={(text) => edit('apt', text)}
            onFocus={() => scrollTo('address')}
            onSubmitEditing={() => emailInput.current?.focus()}
            style={styles.apt}
          />
        </View>
      ) : null}
      <TextField
        {...common}
        ref={emailInput}
        label={t('pos.customers.emailOptionalLabel')}
        icon="mail-outline"
        placeholder={t('pos.customers.emailPlaceholder')}
        value={form.email}
        keyboardType="email-address"
        autoCapitalize="none"
        returnKeyType="done"
        onChangeText={(text) => edit('email', text)}
        onFocus={() => scrollTo('email')}
        onSubmitEditing={save}
      />
      {errors.submit ? <Notice tone="error" text={errors.submit} style={styles.submitError} /> : null}
    </FormDialog>
  );
}

const CHECKED_FIELDS = ['phone', 'name', 'address'] as const;

function useCustomerForm(
  { initialData = {}, searchHint, onSubmit, onClose }: CustomerFormProps,
  focus: (field: (typeof CHECKED_FIELDS)[number]) => void,
) {
  const { t } = useI18n();
  const [opened] = useState(initialData);
  const [form, setForm] = useState(() => openCustomer(initialData, searchHint));
  const [selectedAddress, setSelectedAddress] = useState<CustomerAddressEntry | null>(null);
  const [errors, setErrors] = useState<CustomerFormErrors>({});
  const [isSubmitting, setIsSubmitting] = useState(false);
  const isShown = useIsShown();
  const isNew = !opened.id;

  const edit = (field: keyof CustomerFormData, text: string) => {
    setForm((current) => ({ ...current, [field]: text }));
    setErrors((current) => ({ ...current, [field]: undefined }));
  };
  const pickAddress = (place: CustomerAddressEntry | null) => {
    setSelectedAddress(place);
    setForm((current) => ({ ...current, apt: aptAfterPick(current.apt, place) }));
  };
  const save = () => {
    if (isSubmitting) return;
    const found = checkCustomerForm(form, isNew, t);
    setErrors(found);
    const faulty = CHECKED_FIELDS.find((field) => found[field]);
    if (faulty) {
      focus(faulty);
      return;
    }
    void submitCustomerFormFlow({
      formData: form,
      initialData: opened,
      selectedAddress,
      setIsSubmitting,
      setErrors: (reasons) => {
        const reason = reasons.phone ?? reasons.submit;
        if (isShown()) setErrors(reasons);
        else if (reason) showToast('error', t('customers.notSaved'), reason);
      },
      setFormData: setForm,
      setSelectedAddress,
      // By then the order may be another guest's.
      onSubmit: (customer) => (isNew && !isShown() ? undefined : onSubmit?.(customer)),
      onClose: () => {
        if (isShown()) onClose();
      },
      t,
    });
  };
  return { form, errors, isSubmitting, isNew, edit, pickAddress, save };
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: Spacing.md },
  fill: { flex: 1 },
  apt: { width: 130 },
  submitError: { marginBottom: Spacing.md },
});
