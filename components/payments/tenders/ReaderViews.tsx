import Ionicons from '@expo/vector-icons/Ionicons';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { formatMoneyCents } from '../../../app/shared/formatters';
import type { TranslationKey } from '../../../locales/types';
import type { TerminalReader } from '../../../platform/readerRecords';
import { readerLabel } from '../../../services/terminal/readerModels';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { useIsLow } from '../../ui/useIsLow';
import type { CardAmounts } from './cardAmounts';

export function ReaderBadge({ reader }: { reader: TerminalReader | null }) {
  const { t } = useI18n();
  return (
    <View style={styles.badge}>
      <View style={[styles.dot, { backgroundColor: reader ? Colors.success : Colors.error }]} />
      <Text style={styles.badgeText}>
        {reader
          ? t('payments.card.connectedReader', { reader: readerLabel(reader) })
          : t('payments.card.noReaderConnected')}
      </Text>
    </View>
  );
}

export function ReaderAmount({ amounts, asksForTip }: { amounts: CardAmounts; asksForTip: boolean }) {
  const { t } = useI18n();
  const isLow = useIsLow();
  const { baseCents, feeCents, totalCents } = amounts;
  return (
    <View style={styles.amount}>
      <Text style={styles.quiet}>{t('payments.card.amountToCharge')}</Text>
      <Text numberOfLines={1} adjustsFontSizeToFit style={[styles.figure, isLow && styles.lowFigure]}>
        {formatMoneyCents(totalCents)}
      </Text>
      {feeCents > 0 ? (
        <Text style={styles.quiet}>
          {t('payments.card.orderPlusFee', {
            order: formatMoneyCents(baseCents, ''),
            fee: formatMoneyCents(feeCents, ''),
          })}
        </Text>
      ) : null}
      {asksForTip ? (
        <View style={styles.tip}>
          <Ionicons name="heart" size={16} color={TIP} />
          <Text style={styles.tipText}>{t('payments.card.tipPromptOnReader')}</Text>
        </View>
      ) : null}
    </View>
  );
}

interface ReaderStatusProps {
  isConnected: boolean;
  isBusy: boolean;
  /** What the charge is doing; the reader itself knows better while it has the customer's attention. */
  step: TranslationKey;
  paymentStatus: string;
  asksForTip: boolean;
  /** What the reader asks for when a card can't be read this way. */
  message: string;
  /** Why the last try failed. */
  failure: string | null;
}

function textFor({
  isConnected,
  isBusy,
  step,
  paymentStatus,
  asksForTip,
}: ReaderStatusProps): TranslationKey {
  if (!isBusy) return isConnected ? 'payments.card.readyToCollect' : 'payments.card.connectTerminalSettings';
  if (paymentStatus === 'processing') return 'payments.card.processingDoNotRemove';
  if (paymentStatus !== 'waitingForInput') return step;
  return asksForTip ? 'payments.card.tipAndTapReader' : 'payments.card.tapInsertSwipe';
}

/** The next step, for staff to read out to the customer. */
export function ReaderStatus(props: ReaderStatusProps) {
  const { t } = useI18n();
  const isLow = useIsLow();
  const { isBusy, isConnected } = props;
  const isCustomersTurn = isBusy && props.paymentStatus === 'waitingForInput';
  const failure = !isBusy && isConnected ? props.failure : null;
  return (
    <View
      style={[
        styles.status,
        isLow && styles.lowStatus,
        isCustomersTurn && styles.customersTurn,
        failure !== null && styles.failed,
      ]}
    >
      {isBusy ? (
        <ActivityIndicator size="large" color={isCustomersTurn ? Colors.info : Colors.primary} />
      ) : (
        <Ionicons
          name={failure === null ? 'card-outline' : 'close-circle'}
          size={36}
          color={failure === null ? Colors.gray400 : Colors.error}
        />
      )}
      <View style={isLow ? styles.besideIcon : styles.belowIcon}>
        <Text
          accessibilityLiveRegion="polite"
          style={[styles.statusText, (isBusy || failure !== null) && styles.busyText]}
        >
          {failure ?? t(textFor(props))}
        </Text>
        {isCustomersTurn && props.message ? (
          <Text accessibilityLiveRegion="polite" style={[styles.statusText, styles.message]}>
            {props.message}
          </Text>
        ) : null}
      </View>
    </View>
  );
}

const TIP = '#9D174D';

const styles = StyleSheet.create({
  badge: {
    alignSelf: 'center',
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingVertical: 6,
    paddingHorizontal: Spacing.md,
    borderRadius: BorderRadius.full,
    backgroundColor: Colors.gray100,
  },
  dot: { width: 10, height: 10, borderRadius: BorderRadius.full },
  badgeText: { fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray700 },
  amount: { alignItems: 'center', gap: Spacing.xs },
  quiet: { fontSize: FontSizes.md, color: Colors.gray500 },
  figure: { fontSize: 64, lineHeight: 72, fontWeight: '800', color: Colors.gray900 },
  lowFigure: { fontSize: 40, lineHeight: 46 },
  tip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    marginTop: Spacing.xs,
    paddingVertical: 6,
    paddingHorizontal: Spacing.sm + 4,
    borderRadius: BorderRadius.full,
    backgroundColor: '#FCE7F3',
  },
  tipText: { fontSize: FontSizes.sm, fontWeight: '600', color: TIP },
  status: {
    minHeight: 148,
    alignItems: 'center',
    justifyContent: 'center',
    gap: Spacing.sm + 4,
    padding: Spacing.md,
    borderRadius: BorderRadius.xl,
    backgroundColor: Colors.gray50,
  },
  lowStatus: { minHeight: 88, flexDirection: 'row', paddingVertical: Spacing.sm },
  belowIcon: { maxWidth: 400, gap: Spacing.sm + 4 },
  besideIcon: { flexShrink: 1, gap: Spacing.xs },
  customersTurn: { backgroundColor: Colors.infoLight },
  failed: { backgroundColor: Colors.errorLight },
  statusText: { fontSize: FontSizes.lg, textAlign: 'center', color: Colors.gray500 },
  message: { color: Colors.gray900 },
  busyText: { fontSize: FontSizes.xl, lineHeight: 28, fontWeight: '700', color: Colors.gray900 },
});
