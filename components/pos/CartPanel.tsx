import { type Ref, useCallback, useMemo, useRef, useState } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useI18n } from '../../app/i18n/I18nContext';
import { formatPrice } from '../../app/services/checkout/notices';
import type { CartOrder } from '../../app/services/checkout/placing/cartOrder';
import { takeOut } from '../../app/services/checkout/takingBack/cancelOrder';
import { useCartStore } from '../../app/store/cart/store';
import type { ToppingLookup, CartLine } from '../../app/store/cart/types';
import { Colors } from '../theme';
import { TourTarget } from '../tour/TourTarget';
import { lazyDialog } from '../ui/lazyScreen';
import { BusyOverlay } from './cart/BusyOverlay';
import { DeliveryCustomer } from './cart/DeliveryCustomer';
import { DeliverySummary } from './cart/DeliverySummary';
import { PANEL_WIDTH } from './cart/panelWidth';
import { ResumedOrder } from './cart/ResumedOrder';
import { useCheckout } from './cart/useCheckout';
import { type CustomerDialogs as Dialogs, useCustomerDialogs } from './cart/useCustomerDialogs';
import { useOrder } from './cart/useOrder';
import { useReaderScreen } from './cart/useReaderScreen';
import { CartItemList } from './CartItemList';
import { getLineTotal } from './cartLines/lineTotal';
import { CartTotalsFooter } from './CartTotalsFooter';
import { OrderTypeHeader } from './OrderTypeHeader';
import { getOrderTypes, type OrderTypeEntry } from './orderTypes';

interface LineHost {
  getToppingById: ToppingLookup;
  /** Should be stable: a new one redraws every line. */
  onEditToppings: (line: CartLine) => void;
}

interface CartPanelProps extends LineHost {
  /** The order has left the counter. */
  onNextGuest: () => void;
}

const CustomerDialogs = lazyDialog(() => import('./cart/CustomerDialogs'));
const CheckoutDialogs = lazyDialog(() => import('./cart/CheckoutDialogs'));

const ONE_LINE = 100;

/** The order being taken, from its type to its payment. */
export function CartPanel({ onNextGuest, ...lineHost }: CartPanelProps) {
  const { t } = useI18n();
  const insets = useSafeAreaInsets();
  const isLoading = useCartStore((state) => state.isLoadingResumeOrder);
  const { getToppingById } = lineHost;
  const order = useOrder(getToppingById);
  const dialogs = useCustomerDialogs(order.fulfillmentType);
  const tableField = useRef<TextInput>(null);
  const cures = {
    table: () => tableField.current?.focus(),
    customer: dialogs.editCustomer,
    address: dialogs.addAddress,
    time: dialogs.openTime,
  };
  const checkout = useCheckout({ getToppingById, cures, onNextGuest });
  const busyText = isLoading ? 'pos.cart.loadingSavedOrder' : checkout.busyText;
  useReaderScreen(order, checkout.sale !== null);

  return (
    <TourTarget id="pos-cart-panel" testID="cart-panel" style={styles.panel}>
      {order.restoredOrderId ? <ResumedOrder id={order.restoredOrderId} /> : null}
      <OrderType order={order} tableField={tableField} onLeaveDelivery={dialogs.leaveDelivery} />
      <Lines order={order} dialogs={dialogs} {...lineHost} />
      <CartTotalsFooter
        {...order}
        isSaving={busyText === 'pos.cart.savingOrder'}
        bottomInset={insets.bottom}
        onPayment={checkout.charge}
        onSaveOrder={checkout.save}
        onCancelOrder={checkout.cancel}
        formatPrice={formatPrice}
        t={t}
      />
      {busyText ? <BusyOverlay text={t(busyText)} isBrief={busyText === 'common.loading'} /> : null}
      <CustomerDialogs
        visible={dialogs.dialog !== null}
        dialogs={dialogs}
        orderType={order.fulfillmentType}
      />
      <CheckoutDialogs visible={checkout.hasDialog} checkout={checkout} />
    </TourTarget>
  );
}

interface OrderTypeProps {
  order: CartOrder;
  tableField: Ref<TextInput>;
  onLeaveDelivery: () => void;
}

function OrderType({ order, tableField, onLeaveDelivery }: OrderTypeProps) {
  const { t, formatFulfillmentType } = useI18n();
  const setOrderType = useCartStore((cart) => cart.setOrderType);
  const setTableNumber = useCartStore((cart) => cart.setTableNumber);
  const types = order.scope.activeRestaurant?.fulfillment_types;
  const orderTypes = useMemo(
    () => getOrderTypes(types, formatFulfillmentType),
    [types, formatFulfillmentType],
  );

  const changeType = (type: OrderTypeEntry['type']) => {
    if (type === order.fulfillmentType) return;
    setOrderType(type);
    if (type !== 'dine-in') setTableNumber('');
    if (type !== 'delivery') onLeaveDelivery();
  };
  return (
    <OrderTypeHeader
      orderTypes={orderTypes}
      orderType={order.fulfillmentType}
      tableNumber={order.tableNumber}
      tableField={tableField}
      onOrderTypeChange={changeType}
      onTableNumberChange={setTableNumber}
      t={t}
    />
  );
}

const removeLine = (lineId: string) => void takeOut(() => useCartStore.getState().removeItem(lineId));
const takeOneOff = (lineId: string) => void takeOut(() => useCartStore.getState().decreaseQuantity(lineId));

interface LinesProps extends LineHost {
  order: CartOrder;
  dialogs: Dialogs;
}

function Lines({ order, dialogs, getToppingById, onEditToppings }: LinesProps) {
  const { t } = useI18n();
  const [expandedToppingItems, setExpanded] = useState<Record<string, boolean>>({});
  const toggle = useCallback((key: string) => setExpanded((keys) => ({ ...keys, [key]: !keys[key] })), []);
  const lineTotal = useCallback((line: CartLine) => getLineTotal(line, getToppingById), [getToppingById]);
  const { cartItems, increaseQuantity } = useCartStore();
  const isDelivery = order.fulfillmentType === 'delivery';
  return (
    <View style={styles.lines}>
      <CartItemList
        cartItems={cartItems}
        header={isDelivery ? <DeliveryCustomer dialogs={dialogs} /> : null}
        isHeaderIncomplete={isDelivery && !order.customer}
        headerSummary={isDelivery ? <DeliverySummary order={order} /> : null}
        expandedToppingItems={expandedToppingItems}
        getToppingById={getToppingById}
        getLineTotal={lineTotal}
        formatPrice={formatPrice}
        t={t}
        onToggleToppingExpand={toggle}
        onRemoveItem={removeLine}
        onDecreaseQty={takeOneOff}
        onIncreaseQty={increaseQuantity}
        onEditItemToppings={onEditToppings}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {
    width: PANEL_WIDTH,
    borderLeftWidth: 1,
    borderLeftColor: Colors.border,
    backgroundColor: Colors.white,
  },
  lines: { flex: 1, minHeight: ONE_LINE },
});
