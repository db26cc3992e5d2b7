import { ScrollView, StyleSheet, Text } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { getCurrentTenantScope } from '../../app/utils/authStorage';
import { BorderRadius, Colors, FontSizes } from '../theme';
import { useDispatchBoard } from './board/board';
import { useBoardState } from './board/boardState';
import { calculateOrderDistance } from './board/distance';

/** The selected orders, each with how far it is: side by side, or in rows where there is little room beside them. */
export function SelectionChips({ inRows = false }: { inRows?: boolean }) {
  const { t } = useI18n();
  const { ordersById } = useDispatchBoard();
  const selectedOrders = useBoardState((board) => board.selectedOrders);
  const { activeRestaurant } = getCurrentTenantScope();
  return (
    <ScrollView
      horizontal={!inRows}
      showsHorizontalScrollIndicator={false}
      showsVerticalScrollIndicator={false}
      contentContainerStyle={[styles.chips, inRows && styles.rows]}
    >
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
  rows: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', rowGap: 2 },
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
