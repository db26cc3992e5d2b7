import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { Section } from '../../ui/Section';

const ACTIONS = [
  { status: 'in-process', label: 'orders.detail.actions.startPreparing', color: '#2563EB' },
  { status: 'ready', label: 'orders.detail.actions.markReady', color: '#047857' },
  { status: 'done', label: 'orders.detail.actions.completeOrder', color: '#047857' },
  { status: 'cancelled', label: 'orders.detail.actions.cancelOrder', color: '#DC2626' },
] as const;

interface StatusActionsProps {
  offered: readonly string[];
  isBusy: boolean;
  onChoose: (status: string) => void;
}

/** The next steps of an order. */
export function StatusActions({ offered, isBusy, onChoose }: StatusActionsProps) {
  const { t } = useI18n();
  const actions = ACTIONS.filter((action) => offered.includes(action.status));
  return (
    <Section title={t('orders.detail.updateStatus')}>
      {actions.length === 0 ? (
        <Text style={styles.none}>{t('orders.detail.noActionsAvailable')}</Text>
      ) : (
        <View style={styles.row}>
          {actions.map(({ status: next, label, color }) => {
            const isCancel = next === 'cancelled';
            return (
              <Pressable
                key={next}
                accessibilityRole="button"
                accessibilityLabel={t(label)}
                disabled={isBusy}
                onPress={() => onChoose(next)}
                style={({ pressed }) => [
                  styles.button,
                  isCancel ? styles.outline : { backgroundColor: color },
                  { borderColor: color },
                  (pressed || isBusy) && styles.dimmed,
                ]}
              >
                <Text style={[styles.label, isCancel && { color }]}>{t(label)}</Text>
              </Pressable>
            );
          })}
        </View>
      )}
    </Section>
  );
}

const styles = StyleSheet.create({
  none: { fontSize: FontSizes.md, color: Colors.gray500 },
  row: { flexDirection: 'row', gap: Spacing.sm },
  button: {
    flex: 1,
    minHeight: 50,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderRadius: BorderRadius.lg,
  },
  outline: { backgroundColor: Colors.white },
  dimmed: { opacity: 0.6 },
  label: { fontSize: FontSizes.md, fontWeight: '700', color: Colors.white, textAlign: 'center' },
});
