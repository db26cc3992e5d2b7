import { useCallback, useEffect, useState } from 'react';
import type { CustomerAddressEntry } from '../../../app/data/types';
import { useI18n } from '../../../app/i18n/I18nContext';
import { showCartAlert } from '../../../app/services/checkout/notices';
import type { CustomerRecord } from '../../../app/services/CustomerService';
import { sentenceOf } from '../../../app/services/failure';
import { chooseAddress, lineOf } from '../../../app/store/cart/deliveryAddress';
import { useCartStore } from '../../../app/store/cart/store';
import type { CartCustomer } from '../../../app/store/cart/types';
import { openAfter } from '../../../app/store/openAfter';
import { completeCustomer, isStub, takeCorrected, takeWithAddress } from './customerChanges';

type StoredAddress = CustomerAddressEntry | string | null;

interface OpenedAddress {
  /** Below 0 it is a new one. */
  index: number;
  address: StoredAddress;
}

export type CustomerDialog = 'customer' | 'address' | 'pastOrders' | 'time' | null;

const NEW_ADDRESS: OpenedAddress = { index: -1, address: null };

/** The customer of a delivery and the dialogs around it. */
export function useCustomerDialogs(orderType: string) {
  const { t } = useI18n();
  const selectedCustomer = useCartStore((cart) => cart.selectedCustomer);
  const setSelectedCustomer = useCartStore((cart) => cart.setSelectedCustomer);
  const [dialog, setDialog] = useState<CustomerDialog>(null);
  const [searchResetKey, setSearchResetKey] = useState(0);
  const [searchHint, setSearchHint] = useState('');
  const [editedCustomer, setEditedCustomer] = useState<CartCustomer>({});
  const [openedAddress, setOpenedAddress] = useState(NEW_ADDRESS);

  const incompleteId = orderType === 'delivery' && isStub(selectedCustomer) && selectedCustomer?.id;
  useEffect(() => {
    const customer = useCartStore.getState().selectedCustomer;
    // Where that fails now, it is tried again before an address is changed.
    if (customer && customer.id === incompleteId) void completeCustomer(customer).catch(() => {});
  }, [incompleteId]);

  const resetCustomerSearch = useCallback(() => setSearchResetKey((key) => key + 1), []);
  const close = () => setDialog(null);

  const openAddress = (opened: OpenedAddress) => {
    setOpenedAddress(opened);
    setDialog('address');
  };

  const editAddress = async (index: number, address: StoredAddress) => {
    if (!selectedCustomer || !isStub(selectedCustomer)) {
      openAddress({ index, address });
      return;
    }
    try {
      const line = lineOf(address);
      await openAfter(completeCustomer(selectedCustomer), (customer) => {
        if (useCartStore.getState().selectedCustomer?.id !== selectedCustomer.id) return;
        const listed = customer?.addresses ?? [];
        const known = listed.findIndex((entry) => lineOf(entry) === line);
        openAddress({ index: known, address: listed[known] ?? address });
      });
    } catch (error) {
      showCartAlert(t('common.error'), sentenceOf(error, t));
    }
  };

  const openForm = (customer: CartCustomer, hint = '') => {
    setEditedCustomer(customer);
    setSearchHint(hint);
    setDialog('customer');
  };

  return {
    dialog,
    close,
    searchResetKey,
    resetCustomerSearch,
    searchHint,
    editedCustomer,
    openedAddress,
    openPastOrders: () => setDialog('pastOrders'),
    openTime: () => setDialog('time'),
    newCustomer: (hint: string) => openForm({}, hint),
    editCustomer: () => openForm(selectedCustomer ?? {}),
    // A guest of the web shop may be on no list yet, and gets there with an address.
    addAddress: () => (selectedCustomer?.id ? openAddress(NEW_ADDRESS) : openForm(selectedCustomer ?? {})),
    editAddress: (index: number, address: StoredAddress) => void editAddress(index, address),
    selectCustomer: (customer: CustomerRecord) => {
      setSelectedCustomer(customer);
      resetCustomerSearch();
    },
    chooseAddress: (index: number) => {
      if (selectedCustomer) setSelectedCustomer(chooseAddress(selectedCustomer, index));
    },
    /** What only a delivery shows would else go along with the next type of order unseen. */
    leaveDelivery: () => {
      const cart = useCartStore.getState();
      cart.setOrderTiming('asap');
      cart.setFulfillmentTime(null);
      if (orderType !== 'delivery') return;
      cart.setSelectedCustomer(null);
      cart.setDeliveryInstructions('');
      resetCustomerSearch();
    },
    removeCustomer: () => {
      setSelectedCustomer(null);
      // They lead to this customer's door.
      useCartStore.getState().setDeliveryInstructions('');
      resetCustomerSearch();
    },
    submitCustomer: (customer: CustomerRecord) => {
      if (editedCustomer.id) takeCorrected(customer);
      else setSelectedCustomer(customer);
    },
    submitAddress: (customer: CustomerRecord) =>
      takeWithAddress(customer, openedAddress.index < 0, selectedCustomer),
    closeForm: () => {
      resetCustomerSearch();
      close();
    },
  };
}

export type CustomerDialogs = ReturnType<typeof useCustomerDialogs>;
