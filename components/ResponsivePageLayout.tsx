import type { ReactNode } from 'react';
import {
  ScrollView,
  StyleSheet,
  useWindowDimensions,
  View,
  type ScrollViewProps,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import { SafeAreaView, useSafeAreaInsets } from 'react-native-safe-area-context';
import { Colors, Spacing } from './theme';

interface ResponsivePageLayoutProps {
  children: ReactNode;
  /** Stays in view below the scrolling content. */
  bottomAction?: ReactNode;
  maxWidth?: number;
  backgroundColor?: string;
  contentContainerStyle?: StyleProp<ViewStyle>;
  scrollViewProps?: ScrollViewProps;
}

const TABLET_WIDTH = 768;

/** A page with one column: in the middle of a tablet, from the top on a phone. */
export function ResponsivePageLayout({
  children,
  bottomAction,
  maxWidth = 500,
  backgroundColor = Colors.gray50,
  contentContainerStyle,
  scrollViewProps,
}: ResponsivePageLayoutProps) {
  const isTablet = useWindowDimensions().width >= TABLET_WIDTH;
  const { bottom } = useSafeAreaInsets();
  return (
    <SafeAreaView edges={['top', 'left', 'right']} style={[styles.fill, { backgroundColor }]}>
      <ScrollView
        style={styles.fill}
        showsVerticalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        {...scrollViewProps}
        contentContainerStyle={[
          styles.content,
          isTablet ? styles.tablet : styles.phone,
          contentContainerStyle,
          bottomAction ? null : { paddingBottom: bottom + Spacing.lg },
        ]}
      >
        <View style={[styles.column, { maxWidth }]}>{children}</View>
      </ScrollView>
      {bottomAction ? (
        <View
          style={[
            styles.column,
            styles.bottom,
            isTablet ? styles.centred : null,
            { maxWidth, paddingBottom: bottom + Spacing.md },
          ]}
        >
          {bottomAction}
        </View>
      ) : null}
    </SafeAreaView>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { flexGrow: 1, alignItems: 'center' },
  tablet: { justifyContent: 'center', paddingVertical: 40 },
  phone: { justifyContent: 'flex-start', paddingTop: Spacing.lg },
  column: { width: '100%', paddingHorizontal: Spacing.lg },
  bottom: { paddingTop: Spacing.md },
  centred: { alignSelf: 'center' },
});
