import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useStripe } from '../../../app/context/StripeContext';
import { useI18n } from '../../../app/i18n/I18nContext';
import { useTenantScope } from '../../../app/providers/TenantScope';
import { toCents } from '../../../app/shared/formatters';
import { PAYMENT_METHODS } from '../../../app/shared/vocab';
import { CardField } from '../../../platform/cardEntry';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { useDialogRoom } from '../../ui/useDialogRoom';
import { formatCentsToInputValue, parseDollarInputToCents } from '../cashRules';
import { AmountField } from './AmountField';
import { type CardAmounts, computeCardAmounts } from './cardAmounts';
import { ChargeFooter } from './ChargeFooter';
import { ChargeSummary } from './ChargeSummary';
import { executeKeyedInPaymentFlow } from './keyedInCharge';
import type { CardTenderDialogProps } from './props';
import { TenderFrame } from './TenderFrame';
import { useCharge } from './useCharge';

interface KeyedInPaymentModalInnerProps extends Omit<CardTenderDialogProps, 'visible'> {
  publishableKey: string;
}

const SIDE_BY_SIDE_FROM = 680;
/** A small tablet with its keyboard open: nothing but amount, card and button fits. */
const TIGHT_BELOW = 400;

export function KeyedInPaymentModalInner(props: KeyedInPaymentModalInnerProps) {
  const { remainingAmount, includeServiceFee = true, publishableKey } = props;
  const { t } = useI18n();
  const { activeRestaurant, feeConfig } = useTenantScope();
  const { merchant, stripeAccountId, setStripeAccountId } = useStripe();
  const [text, setText] = useState('');
  const [isCardComplete, setIsCardComplete] = useState(false);
  const [isConfirming, setIsConfirming] = useState(false);
  /** What the running charge takes. */
  const [charged, setCharged] = useState<CardAmounts | null>(null);
  const { step, failure, charge, cancel } = useCharge(props, {
    logName: 'KeyedInPayment',
    unknownError: 'payments.keyedIn.unexpectedError',
  });

  const remainingCents = toCents(remainingAmount);
  const baseCents = Math.min(parseDollarInputToCents(text), remainingCents);
  const amounts =
    charged ??
    computeCardAmounts({ baseCents, method: PAYMENT_METHODS.KEYED_IN, feeConfig, includeServiceFee });
  const hasAmount = baseCents > 0;

  const start = async () => {
    setIsConfirming(false);
    setCharged(amounts);
    await charge((attempt) =>
      executeKeyedInPaymentFlow({
        charge: attempt,
        activeRestaurant,
        cachedMerchant: merchant,
        currentStripeAccountId: stripeAccountId,
        setStripeAccountId,
        publishableKey,
        feeConfig,
        includeServiceFee,
        amounts,
        isPartialPayment: baseCents < remainingCents,
        onAmounts: setCharged,
        onConfirming: () => setIsConfirming(true),
      }),
    );
    setCharged(null);
  };

  const isBusy = step !== null;
  const isWide = useWindowDimensions().width >= SIDE_BY_SIDE_FROM;
  const room = useDialogRoom();
  const isTight = room.maxHeight < TIGHT_BELOW;
  return (
    <TenderFrame
      icon="keypad-outline"
      title={t('payments.keyedIn.title')}
      width={940}
      room={room}
      isCalledOff={props.isCalledOff}
      onClose={() => void cancel()}
    >
      <ScrollView
        style={styles.shrink}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[styles.body, isWide && styles.sideBySide, isTight && styles.tight]}
      >
        <View style={[styles.column, isWide && styles.amount]}>
          <AmountField
            text={text}
            onChangeText={setText}
            remaining={formatCentsToInputValue(remainingCents)}
            isTight={isTight}
            disabled={isBusy}
          />
        </View>
        <View style={[styles.column, isWide && styles.card]}>
          <View style={styles.details}>
            <Text style={styles.label}>{t('payments.keyedIn.enterCardDetails')}</Text>
            <View>
              {/* There from the start: a tablet's card field takes the focus when it comes, and the rest of the amount
                  would be typed in vain. */}
              <View style={hasAmount ? null : styles.hidden}>
                <CardField onChange={setIsCardComplete} disabled={isBusy || !hasAmount} />
              </View>
              {hasAmount ? null : (
                <View style={styles.noCard}>
                  <Ionicons name="card-outline" size={24} color={Colors.gray300} />
                </View>
              )}
            </View>
          </View>
          {hasAmount ? <ChargeSummary amounts={amounts} remainingCents={remainingCents - baseCents} /> : null}
        </View>
      </ScrollView>
      <ChargeFooter
        step={step}
        isConfirming={isConfirming}
        failure={failure}
        isTight={isTight}
        chargedCents={amounts.totalCents}
        canCharge={hasAmount && isCardComplete}
        onCharge={() => void start()}
        onCancel={() => void cancel()}
      />
    </TenderFrame>
  );
}

const styles = StyleSheet.create({
  shrink: { flexGrow: 0, flexShrink: 1 },
  body: { gap: Spacing.md, padding: Spacing.lg, paddingBottom: Spacing.md },
  sideBySide: { flexDirection: 'row', gap: Spacing.lg },
  tight: { paddingVertical: Spacing.sm },
  column: { gap: Spacing.md },
  amount: { flex: 4 },
  card: { flex: 5 },
  details: { gap: Spacing.sm },
  hidden: { opacity: 0 },
  noCard: {
    position: 'absolute',
    width: '100%',
    height: 52,
    justifyContent: 'center',
    paddingHorizontal: Spacing.md,
    borderRadius: BorderRadius.md,
    backgroundColor: Colors.gray50,
  },
  label: { fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray700 },
});
