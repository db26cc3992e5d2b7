import type { CustomerAddressEntry } from '../../../app/data/types';
import { useTenantScope } from '../../../app/providers/TenantScope';
import { useCartStore } from '../../../app/store/cart/store';
import { AddAddressModal } from '../../customers/AddAddressModal';
import { CustomerFormModal } from '../../customers/CustomerFormModal';
import { CustomerPastOrdersModal } from '../../customers/CustomerPastOrdersModal';
import FulfillmentTimeModal from '../FulfillmentTimeModal';
import type { CustomerDialogs as Dialogs } from './useCustomerDialogs';

const openedForm = (address: CustomerAddressEntry | string | null) =>
  typeof address === 'string'
    ? { initialAddress: address }
    : {
        initialAddressObj: address,
        initialAddress: address?.formatted || address?.street || '',
        initialApt: address?.apt || address?.apartment || address?.unit || '',
      };

/** Who gets a delivery, where and when. */
export default function CustomerDialogs({ dialogs, orderType }: { dialogs: Dialogs; orderType: string }) {
  const { activeRestaurant, bootstrapContext } = useTenantScope();
  const customerId = useCartStore((state) => state.selectedCustomer?.id);
  const setFulfillmentTime = useCartStore((state) => state.setFulfillmentTime);
  const { dialog, openedAddress } = dialogs;
  return (
    <>
      <CustomerFormModal
        isOpen={dialog === 'customer'}
        initialData={dialogs.editedCustomer}
        searchHint={dialogs.searchHint}
        onSubmit={dialogs.submitCustomer}
        onClose={dialogs.closeForm}
      />
      <AddAddressModal
        isOpen={dialog === 'address'}
        customerId={customerId}
        addressIndex={openedAddress.index}
        {...openedForm(openedAddress.address)}
        onSubmit={dialogs.submitAddress}
        onClose={dialogs.close}
      />
      <CustomerPastOrdersModal
        isOpen={dialog === 'pastOrders'}
        customerId={customerId}
        onClose={dialogs.close}
      />
      <FulfillmentTimeModal
        visible={dialog === 'time'}
        workingHours={bootstrapContext?.working_hours ?? activeRestaurant?.working_hours}
        locations={activeRestaurant}
        fulfillmentType={orderType.toLowerCase()}
        onSelectTime={setFulfillmentTime}
        onClose={dialogs.close}
      />
    </>
  );
}
