import { useEffect, useState } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import { useProducts } from '../../app/context/ProductContext';
import { toTodaysOrder } from '../../app/context/products/todaysOrder';
import type { Id } from '../../app/data/types';
import { useI18n } from '../../app/i18n/I18nContext';
import { onReconnect } from '../../app/providers/network/connection';
import { askToReplaceCart } from '../../app/services/checkout/takingBack/replaceCart';
import { type Failure, failureOf, sentenceOf } from '../../app/services/failure';
import type { OrderView } from '../../app/services/orders/types';
import { orderService } from '../../app/services/OrderService';
import { alertStaff } from '../../app/services/payments/notices';
import { useCartStore } from '../../app/store/cart/store';
import { Spacing } from '../theme';
import { AppModal } from '../ui/AppModal';
import { DialogTitleBar } from '../ui/DialogTitleBar';
import { EmptyState } from '../ui/EmptyState';
import { Loading } from '../ui/Loading';
import { PastOrderCard } from './pastOrders/PastOrderCard';

interface CustomerPastOrdersModalProps {
  isOpen: boolean;
  customerId?: Id | null;
  onClose: () => void;
}

/** What a customer ordered before, to be ordered again. */
export function CustomerPastOrdersModal({ isOpen, customerId, onClose }: CustomerPastOrdersModalProps) {
  const { t } = useI18n();
  return (
    <AppModal
      visible={isOpen}
      onRequestClose={onClose}
      closesOnOutsideTap
      width={720}
      cardStyle={styles.card}
    >
      <DialogTitleBar icon="time-outline" title={t('pos.customers.pastOrdersTitle')} onClose={onClose} />
      <PastOrders key={customerId} customerId={customerId} onReordered={onClose} />
    </AppModal>
  );
}

interface PastOrdersProps {
  customerId?: Id | null;
  onReordered: () => void;
}

function PastOrders({ customerId, onReordered }: PastOrdersProps) {
  const { t } = useI18n();
  const menu = useProducts();
  const [isLoading, setIsLoading] = useState(Boolean(customerId));
  const [orders, setOrders] = useState<OrderView[]>([]);
  const [failure, setFailure] = useState<Failure | null>(null);
  useEffect(() => {
    if (!customerId) return undefined;
    const read = () => fetchCustomerPastOrdersFlow(customerId, setIsLoading, setOrders, setFailure);
    void read();
    return onReconnect(read);
  }, [customerId]);

  const reorder = async ({ items }: OrderView) => {
    const { lines, missing } = toTodaysOrder(items, menu);
    const { cartItems, loadOrderIntoCart } = useCartStore.getState();
    // Of an order that was taken back, too: it stays in the cart, and only its dishes change.
    if (lines.length > 0 && cartItems.length > 0 && !(await askToReplaceCart())) return;
    if (lines.length > 0) loadOrderIntoCart({ items: lines });
    onReordered();
    if (missing.length === 0) return;
    alertStaff(t('customers.notOnMenuTitle'), t('customers.notOnMenu', { dishes: missing.join(', ') }));
  };

  if (isLoading) return <Loading />;
  if (failure) return <EmptyState icon="cloud-offline-outline" title={sentenceOf(failure, t)} />;
  if (orders.length === 0)
    return <EmptyState icon="receipt-outline" title={t('pos.customers.noPastOrders')} />;
  return (
    <FlatList
      data={orders}
      keyExtractor={({ id }) => String(id)}
      renderItem={({ item }) => <PastOrderCard order={item} onReorder={() => void reorder(item)} />}
      contentContainerStyle={styles.list}
    />
  );
}

export async function fetchCustomerPastOrdersFlow(
  customerId: Id,
  setIsLoading: (isLoading: boolean) => void,
  setOrders: (orders: OrderView[]) => void,
  setFailure: (failure: Failure | null) => void,
): Promise<void> {
  setIsLoading(true);
  try {
    setOrders((await orderService.fetchOrdersByCustomer(customerId)) ?? []);
    setFailure(null);
  } catch (error) {
    console.error('Failed to load past orders:', error);
    setFailure(failureOf(error));
  } finally {
    setIsLoading(false);
  }
}

const styles = StyleSheet.create({
  // One height for all that it may show.
  card: { height: '100%', maxHeight: 600 },
  list: { gap: Spacing.sm + 4, padding: Spacing.md },
});
