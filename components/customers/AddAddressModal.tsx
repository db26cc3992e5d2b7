import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { type CustomerRecord, customerService } from '../../app/services/CustomerService';
import { sentenceOf, tellFailure } from '../../app/services/failure';
import { buildCustomerAddressEntry } from '../../app/services/googlePlaces/addressText';
import { Spacing } from '../theme';
import { TextField } from '../ui/TextField';
import { useDialogRoom } from '../ui/useDialogRoom';
import { type AddressToEdit, aptAfterPick, openAddress } from './address/openedAddress';
import { AddressAutocompleteInput } from './AddressAutocompleteInput';
import { FormDialog } from './dialog/FormDialog';
import { useIsShown } from './dialog/useIsShown';

interface AddAddressModalProps extends AddressToEdit {
  isOpen: boolean;
  customerId?: number;
  /** Which of the customer's addresses is changed; below 0 a new one is added. */
  addressIndex?: number;
  onClose: () => void;
  /** Also called when the dialog was closed meanwhile: the order may have another customer by then. */
  onSubmit?: (customer: CustomerRecord) => void;
}

/** Adds a delivery address to a customer, or changes one. */
export function AddAddressModal({ isOpen, ...props }: AddAddressModalProps) {
  const [isBusy, setIsBusy] = useState(false);
  if (!isOpen) return null;
  const { initialAddress, initialApt, initialAddressObj } = props;
  const opened = JSON.stringify([initialAddress, initialApt, initialAddressObj]);
  return <AddressDialog key={opened} {...props} isBusy={isBusy} setIsBusy={setIsBusy} />;
}

interface AddressDialogProps extends Omit<AddAddressModalProps, 'isOpen'> {
  isBusy: boolean;
  setIsBusy: (isBusy: boolean) => void;
}

const SHORTEST_ADDRESS = 2;

function AddressDialog(props: AddressDialogProps) {
  const { isBusy, onClose } = props;
  const { t } = useI18n();
  const room = useDialogRoom();
  const { form, setForm, error, setError, save } = useAddressForm(props);
  const isEdit = isEditing(props);
  return (
    <FormDialog
      icon="location-outline"
      title={t(isEdit ? 'pos.customers.editAddressTitle' : 'pos.customers.addAddressTitle')}
      subtitle={t(isEdit ? 'pos.customers.editAddressSubtitle' : 'pos.customers.addAddressSubtitle')}
      submitLabel={t(isEdit ? 'pos.customers.updateAddressBtn' : 'pos.customers.addAddressBtn')}
      isBusy={isBusy}
      room={room}
      onSubmit={() => void save()}
      onClose={onClose}
    >
      <View style={styles.row}>
        <AddressAutocompleteInput
          label={t('common.address')}
          required
          autoFocus={!isEdit}
          value={form.address}
          placeholder={t('pos.customers.addressDetailPlaceholder')}
          error={error}
          editable={!isBusy}
          maxDropdownHeight={room.listHeight}
          onChangeText={(address) => {
            setForm((current) => ({ ...current, address }));
            setError('');
          }}
          onSelectAddress={(place) =>
            setForm((current) => ({ ...current, place, apt: aptAfterPick(current.apt, place) }))
          }
          containerStyle={styles.address}
        />
        <TextField
          label={t('pos.customers.aptLabel')}
          placeholder={t('pos.customers.aptPlaceholder')}
          value={form.apt}
          editable={!isBusy}
          autoCapitalize="characters"
          autoComplete="off"
          returnKeyType="done"
          onChangeText={(apt) => setForm((current) => ({ ...current, apt }))}
          style={styles.apt}
        />
      </View>
    </FormDialog>
  );
}

const isEditing = ({ addressIndex = -1 }: { addressIndex?: number }) => addressIndex >= 0;

function useAddressForm({ isBusy, setIsBusy, onSubmit, onClose, ...target }: AddressDialogProps) {
  const { t } = useI18n();
  const [form, setForm] = useState(() => openAddress(target));
  const [error, setError] = useState('');
  const isShown = useIsShown();

  const store = () => {
    const { customerId = 0, addressIndex = -1 } = target;
    const street = form.address.trim();
    const entry = buildCustomerAddressEntry(street, form.place, form.apt) ?? { street };
    return isEditing(target)
      ? customerService.updateCustomerAddress(customerId, addressIndex, entry)
      : customerService.addCustomerAddress(customerId, entry);
  };

  const save = async () => {
    if (isBusy) return;
    if (form.address.trim().length < SHORTEST_ADDRESS) {
      setError(t('pos.customers.addressRequired'));
      return;
    }
    setIsBusy(true);
    setError('');
    try {
      onSubmit?.(await store());
      if (isShown()) onClose();
    } catch (failure) {
      const fallback = isEditing(target)
        ? 'pos.customers.updateAddressFailed'
        : 'pos.customers.addAddressFailed';
      if (isShown()) setError(sentenceOf(failure, t, fallback));
      else tellFailure(t('customers.addressNotSaved'), failure, fallback);
    } finally {
      setIsBusy(false);
    }
  };
  return { form, setForm, error, setError, save };
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: Spacing.md },
  address: { flex: 1 },
  apt: { width: 130 },
});
