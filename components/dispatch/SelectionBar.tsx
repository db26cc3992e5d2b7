import { StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Shadows, Spacing } from '../theme';
import { Button } from '../ui/Button';
import { useHasRoom } from '../ui/useHasRoom';
import { useIsRunning } from './actions/change';
import { bulkPrintOrdersFlow } from './actions/printing';
import { setBoardState, useBoardState } from './board/boardState';
import { SelectionChips } from './SelectionChips';

const clear = () => setBoardState({ selectedOrders: [], reassignedOrderId: null });

/** Lies over the list: pushed down by it, the orders would move below the finger. */
export function SelectionBar() {
  const { t } = useI18n();
  const hasRoom = useHasRoom();
  const count = useBoardState(({ selectedOrders }) => selectedOrders.length);
  const orderIds = useBoardState(({ selectedOrders }) => selectedOrders.map(({ id }) => id).join());
  const isPrinting = useIsRunning('printReceipts', orderIds);
  if (count === 0) return null;
  return (
    <View style={styles.anchor}>
      <View testID="dispatch-selection" style={styles.bar}>
        <Text style={styles.count}>{t('dispatch.ordersPanel.selectedCount', { count })}</Text>
        {hasRoom ? <Text style={styles.hint}>{t('dispatch.ordersPanel.tapDriverHint')}</Text> : null}
        <View style={styles.chips}>
          <SelectionChips />
        </View>
        <Button
          label={t('common.print')}
          icon="print-outline"
          look="secondary"
          size="small"
          busy={isPrinting}
          onPress={() => void bulkPrintOrdersFlow()}
        />
        <Button label={t('common.clear')} icon="close" look="secondary" size="small" onPress={clear} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  anchor: { height: 0, marginTop: -Spacing.sm, zIndex: 1, pointerEvents: 'box-none' },
  bar: {
    ...Shadows.large,
    position: 'absolute',
    right: 3,
    bottom: Spacing.xs,
    left: 3,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    padding: Spacing.sm,
    paddingLeft: Spacing.md,
    borderRadius: BorderRadius.lg,
    backgroundColor: '#1E293B',
  },
  count: { fontSize: FontSizes.md, fontWeight: '800', color: Colors.white },
  hint: { fontSize: FontSizes.sm, color: Colors.gray300 },
  chips: { flex: 1, minWidth: 0 },
});
