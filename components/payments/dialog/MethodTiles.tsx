import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { Business } from '../../../app/data/types';
import { useI18n } from '../../../app/i18n/I18nContext';
import { useNetwork } from '../../../app/providers/NetworkProvider';
import { useTenantScope } from '../../../app/providers/TenantScope';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import type { IconName } from '../../ui/Button';
import { useIsLow } from '../../ui/useIsLow';
import type { TenderMethod } from './payment';

const TILES = [
  { opens: 'cash', method: 'cash', icon: 'cash-outline' },
  { opens: 'card', method: 'card-present', icon: 'card-outline' },
  { opens: 'keyed-in', method: 'keyed-in', icon: 'keypad-outline' },
] as const satisfies { opens: TenderMethod; method: string; icon: IconName }[];

interface MethodTilesProps {
  offersCash: boolean;
  isRecorded?: boolean;
  isBusy: boolean;
  onOpen: (method: TenderMethod) => void;
}

export function MethodTiles({ offersCash, isRecorded = false, isBusy, onOpen }: MethodTilesProps) {
  const { t, formatPaymentMethod } = useI18n();
  const { isConnected } = useNetwork();
  const { business } = useTenantScope();
  const isLow = useIsLow();
  const tiles = TILES.filter(({ opens }) => offersCash || opens !== 'cash');
  return (
    <View style={styles.area}>
      <Text style={styles.title}>{t('payments.selectMethod')}</Text>
      <View style={styles.tiles}>
        {tiles.map(({ opens, method, icon }) => {
          const isCash = opens === 'cash';
          const needsNetwork = !isCash || isRecorded;
          const obstacle =
            needsNetwork && !isConnected ? 'payments.unavailableOffline' : feesObstacle(isCash, business);
          const color = isCash ? CASH.text : Colors.gray800;
          return (
            <Pressable
              key={opens}
              accessibilityRole="button"
              accessibilityLabel={formatPaymentMethod(method)}
              disabled={obstacle !== null || isBusy}
              onPress={() => onOpen(opens)}
              style={({ pressed }) => [
                styles.tile,
                isLow && styles.flat,
                isCash && styles.cash,
                pressed && (isCash ? styles.cashPressed : styles.pressed),
                (obstacle !== null || isBusy) && styles.dimmed,
              ]}
            >
              <Ionicons name={icon} size={isLow ? 36 : 48} color={color} />
              <View style={styles.texts}>
                <Text style={[styles.name, { color }]}>{formatPaymentMethod(method)}</Text>
                {obstacle ? <Text style={styles.hint}>{t(obstacle)}</Text> : null}
              </View>
            </Pressable>
          );
        })}
      </View>
    </View>
  );
}

/** Before the business's settings have come, nobody knows what a card payment costs the guest. */
const feesObstacle = (isCash: boolean, business: Business | null) =>
  isCash || business ? null : 'payment.feesMissing';

const CASH = { text: '#047857', border: '#6EE7B7', background: '#ECFDF5' };

const styles = StyleSheet.create({
  area: { gap: Spacing.sm + 4 },
  title: { fontSize: FontSizes.lg, fontWeight: '700', color: Colors.gray900 },
  tiles: { flexDirection: 'row', gap: Spacing.md },
  tile: {
    flex: 1,
    minHeight: 168,
    alignItems: 'center',
    justifyContent: 'center',
    gap: Spacing.sm,
    padding: Spacing.md,
    borderWidth: 2,
    borderColor: Colors.borderDark,
    borderRadius: BorderRadius.xl,
    backgroundColor: Colors.white,
  },
  flat: { flexDirection: 'row', minHeight: 64, paddingVertical: Spacing.sm },
  texts: { flexShrink: 1, gap: Spacing.sm },
  pressed: { backgroundColor: Colors.gray100 },
  cash: { borderColor: CASH.border, backgroundColor: CASH.background },
  cashPressed: { backgroundColor: Colors.successLight },
  dimmed: { opacity: 0.45 },
  name: { fontSize: FontSizes.xxl, fontWeight: '700', textAlign: 'center' },
  hint: { fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray600, textAlign: 'center' },
});
