import { useEffect, useRef } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import type { PaymentEntry } from '../../../app/services/checkout/paying/entries';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { IconButton } from '../../ui/IconButton';
import { shieldLastTap } from '../../ui/TapGuard';
import type { PaymentState } from './payment';

interface TenderCardsProps {
  state: PaymentState;
  onRemove: (tender: PaymentEntry) => void;
}

/** What was taken so far, in the order taken. */
export function TenderCards({ state: { tenders, step, releasingId, heldIds }, onRemove }: TenderCardsProps) {
  const row = useRef<ScrollView>(null);
  // Another one moves to the place of one that was taken back.
  useEffect(shieldLastTap, [tenders.length]);
  if (tenders.length === 0) return null;
  return (
    <ScrollView
      ref={row}
      horizontal
      // The tender that was just taken is the one that staff look for.
      onContentSizeChange={() => row.current?.scrollToEnd({ animated: false })}
      contentContainerStyle={styles.row}
    >
      {tenders.map((tender) => (
        <TenderCard
          key={tender.id}
          tender={tender}
          isBusy={step !== null}
          isReleasing={tender.id === releasingId}
          isHeld={heldIds.includes(tender.id)}
          onRemove={() => onRemove(tender)}
        />
      ))}
    </ScrollView>
  );
}

interface TenderCardProps {
  tender: PaymentEntry;
  isBusy: boolean;
  isReleasing: boolean;
  isHeld: boolean;
  onRemove: () => void;
}

function TenderCard({ tender, isBusy, isReleasing, isHeld, onRemove }: TenderCardProps) {
  const { t, formatPaymentMethod } = useI18n();
  const { amount, method, methodLabel } = tender;
  const change = method === 'cash' ? tender.change : 0;
  const tipCents = method === 'cash' ? 0 : (tender.tipCents ?? 0);
  const label = formatPaymentMethod(method) || methodLabel;
  return (
    <View testID="tender" style={[styles.card, isHeld && styles.held]}>
      <View style={styles.texts}>
        <Text style={styles.amount}>${amount.toFixed(2)}</Text>
        <Text style={styles.method}>{label}</Text>
        {change > 0 ? <Badge text={t('payments.cash.giveBackShort', { amount: change.toFixed(2) })} /> : null}
        {tipCents > 0 ? (
          <Badge text={t('payments.card.tipAddedBadge', { amount: (tipCents / 100).toFixed(2) })} />
        ) : null}
        {isHeld ? <Badge text={t('payment.notReleased')} isWarning /> : null}
      </View>
      {isReleasing ? (
        <ActivityIndicator style={styles.spinner} color={Colors.primary} />
      ) : (
        <IconButton
          icon="trash-outline"
          label={t('payment.removeTender', { amount: amount.toFixed(2), method: label })}
          color={Colors.error}
          disabled={isBusy}
          onPress={onRemove}
        />
      )}
    </View>
  );
}

function Badge({ text, isWarning = false }: { text: string; isWarning?: boolean }) {
  return <Text style={[styles.badge, isWarning && styles.warning]}>{text}</Text>;
}

const styles = StyleSheet.create({
  row: { gap: Spacing.sm + 4 },
  card: {
    minWidth: 232,
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: Spacing.sm,
    paddingVertical: Spacing.sm + 4,
    paddingLeft: Spacing.md,
    paddingRight: Spacing.xs,
    borderWidth: 1,
    borderColor: Colors.border,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.white,
  },
  held: { borderColor: Colors.warning, backgroundColor: '#FFFBEB' },
  texts: { flex: 1, alignItems: 'flex-start', gap: 2 },
  amount: {
    fontSize: 28,
    fontWeight: '700',
    color: Colors.gray900,
    fontVariant: ['tabular-nums'],
  },
  method: { fontSize: FontSizes.md, color: Colors.gray600 },
  badge: {
    marginTop: Spacing.xs,
    paddingVertical: 3,
    paddingHorizontal: Spacing.sm,
    overflow: 'hidden',
    borderRadius: BorderRadius.md,
    fontSize: FontSizes.md,
    fontWeight: '700',
    color: '#047857',
    backgroundColor: Colors.successLight,
  },
  warning: { color: '#92400E', backgroundColor: Colors.warningLight },
  spinner: { width: 44, height: 44 },
});
