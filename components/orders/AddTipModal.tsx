import { useEffect, useRef, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, type TextInput, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { labelled } from '../../app/i18n/labelled';
import type { OrderView } from '../../app/services/orders/types';
import { formatCents } from '../../app/shared/formatters';
import { FormDialog } from '../customers/dialog/FormDialog';
import { parseDollarInputToCents } from '../payments/cashRules';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import type { IconName } from '../ui/Button';
import { ClearableField } from '../ui/ClearableField';
import { useDialogRoom } from '../ui/useDialogRoom';
import { heldCentsOf } from './orderRules';

interface AddTipModalProps {
  visible: boolean;
  order: OrderView | null;
  /** Takes the tip in dollars and hides the dialog. */
  onConfirm: (tip: number) => void;
  onClose: () => void;
}

const RATES = [0.1, 0.15, 0.2];
type Choice = 'none' | 'custom' | number;

const ICONS = new Map<string, IconName>([
  ['delivery', 'bicycle'],
  ['dine-in', 'restaurant'],
]);

/** Asks for a tip before the money that a card holds is taken. */
export default function AddTipModal({ visible, order, ...props }: AddTipModalProps) {
  return visible && order ? <TipDialog order={order} {...props} /> : null;
}

function TipDialog({ order, onConfirm, onClose }: Omit<AddTipModalProps, 'visible'> & { order: OrderView }) {
  const { t } = useI18n();
  const [choice, setChoice] = useState<Choice>('none');
  const [text, setText] = useState('');
  const scroll = useRef<ScrollView>(null);
  const { totalAmount, orderNumber, isWalkInCustomer, customerName } = order;
  const tipOf = (rate: number) => Math.round((totalAmount / 100) * rate * 100);
  const custom = choice === 'custom' ? parseDollarInputToCents(text) : 0;
  const tipCents = typeof choice === 'number' ? tipOf(choice) : custom;
  const heldCents = heldCentsOf(order);
  const total = formatCents(heldCents + tipCents, '');
  const type = (order.fulfillment_type || order.fulfillmentType).toLowerCase();

  const choose = (next: Choice) => {
    setChoice(next);
    setText('');
  };
  return (
    <FormDialog
      icon={ICONS.get(type) ?? 'bag-handle'}
      title={t(`payments.tip.${type === 'delivery' ? 'postDeliveryTitle' : 'addTipCompleteTitle'}`)}
      subtitle={t('payments.tip.orderSubtitle', {
        orderNumber,
        customerName: isWalkInCustomer ? t('common.walkInCustomer') : customerName,
      })}
      submitLabel={
        tipCents > 0
          ? t('payments.tip.completeAndCapture', { amount: total })
          : t('payments.tip.completeZeroTip')
      }
      submitIcon="checkmark-circle"
      isBusy={false}
      room={useDialogRoom()}
      width={560}
      scrollRef={scroll}
      onSubmit={() => onConfirm(tipCents / 100)}
      onClose={onClose}
    >
      <View style={styles.base}>
        <Sum label={t('payments.tip.baseOrderTotal')} amount={formatCents(totalAmount)} />
      </View>
      <Text style={styles.title}>{t('payments.tip.selectTip')}</Text>
      <View style={styles.choices}>
        <ChoiceTile
          label={t('payments.tip.noTipOption')}
          isChosen={choice === 'none'}
          onPress={() => choose('none')}
        />
        {RATES.map((rate) => (
          <ChoiceTile
            key={rate}
            label={`${rate * 100}%`}
            amount={formatCents(tipOf(rate))}
            isChosen={choice === rate}
            onPress={() => choose(rate)}
          />
        ))}
        <ChoiceTile
          label={t('payments.tip.otherOption')}
          isChosen={choice === 'custom'}
          onPress={() => choose('custom')}
        />
      </View>
      {choice === 'custom' ? (
        <CustomTip
          value={text}
          onChangeText={setText}
          onClear={() => choose('none')}
          onShown={() => scroll.current?.scrollToEnd()}
        />
      ) : null}
      <View style={styles.sums}>
        <Sum label={t('payments.tip.baseTotalLabel')} amount={formatCents(totalAmount)} />
        {heldCents < totalAmount ? (
          <Sum label={labelled(t('common.paid'))} amount={formatCents(heldCents - totalAmount)} />
        ) : null}
        <Sum
          label={t('payments.tip.tipLabel')}
          amount={tipCents > 0 ? `+${formatCents(tipCents)}` : '$0.00'}
          color={tipCents > 0 ? '#047857' : undefined}
        />
        <View style={styles.line} />
        <Sum label={t('payments.tip.totalToCaptureLabel')} amount={`$${total}`} isTotal />
      </View>
    </FormDialog>
  );
}

interface ChoiceTileProps {
  label: string;
  amount?: string;
  isChosen: boolean;
  onPress: () => void;
}

function ChoiceTile({ label, amount, isChosen, onPress }: ChoiceTileProps) {
  return (
    <Pressable
      accessibilityRole="radio"
      accessibilityLabel={label}
      aria-checked={isChosen}
      onPress={onPress}
      style={({ pressed }) => [styles.tile, pressed && styles.pressed, isChosen && styles.chosen]}
    >
      <Text style={[styles.tileLabel, isChosen && styles.chosenText]}>{label}</Text>
      {amount ? <Text style={[styles.tileAmount, isChosen && styles.chosenText]}>{amount}</Text> : null}
    </Pressable>
  );
}

interface CustomTipProps {
  value: string;
  onChangeText: (text: string) => void;
  onClear: () => void;
  onShown: () => void;
}

function CustomTip({ onShown, ...props }: CustomTipProps) {
  const { t } = useI18n();
  const field = useRef<TextInput>(null);
  useEffect(() => field.current?.focus(), []);
  return (
    <ClearableField
      ref={field}
      label={t('payments.tip.customTipLabel')}
      icon="logo-usd"
      placeholder="0.00"
      keyboardType="decimal-pad"
      returnKeyType="done"
      onFocus={onShown}
      {...props}
    />
  );
}

interface SumProps {
  label: string;
  amount: string;
  color?: string;
  isTotal?: boolean;
}

function Sum({ label, amount, color, isTotal = false }: SumProps) {
  return (
    <View style={styles.sum}>
      <Text style={[styles.sumLabel, isTotal && styles.total]}>{label}</Text>
      <Text style={[styles.sumAmount, isTotal && styles.total, color ? { color } : null]}>{amount}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  base: { padding: Spacing.md, borderRadius: BorderRadius.lg, backgroundColor: Colors.gray50 },
  title: { marginTop: Spacing.sm, fontSize: FontSizes.md, fontWeight: '700', color: Colors.gray900 },
  choices: { flexDirection: 'row', gap: Spacing.sm, marginBottom: Spacing.sm },
  // "No tip" is longer in other languages, so it takes what the rates leave.
  tile: {
    flexGrow: 1,
    flexShrink: 1,
    height: 72,
    paddingHorizontal: Spacing.sm,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderColor: Colors.borderDark,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.white,
  },
  pressed: { backgroundColor: Colors.gray100 },
  chosen: { borderColor: Colors.primary, backgroundColor: Colors.primary },
  tileLabel: { fontSize: FontSizes.lg, fontWeight: '700', color: Colors.gray900, textAlign: 'center' },
  tileAmount: { fontSize: FontSizes.sm, color: Colors.gray600, fontVariant: ['tabular-nums'] },
  chosenText: { color: Colors.white },
  sums: {
    gap: Spacing.xs,
    marginTop: Spacing.sm,
    marginBottom: Spacing.md,
    padding: Spacing.md,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.gray50,
  },
  sum: { flexDirection: 'row', justifyContent: 'space-between' },
  sumLabel: { fontSize: FontSizes.md, color: Colors.gray600 },
  sumAmount: {
    fontSize: FontSizes.md,
    fontWeight: '600',
    color: Colors.gray900,
    fontVariant: ['tabular-nums'],
  },
  line: { height: 1, marginVertical: Spacing.xs, backgroundColor: Colors.border },
  total: { fontSize: FontSizes.xl, fontWeight: '800', color: Colors.gray900 },
});
