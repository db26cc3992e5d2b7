import { ScrollView, StyleSheet, Text } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { getCurrentTenantScope } from '../../app/utils/authStorage';
import { BorderRadius, Colors, FontSizes } from '../theme';
import { useDispatchBoard } from './board/board';
import { useBoardState } from './board/boardState';
import { calculateOrderDistance } from './board/distance';

/** The selected orders, each with how far it is. */
export function SelectionChips() {
  const { t } = useI18n();
  const { ordersById } = useDispatchBoard();
  const selectedOrders = useBoardState((board) => board.selectedOrders);
  const { activeRestaurant } = getCurrentTenantScope();
  return (
    <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.chips}>
      {selectedOrders
        .flatMap(({ id }) => ordersById.get(id) ?? [])
        .map((order) => (
          <Text key={order.id} style={styles.chip}>
            {t('dispatch.ordersPanel.orderDistanceChip', {
              code: order.orderCode,
              miles: calculateOrderDistance(order, activeRestaurant).toFixed(1),
            })}
          </Text>
        ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  chips: { alignItems: 'center', gap: 6 },
  chip: {
    paddingHorizontal: 8,
    borderRadius: BorderRadius.full,
    fontSize: FontSizes.xs,
    lineHeight: 24,
    fontWeight: '600',
    color: Colors.gray800,
    backgroundColor: Colors.white,
    fontVariant: ['tabular-nums'],
  },
});
