import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { buildQuickTenderSuggestions, formatCentsToInputValue } from '../cashRules';

interface QuickTendersProps {
  dueCents: number;
  receivedCents: number;
  onChoose: (amountCents: number) => void;
}

const shortDollars = (cents: number) =>
  `$${cents % 100 ? formatCentsToInputValue(cents) : String(cents / 100)}`;

/** Amounts that customers mostly hand over. Each takes the place of what was entered. */
export function QuickTenders({ dueCents, receivedCents, onChoose }: QuickTendersProps) {
  const { t } = useI18n();
  return (
    <Chips label={t('payments.cash.quickTenderLabel')}>
      {buildQuickTenderSuggestions(dueCents).map(({ key, amountCents, isExact }) => (
        <Chip
          key={key}
          text={
            isExact
              ? t('payments.cash.exactBill', { amount: formatCentsToInputValue(amountCents) })
              : shortDollars(amountCents)
          }
          isHighlighted={isExact}
          isSelected={amountCents === receivedCents}
          style={isExact ? styles.ownRow : undefined}
          onPress={() => onChoose(amountCents)}
        />
      ))}
    </Chips>
  );
}

const BILLS_CENTS = [100, 500, 1000, 2000, 5000];

/** Bills counted one by one into the amount entered. */
export function AddBills({ onAdd }: { onAdd: (billCents: number) => void }) {
  const { t } = useI18n();
  return (
    <Chips label={t('payments.cash.addBillsLabel')}>
      {BILLS_CENTS.map((cents) => (
        <Chip key={cents} text={`+$${cents / 100}`} onPress={() => onAdd(cents)} />
      ))}
    </Chips>
  );
}

function Chips({ label, children }: { label: string; children: ReactNode }) {
  return (
    <View style={styles.group}>
      <Text style={styles.label}>{label}</Text>
      <View style={styles.chips}>{children}</View>
    </View>
  );
}

interface ChipProps {
  text: string;
  isHighlighted?: boolean;
  isSelected?: boolean;
  onPress: () => void;
  style?: ViewStyle;
}

function Chip({ text, isHighlighted = false, isSelected = false, onPress, style }: ChipProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityState={{ selected: isSelected }}
      onPress={onPress}
      style={({ pressed }) => [
        styles.chip,
        isHighlighted && styles.highlighted,
        isSelected && styles.selected,
        pressed && styles.pressed,
        style,
      ]}
    >
      <Text style={[styles.text, isHighlighted && styles.highlightedText, isSelected && styles.selectedText]}>
        {text}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  group: { gap: 6 },
  label: { fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray600 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm },
  chip: {
    flexGrow: 1,
    flexBasis: 0,
    minWidth: 68,
    minHeight: 48,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: Spacing.xs,
    borderWidth: 1.5,
    borderColor: Colors.borderDark,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.white,
  },
  ownRow: { flexBasis: '100%' },
  highlighted: { borderColor: Colors.success, backgroundColor: Colors.successLight },
  selected: { borderColor: Colors.gray900, backgroundColor: Colors.gray900 },
  pressed: { opacity: 0.7 },
  text: { fontSize: FontSizes.lg, fontWeight: '700', color: Colors.gray800 },
  highlightedText: { color: '#065F46' },
  selectedText: { color: Colors.white },
});
