import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ResponsivePageLayout } from '../ResponsivePageLayout';
import { Spacing } from '../theme';
import { AboveKeyboard } from '../ui/AboveKeyboard';
import { OfflineBadge } from './OfflineBadge';
import { SplitPage } from './SplitPage';

interface SignInPageProps {
  /** The two ends of the bar at the top. */
  left?: ReactNode;
  right?: ReactNode;
  children: ReactNode;
}

/** A step of the sign-in with something to type: the column makes way for the keyboard. */
export function SignInPage({ left, right, children }: SignInPageProps) {
  const { top } = useSafeAreaInsets();
  return (
    <SplitPage>
      <AboveKeyboard style={styles.fill}>
        <ResponsivePageLayout maxWidth={488} contentContainerStyle={styles.belowBar}>
          {children}
        </ResponsivePageLayout>
        <View style={[styles.bar, { top: top + Spacing.md }]} pointerEvents="box-none">
          {left}
          <View style={styles.gap} />
          <OfflineBadge />
          {right}
        </View>
      </AboveKeyboard>
    </SplitPage>
  );
}

const BAR_HEIGHT = 44;

const styles = StyleSheet.create({
  fill: { flex: 1 },
  belowBar: { paddingTop: BAR_HEIGHT + Spacing.xl },
  bar: {
    position: 'absolute',
    left: Spacing.lg,
    right: Spacing.lg,
    height: BAR_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
  },
  gap: { flex: 1 },
});
