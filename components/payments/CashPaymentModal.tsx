import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { toCents } from '../../app/shared/formatters';
import { Colors, Spacing } from '../theme';
import { Button } from '../ui/Button';
import {
  addBillCentsToInput,
  applyKeypadInput,
  type CashTenderSummary,
  computeCashTenderSummary,
  formatCentsToInputValue,
  parseDollarInputToCents,
} from './cashRules';
import { AddBills, QuickTenders } from './tenders/CashChips';
import { toCashEntry } from './tenders/cashEntry';
import { CashKeypad } from './tenders/CashKeypad';
import { CashReceived } from './tenders/CashReceived';
import { CashStatus } from './tenders/CashStatus';
import type { TenderDialogProps } from './tenders/props';
import { TenderFrame } from './tenders/TenderFrame';

/** Takes cash towards what is owed and says what to give back. */
export default function CashPaymentModal({ visible, ...props }: TenderDialogProps) {
  return visible ? <CashDialog {...props} /> : null;
}

const SIDE_BY_SIDE_FROM = 680;
/** On a small tablet the keypad would end below the screen. */
const THREE_COLUMNS_FROM = 900;
const LOW_BELOW = 740;

function CashDialog(props: Omit<TenderDialogProps, 'visible'>) {
  const { remainingAmount, isCalledOff, onPaymentSuccess, onClose } = props;
  const { t } = useI18n();
  const [text, setText] = useState('');
  const isDone = useRef(false);
  const { width, height } = useWindowDimensions();
  const isWide = width >= SIDE_BY_SIDE_FROM;
  const isLow = width >= THREE_COLUMNS_FROM && height < LOW_BELOW;
  const summary = computeCashTenderSummary(toCents(remainingAmount), parseDollarInputToCents(text));
  const { dueCents, receivedCents } = summary;

  const setAmount = (cents: number) => setText(formatCentsToInputValue(cents));
  // Quick taps come before the next drawing, so each one builds on what the last one left.
  const pressKey = (key: string) => setText((current) => applyKeypadInput(current, key));
  const addBill = (cents: number) => setText((current) => addBillCentsToInput(current, cents));

  const confirm = () => {
    if (isDone.current) return;
    isDone.current = true;
    onPaymentSuccess(toCashEntry(summary));
    onClose();
  };

  return (
    <TenderFrame
      icon="cash-outline"
      title={t('payments.cash.title')}
      width={960}
      isCalledOff={isCalledOff}
      onClose={onClose}
    >
      <ScrollView contentContainerStyle={[styles.body, isWide && styles.sideBySide, isLow && styles.close]}>
        <View style={[styles.column, isWide && styles.half, isLow && styles.wider]}>
          <CashReceived
            dueCents={dueCents}
            text={text}
            onChangeText={setText}
            onClear={() => pressKey('CLEAR')}
            onExact={() => setAmount(dueCents)}
          />
          <CashStatus summary={summary} />
        </View>
        <View style={[styles.column, isWide && styles.half]}>
          <QuickTenders dueCents={dueCents} receivedCents={receivedCents} onChoose={setAmount} />
          <AddBills onAdd={addBill} />
          {isLow ? null : <CashKeypad onKey={pressKey} />}
        </View>
        {isLow ? (
          <View style={[styles.column, styles.half]}>
            <CashKeypad onKey={pressKey} />
            <ConfirmButton summary={summary} onPress={confirm} />
          </View>
        ) : null}
      </ScrollView>
      {isLow ? null : (
        <View style={styles.footer}>
          <ConfirmButton summary={summary} onPress={confirm} />
        </View>
      )}
    </TenderFrame>
  );
}

function ConfirmButton({ summary, onPress }: { summary: CashTenderSummary; onPress: () => void }) {
  const { t } = useI18n();
  const { appliedCents, receivedCents, changeCents, isExact } = summary;
  const amount = formatCentsToInputValue(appliedCents);
  const label = () => {
    if (appliedCents === 0) return t('payments.cash.enterAmount');
    if (changeCents > 0) {
      const received = formatCentsToInputValue(receivedCents);
      return t('payments.cash.confirmWithChange', { received, change: formatCentsToInputValue(changeCents) });
    }
    return t(isExact ? 'payments.cash.confirmExact' : 'payments.cash.confirmPartial', { amount });
  };
  return (
    <Button
      label={label()}
      icon="checkmark-circle"
      size="large"
      disabled={appliedCents === 0}
      onPress={onPress}
      style={styles.confirm}
    />
  );
}

const styles = StyleSheet.create({
  body: { flexGrow: 1, gap: Spacing.md, padding: Spacing.md, paddingHorizontal: Spacing.lg },
  sideBySide: { flexDirection: 'row', gap: Spacing.lg },
  column: { gap: Spacing.md },
  half: { flex: 1 },
  wider: { flex: 1.5 },
  close: { gap: Spacing.md, paddingVertical: Spacing.sm + 4, paddingHorizontal: Spacing.md },
  footer: {
    paddingVertical: Spacing.sm + 4,
    paddingHorizontal: Spacing.lg,
    borderTopWidth: 1,
    borderTopColor: Colors.borderLight,
  },
  confirm: { minHeight: 64 },
});
