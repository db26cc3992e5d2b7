/*
 * Scrolls the card's content and lays a chevron over the lower edge while more than MARGIN of it
 * is still hidden below. The ScrollView's layout, content size and scroll events feed three state
 * values, from which the chevron is decided on each render.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { type ReactNode, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Colors, Spacing } from '../../theme';
import { shieldLastTap } from '../../ui/TapGuard';

/** So little is nobody's loss: the margin below the last line. */
const MARGIN = Spacing.md;

/** The part of the card that scrolls on a low screen, and shows when something is left below. */
export function CardBody({ children }: { children: ReactNode }) {
  // The height of the visible part stays 0 until the first layout, and the chevron is held back
  // until then.
  const [height, setHeight] = useState(0);
  const [contentHeight, setContentHeight] = useState(0);
  // With a height of 300, content of 500 and an offset of 150, 50 points are left below, and that
  // is compared with MARGIN.
  const [offset, setOffset] = useState(0);
  return (
    <View style={styles.body}>
      <ScrollView
        showsVerticalScrollIndicator={false}
        scrollEventThrottle={50}
        onScroll={({ nativeEvent }) => setOffset(nativeEvent.contentOffset.y)}
        onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
        onContentSizeChange={(_width, whole) => {
          setContentHeight(whole);
          shieldLastTap();
        }}
        contentContainerStyle={styles.content}
      >
        {children}
      </ScrollView>
      {height > 0 && contentHeight - height - offset > MARGIN ? (
        <View testID="tour-more-below" pointerEvents="none" style={styles.more}>
          <Ionicons name="chevron-down" size={20} color={Colors.gray700} />
        </View>
      ) : null}
    </View>
  );
}

/**
 * flexShrink together with minHeight 0 lets the body become lower than its content, without which
 * there would be nothing to scroll.
 */
const styles = StyleSheet.create({
  body: { flexShrink: 1, minHeight: 0 },
  content: { gap: Spacing.md - 4, padding: Spacing.md },
  more: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    height: 26,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255, 255, 255, 0.94)',
  },
});
