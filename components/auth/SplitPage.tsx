import type { ReactNode } from 'react';
import { Image, StyleSheet, useWindowDimensions, View } from 'react-native';
import logo from '../../assets/logo-light.png';
import mark from '../../assets/mark.png';
import { Colors, Spacing } from '../theme';

const ROOM_FOR_BRAND = 900;

/** The way in: the register's name on the left where there is room, the step at hand on the right. */
export function SplitPage({ children }: { children: ReactNode }) {
  const hasRoom = useWindowDimensions().width >= ROOM_FOR_BRAND;
  return (
    <View style={styles.page}>
      {hasRoom ? <Brand /> : null}
      <View style={styles.step}>{children}</View>
    </View>
  );
}

function Brand() {
  return (
    <View style={styles.brand} aria-hidden>
      <Image source={mark} style={styles.backdrop} resizeMode="contain" />
      <Image source={mark} style={styles.mark} resizeMode="contain" />
      <Image source={logo} style={styles.logo} resizeMode="contain" />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, flexDirection: 'row', backgroundColor: Colors.background },
  brand: {
    width: '40%',
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    backgroundColor: Colors.primary,
  },
  backdrop: {
    position: 'absolute',
    right: -190,
    bottom: -330,
    width: 480,
    height: 600,
    opacity: 0.07,
    transform: [{ rotate: '-14deg' }],
  },
  mark: { width: 112, height: 140 },
  logo: { width: 230, height: 48, marginTop: Spacing.lg },
  step: { flex: 1 },
});
