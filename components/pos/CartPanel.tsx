import { type Ref, useCallback, useMemo, useRef, useState } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { Id } from '../../app/data/types';
import { useI18n } from '../../app/i18n/I18nContext';
import { formatPrice } from '../../app/services/checkout/notices';
import type { ToppingLookup } from '../../app/store/cart/types';
import { type CartLine, useCartStore } from '../../app/store/useCartStore';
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
import { type CurrentOrder, useOrder } from './cart/useOrder';
import { useReaderScreen } from './cart/useReaderScreen';
import { CartItemList } from './CartItemList';
import { CartTotalsFooter } from './CartTotalsFooter';
import { OrderTypeHeader } from './OrderTypeHeader';
import { getOrderTypes, type OrderTypeEntry } from './orderTypes';

interface CartPanelProps {
  onClearCart: () => void;
  onOrderComplete: () => void;
  onClearRestoredOrder: () => void;
  /** The order that was taken back into the cart: charging the cart pays it. */
  restoredOrderId?: Id | null;
  getToppingById: ToppingLookup;
  /** Should be stable: a new one redraws every line. */
  onEditToppings: (line: CartLine) => void;
}

const CustomerDialogs = lazyDialog(() => import('./cart/CustomerDialogs'));
const CheckoutDialogs = lazyDialog(() => import('./cart/CheckoutDialogs'));

const ONE_LINE = 100;

/** The order being taken, from its type to its payment. */
export function CartPanel({
  restoredOrderId = null,
  getToppingById,
  onEditToppings,
  ...callbacks
}: CartPanelProps) {
  const { t } = useI18n();
  const insets = useSafeAreaInsets();
  const isLoading = useCartStore((state) => state.isLoadingResumeOrder);
  const order = useOrder(getToppingById, restoredOrderId);
  const dialogs = useCustomerDialogs(order.orderType, callbacks.onClearRestoredOrder);
  const tableField = useRef<TextInput>(null);
  const checkout = useCheckout(order, callbacks, dialogs, () => tableField.current?.focus());
  const busyText =
    (checkout.isSaving && !checkout.sale && 'pos.cart.savingOrder') ||
    (isLoading && 'pos.cart.loadingSavedOrder') ||
    checkout.waitingText;
  useReaderScreen(order, checkout.sale !== null);

  const emptyCart = () => {
    callbacks.onClearCart();
    dialogs.removeCustomer();
    callbacks.onClearRestoredOrder();
  };
  return (
    <TourTarget id="pos-cart-panel" testID="cart-panel" style={styles.panel}>
      {restoredOrderId ? <ResumedOrder id={restoredOrderId} /> : null}
      <OrderType order={order} tableField={tableField} onLeaveDelivery={dialogs.leaveDelivery} />
      <Lines order={order} dialogs={dialogs} onEditToppings={onEditToppings} />
      <CartTotalsFooter
        {...order}
        isSaving={checkout.isSaving}
        bottomInset={insets.bottom}
        onPayment={checkout.charge}
        onSaveOrder={checkout.save}
        onCancelOrder={checkout.cancel}
        formatPrice={formatPrice}
        t={t}
      />
      {busyText ? <BusyOverlay text={t(busyText)} /> : null}
      <CustomerDialogs visible={dialogs.dialog !== null} dialogs={dialogs} orderType={order.orderType} />
      <CheckoutDialogs
        visible={checkout.hasDialog}
        checkout={checkout}
        restoredOrderId={restoredOrderId}
        onEmptyCart={emptyCart}
      />
    </TourTarget>
  );
}

interface OrderTypeProps {
  order: CurrentOrder;
  tableField: Ref<TextInput>;
  onLeaveDelivery: () => void;
}

function OrderType({ order, tableField, onLeaveDelivery }: OrderTypeProps) {
  const { t, formatFulfillmentType } = useI18n();
  const setOrderType = useCartStore((cart) => cart.setOrderType);
  const setTableNumber = useCartStore((cart) => cart.setTableNumber);
  const types = order.activeRestaurant?.fulfillment_types;
  const orderTypes = useMemo(
    () => getOrderTypes(types, formatFulfillmentType),
    [types, formatFulfillmentType],
  );

  const changeType = (type: OrderTypeEntry['type']) => {
    setOrderType(type);
    if (type !== 'dine-in') setTableNumber('');
    if (type !== 'delivery') onLeaveDelivery();
  };
  return (
    <OrderTypeHeader
      orderTypes={orderTypes}
      orderType={order.orderType}
      tableNumber={order.tableNumber}
      tableField={tableField}
      onOrderTypeChange={changeType}
      onTableNumberChange={setTableNumber}
      t={t}
    />
  );
}

interface LinesProps {
  order: CurrentOrder;
  dialogs: Dialogs;
  onEditToppings: (line: CartLine) => void;
}

function Lines({ order, dialogs, onEditToppings }: LinesProps) {
  const { t } = useI18n();
  const [expandedToppingItems, setExpanded] = useState<Record<string, boolean>>({});
  const toggle = useCallback((key: string) => setExpanded((keys) => ({ ...keys, [key]: !keys[key] })), []);
  const { removeItem, decreaseQuantity, increaseQuantity } = useCartStore();
  const isDelivery = order.orderType === 'delivery';
  return (
    <View style={styles.lines}>
      <CartItemList
        cartItems={order.cartItems}
        header={isDelivery ? <DeliveryCustomer order={order} dialogs={dialogs} /> : null}
        headerSummary={isDelivery ? <DeliverySummary order={order} /> : null}
        expandedToppingItems={expandedToppingItems}
        getToppingById={order.getToppingById}
        getLineTotal={order.getLineTotal}
        formatPrice={formatPrice}
        t={t}
        onToggleToppingExpand={toggle}
        onRemoveItem={removeItem}
        onDecreaseQty={decreaseQuantity}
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
