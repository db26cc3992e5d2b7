import { memo } from 'react';
import { ScrollView, View } from 'react-native';
import type { OrderView } from '../../app/services/orders/types';
import { useKitchenLogic } from '../../app/store/useKitchenLogic';
import { SteadyRows } from '../ui/SteadyRows';
import { listStyles } from './list/ListPage';
import type { SortConfig, SortKey } from './orderList';
import { OrderRow, type OrderRowHandlers } from './OrderRow';
import { OrderTableHeader } from './OrderTableHeader';

interface OrderTableProps extends OrderRowHandlers {
  /** One page. */
  orders: readonly OrderView[];
  busyIds: readonly number[];
  sortConfig: SortConfig;
  onSortChange: (key: SortKey) => void;
}

export const OrderTable = memo(function OrderTable({
  orders,
  busyIds,
  sortConfig,
  onSortChange,
  ...handlers
}: OrderTableProps) {
  const { isKitchenItem, isLoaded } = useKitchenLogic();
  return (
    <View testID="order-table" style={listStyles.table}>
      <OrderTableHeader sortConfig={sortConfig} onSort={onSortChange} />
      <SteadyRows rows={orders} style={listStyles.area}>
        <ScrollView indicatorStyle="black">
          {orders.map((order) => (
            <OrderRow
              key={order.id}
              item={order}
              isBusy={busyIds.includes(order.id)}
              isKitchenItem={isKitchenItem}
              isKitchenLoaded={isLoaded}
              {...handlers}
            />
          ))}
        </ScrollView>
      </SteadyRows>
    </View>
  );
});
