import Ionicons from '@expo/vector-icons/Ionicons';
import { memo, useCallback, useEffect, useRef, useState } from 'react';
import {
  Animated,
  Easing,
  Platform,
  Pressable,
  StyleSheet,
  Text,
  View,
  type LayoutRectangle,
} from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import type { OrderView } from '../../app/services/orders/types';
import { BorderRadius, Colors } from '../theme';
import { measureOnScreen } from '../ui/measureOnScreen';
import { useHasRoom } from '../ui/useHasRoom';
import { WaitingNotice } from './WaitingNotice';

interface DispatchActionButtonProps {
  item: OrderView;
  /** Whether a driver can take the order by now. */
  isDispatchEligible: boolean;
  onDispatchOrder: (order: OrderView) => void;
}

const useNativeDriver = Platform.OS !== 'web';
const SHAKE = [
  [-3, 40],
  [3, 45],
  [-2, 40],
  [2, 40],
  [0, 35],
];
const PRESS = [
  [0.95, 45],
  [1.02, 55],
  [1, 50],
];

const sequence = (value: Animated.Value, steps: number[][], easing?: (time: number) => number) =>
  Animated.sequence(
    steps.map(([toValue, duration]) =>
      Animated.timing(value, { toValue, duration, easing, useNativeDriver }),
    ),
  );

/** Hands a delivery over to a driver, or says why that is too early. */
export const DispatchActionButton = memo(function DispatchActionButton({
  item,
  isDispatchEligible,
  onDispatchOrder,
}: DispatchActionButtonProps) {
  const { t } = useI18n();
  const hasRoom = useHasRoom();
  const button = useRef<View>(null);
  const isPressing = useRef(false);
  const [scale] = useState(() => new Animated.Value(1));
  const [translateX] = useState(() => new Animated.Value(0));
  const [refusedAt, setRefusedAt] = useState<LayoutRectangle | null>(null);
  const closeNotice = useCallback(() => setRefusedAt(null), []);

  useEffect(
    () => () => {
      scale.stopAnimation();
      translateX.stopAnimation();
    },
    [scale, translateX],
  );

  const refuse = () => {
    translateX.setValue(0);
    sequence(translateX, SHAKE).start();
    measureOnScreen(button.current, setRefusedAt);
  };
  const dispatch = () => {
    if (isPressing.current) return;
    isPressing.current = true;
    sequence(scale, PRESS, Easing.out(Easing.quad)).start(({ finished }) => {
      isPressing.current = false;
      if (finished) onDispatchOrder(item);
    });
  };

  return (
    <Animated.View style={{ transform: [{ translateX }, { scale }] }}>
      <Pressable
        ref={button}
        accessibilityRole="button"
        accessibilityLabel={t(
          `orders.row.${isDispatchEligible ? 'dispatchOrderA11y' : 'dispatchDisabledA11y'}`,
        )}
        aria-disabled={!isDispatchEligible}
        onPress={isDispatchEligible ? dispatch : refuse}
        style={({ pressed }) => [
          styles.button,
          !isDispatchEligible && styles.refusing,
          pressed && isDispatchEligible && styles.pressed,
        ]}
      >
        <Ionicons name="car" size={16} color={Colors.white} />
        {hasRoom ? <Text style={styles.label}>{t('orders.row.dispatch')}</Text> : null}
      </Pressable>
      {refusedAt && !isDispatchEligible ? <WaitingNotice anchor={refusedAt} onClose={closeNotice} /> : null}
    </Animated.View>
  );
});

const styles = StyleSheet.create({
  button: {
    height: 44,
    minWidth: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 5,
    paddingHorizontal: 10,
    borderRadius: BorderRadius.md,
    backgroundColor: '#2563EB',
  },
  pressed: { opacity: 0.72 },
  refusing: { opacity: 0.45 },
  label: { fontSize: 12, fontWeight: '700', color: Colors.white },
});
