import Ionicons from '@expo/vector-icons/Ionicons';
import type { Ref } from 'react';
import { Pressable, StyleSheet, Text, type TextInput, View } from 'react-native';
import type { I18nContextValue } from '../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import { TourTarget } from '../tour/TourTarget';
import { TextField } from '../ui/TextField';
import { PANEL_WIDTH } from './cart/panelWidth';
import type { OrderTypeEntry } from './orderTypes';

interface OrderTypeHeaderProps {
  orderTypes: readonly OrderTypeEntry[];
  orderType: string;
  tableNumber: string;
  tableField?: Ref<TextInput>;
  onOrderTypeChange: (type: OrderTypeEntry['type']) => void;
  onTableNumberChange: (tableNumber: string) => void;
  t: I18nContextValue['t'];
}

const TAB_GAP = Spacing.sm;
/** Without the edges of the header and of the row of tabs. */
const ROOM = PANEL_WIDTH - 30;
const LETTER = 10;
const SYMBOL = 34;

/** How the guest gets the order, and at which table. */
export function OrderTypeHeader(props: OrderTypeHeaderProps) {
  const { orderTypes, orderType, tableNumber, onOrderTypeChange, onTableNumberChange, t } = props;
  const needed = orderTypes.map(({ label }) => SYMBOL + label.length * LETTER + TAB_GAP);
  const isStacked = needed.reduce((sum, width) => sum + width, 0) > ROOM;
  return (
    <TourTarget id="pos-order-type" style={styles.header}>
      <View accessibilityRole="tablist" style={styles.track}>
        {orderTypes.map((entry) => (
          <OrderTypeTab
            key={entry.type}
            entry={entry}
            isChosen={entry.type === orderType}
            isStacked={isStacked}
            onPress={() => onOrderTypeChange(entry.type)}
          />
        ))}
      </View>
      {orderType === 'dine-in' ? (
        <View style={styles.table}>
          <Text style={styles.tableLabel}>{t('pos.cart.tableLabel')}</Text>
          <TextField
            ref={props.tableField}
            keyboardType="number-pad"
            placeholder={t('pos.cart.tablePlaceholder')}
            value={tableNumber}
            onChangeText={onTableNumberChange}
            style={styles.tableField}
          />
        </View>
      ) : null}
    </TourTarget>
  );
}

interface OrderTypeTabProps {
  entry: OrderTypeEntry;
  isChosen: boolean;
  /** The symbol above its label, in a narrow cart or where a language has long ones. */
  isStacked: boolean;
  onPress: () => void;
}

function OrderTypeTab({ entry, isChosen, isStacked, onPress }: OrderTypeTabProps) {
  const color = isChosen ? Colors.white : Colors.gray600;
  return (
    <Pressable
      accessibilityRole="tab"
      accessibilityState={{ selected: isChosen }}
      aria-selected={isChosen}
      onPress={onPress}
      style={({ pressed }) => [
        styles.tab,
        isStacked ? styles.stackedTab : null,
        pressed ? styles.pressedTab : null,
        isChosen ? styles.chosenTab : null,
      ]}
    >
      <Ionicons name={entry.icon} size={isStacked ? 18 : 20} color={color} />
      <Text numberOfLines={1} style={[styles.tabLabel, isStacked ? styles.stackedLabel : null, { color }]}>
        {entry.label}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  header: {
    gap: Spacing.sm,
    padding: Spacing.sm + 2,
    borderBottomWidth: 1,
    borderBottomColor: Colors.border,
    backgroundColor: Colors.white,
  },
  track: {
    flexDirection: 'row',
    gap: TAB_GAP,
    padding: 4,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.gray100,
  },
  tab: {
    // By its label's length, or the longest would be cut short beside a wide menu.
    flexGrow: 1,
    flexShrink: 1,
    minWidth: 0,
    height: 46,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    paddingHorizontal: 4,
    borderRadius: BorderRadius.md,
  },
  stackedTab: { flexDirection: 'column', gap: 0 },
  pressedTab: { backgroundColor: Colors.gray200 },
  chosenTab: { backgroundColor: Colors.primary },
  tabLabel: { flexShrink: 1, fontSize: FontSizes.md, fontWeight: '700' },
  stackedLabel: { fontSize: 13 },
  table: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm + 2, paddingLeft: 4 },
  tableLabel: { fontSize: FontSizes.md, fontWeight: '600', color: Colors.gray700 },
  tableField: { flex: 1 },
});
