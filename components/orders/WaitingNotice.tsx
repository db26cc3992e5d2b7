import Ionicons from '@expo/vector-icons/Ionicons';
import { useEffect, useState } from 'react';
import {
  Animated,
  type LayoutRectangle,
  Modal,
  Platform,
  Pressable,
  StyleSheet,
  Text,
  useWindowDimensions,
  View,
} from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { BorderRadius, Shadows } from '../theme';

type Size = Pick<LayoutRectangle, 'width' | 'height'>;

const SHOWN_MS = 2000;
const EDGE = 12;
const DISTANCE = 8;
const ROOM_ABOVE = 88;
const WIDEST = 330;
const POINTER = 8;

const between = (least: number, value: number, most: number) => Math.max(least, Math.min(value, most));

/** Above the button, or below it near the top of the window; the pointer stays at the button. */
export function placeNotice(anchor: LayoutRectangle, notice: Size, windowWidth: number) {
  const center = anchor.x + anchor.width / 2;
  const isBelow = anchor.y < ROOM_ABOVE;
  const left = between(EDGE, center - notice.width / 2, windowWidth - notice.width - EDGE);
  return {
    isBelow,
    left,
    top: isBelow
      ? anchor.y + anchor.height + DISTANCE
      : Math.max(DISTANCE, anchor.y - notice.height - DISTANCE),
    pointerLeft: between(14, center - left - POINTER / 2, notice.width - 22),
  };
}

interface WaitingNoticeProps {
  anchor: LayoutRectangle;
  /** Must be stable, or its time begins anew. */
  onClose: () => void;
}

/** Says for a moment that an order still waits for the kitchen. */
export function WaitingNotice({ anchor, onClose }: WaitingNoticeProps) {
  const { t } = useI18n();
  const window = useWindowDimensions();
  const [size, setSize] = useState<Size>({ width: 310, height: 40 });
  const [opacity] = useState(() => new Animated.Value(0));
  const { isBelow, left, top, pointerLeft } = placeNotice(anchor, size, window.width);

  useEffect(() => {
    Animated.timing(opacity, { toValue: 1, duration: 160, useNativeDriver: Platform.OS !== 'web' }).start();
    const timer = setTimeout(onClose, SHOWN_MS);
    return () => {
      clearTimeout(timer);
      opacity.stopAnimation();
    };
  }, [opacity, onClose]);

  return (
    <Modal visible transparent statusBarTranslucent animationType="none" onRequestClose={onClose}>
      <Pressable style={styles.layer} onPress={onClose}>
        <Animated.View
          testID="waiting-notice"
          style={[styles.notice, { left, top, opacity }]}
          onLayout={({ nativeEvent: { layout } }) => setSize({ width: layout.width, height: layout.height })}
        >
          <View
            style={[
              styles.pointer,
              { left: pointerLeft },
              isBelow ? styles.pointerAbove : styles.pointerBelow,
            ]}
          />
          <Ionicons name="restaurant" size={14} color="#FBBF24" />
          <Text numberOfLines={2} style={styles.text}>
            {t('orders.row.waitingForKitchen')}
          </Text>
        </Animated.View>
      </Pressable>
    </Modal>
  );
}

const GROUND = '#1E293B';

const styles = StyleSheet.create({
  layer: { flex: 1 },
  notice: {
    ...Shadows.large,
    position: 'absolute',
    maxWidth: WIDEST,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingVertical: 10,
    paddingHorizontal: 14,
    borderRadius: BorderRadius.md,
    backgroundColor: GROUND,
  },
  pointer: {
    position: 'absolute',
    width: POINTER,
    height: POINTER,
    backgroundColor: GROUND,
    transform: [{ rotate: '45deg' }],
  },
  pointerAbove: { top: -POINTER / 2 },
  pointerBelow: { bottom: -POINTER / 2 },
  text: { flexShrink: 1, fontSize: 12, fontWeight: '600', color: '#F8FAFC' },
});
