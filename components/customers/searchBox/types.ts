import type { CustomerAddressEntry } from '../../../app/data/types';
import type { I18nContextValue } from '../../../app/i18n/I18nContext';
import type { CustomerRecord } from '../../../app/services/CustomerService';
import type { OrderTiming } from '../../../app/store/cart/types';

export type StoredAddress = CustomerAddressEntry | string | null;

export interface DeliveryTimeProps {
  orderTiming: OrderTiming;
  /** ISO text. */
  fulfillmentTime: string | null;
  language: string;
  t: I18nContextValue['t'];
  onSetOrderTiming: (timing: OrderTiming) => void;
  onSetFulfillmentTime: (time: null) => void;
  onOpenTimeModal: () => void;
}

export interface DeliveryNotesProps {
  orderTiming: OrderTiming;
  deliveryInstructions: string | null;
  t: I18nContextValue['t'];
  onSetDeliveryInstructions: (instructions: string) => void;
  onOpenTimeModal: () => void;
}

export interface ChosenCustomerProps {
  /** A position in the customer's addresses. */
  selectedAddressIndex: number;
  /** Where the order goes when that is none of the customer's listed addresses. */
  orderAddress?: StoredAddress;
  t: I18nContextValue['t'];
  onRemoveCustomer: () => void;
  onEditCustomer: () => void;
  onSelectAddressIndex: (position: number) => void;
  onAddAddress: () => void;
  onEditAddress: (position: number, address: StoredAddress) => void;
}

export interface CustomerSearchProps {
  /** Each new value starts the search afresh. */
  searchResetKey: number;
  searchCustomers: (text: string) => CustomerRecord[] | Promise<CustomerRecord[]>;
  /** An empty answer then says nothing about who is known. */
  hasSearchFailed?: boolean;
  onSelectCustomer: (customer: CustomerRecord) => void;
}
