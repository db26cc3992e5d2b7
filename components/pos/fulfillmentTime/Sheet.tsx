import { type ReactNode, useEffect, useState } from 'react';
import { Animated, Platform, StyleSheet, useWindowDimensions } from 'react-native';
import { BorderRadius, Colors } from '../../theme';
import { AppModal } from '../../ui/AppModal';
import { useBottomInset } from '../../ui/useBottomInset';

/** Of the screen's height. */
export const SHEET_SHARE = 0.85;
const RISE_MS = 220;

interface SheetProps {
  onClose: () => void;
  children: ReactNode;
}

/** Rises from the bottom edge, as wide as the screen. */
export function Sheet({ onClose, children }: SheetProps) {
  const height = useWindowDimensions().height * SHEET_SHARE;
  const paddingBottom = useBottomInset();
  const [progress] = useState(() => new Animated.Value(0));
  const translateY = progress.interpolate({ inputRange: [0, 1], outputRange: [height, 0] });

  useEffect(() => {
    const useNativeDriver = Platform.OS !== 'web';
    const rise = Animated.timing(progress, { toValue: 1, duration: RISE_MS, useNativeDriver });
    rise.start();
    return () => rise.stop();
  }, [progress]);

  return (
    <AppModal visible onRequestClose={onClose} areaStyle={styles.area} cardStyle={[styles.card, { height }]}>
      <Animated.View style={[styles.sheet, { paddingBottom, transform: [{ translateY }] }]}>
        {children}
      </Animated.View>
    </AppModal>
  );
}

const styles = StyleSheet.create({
  area: { justifyContent: 'flex-end', padding: 0, paddingBottom: 0 },
  card: { maxWidth: '100%', borderRadius: 0, backgroundColor: 'transparent', shadowOpacity: 0, elevation: 0 },
  sheet: {
    flex: 1,
    overflow: 'hidden',
    borderTopLeftRadius: BorderRadius.xl,
    borderTopRightRadius: BorderRadius.xl,
    backgroundColor: Colors.white,
  },
});
