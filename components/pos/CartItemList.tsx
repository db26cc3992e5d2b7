import { type ReactNode, useEffect, useRef, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, View } from 'react-native';
import type { CartLine } from '../../app/store/cart/types';
import { Colors, Shadows, Spacing } from '../theme';
import { EmptyState } from '../ui/EmptyState';
import { shieldLastTap } from '../ui/TapGuard';
import { useCoveredPart } from '../ui/useCoveredPart';
import { CartItem, type CartItemContext } from './cartLines/CartItem';
import { chipKeyOf } from './cartLines/chips';

interface CartItemListProps extends CartItemContext {
  cartItems: readonly CartLine[];
  /** By the lines' chip keys. */
  expandedToppingItems: Readonly<Record<string, boolean | undefined>>;
  /** Scrolls away with the lines, which need its room. */
  header?: ReactNode;
  /** Something in it is still missing: the first line doesn't scroll it away. */
  isHeaderIncomplete?: boolean;
  /** Stands in for a header that is out of sight; a tap brings it back. */
  headerSummary?: ReactNode;
}

const SUMMARY_HEIGHT = 48;

/** Begins at its top, with nothing remembered, whenever its header comes or goes. */
export function CartItemList(props: CartItemListProps) {
  return <ScrollingList key={String(Boolean(props.header))} {...props} />;
}

function ScrollingList({
  cartItems,
  expandedToppingItems,
  header,
  isHeaderIncomplete = false,
  headerSummary,
  ...context
}: CartItemListProps) {
  const area = useRef<View>(null);
  const { covered, ...writing } = useCoveredPart(area);
  const list = useRef<ScrollView>(null);
  const shownLines = useRef(cartItems.length);
  const headerHeight = useRef(0);
  const [isHeaderGone, setIsHeaderGone] = useState(false);

  useEffect(() => {
    const isOneMore = cartItems.length === shownLines.current + 1;
    // The next line has moved up, and one tap too many would take it away as well.
    if (cartItems.length < shownLines.current) shieldLastTap();
    shownLines.current = cartItems.length;
    const isFirst = cartItems.length === 1;
    if (isOneMore && !(isFirst && isHeaderIncomplete)) list.current?.scrollToEnd({ animated: true });
  }, [cartItems.length, isHeaderIncomplete]);

  return (
    <View ref={area} {...writing} style={styles.area}>
      <ScrollView
        ref={list}
        keyboardShouldPersistTaps="handled"
        scrollEventThrottle={50}
        onScroll={({ nativeEvent }) =>
          setIsHeaderGone(nativeEvent.contentOffset.y > headerHeight.current - SUMMARY_HEIGHT)
        }
        style={{ marginBottom: covered }}
        contentContainerStyle={styles.content}
      >
        {header ? (
          <View onLayout={({ nativeEvent }) => (headerHeight.current = nativeEvent.layout.height)}>
            {header}
          </View>
        ) : null}
        {cartItems.length === 0 ? (
          <EmptyState icon="cart-outline" title={context.t('pos.cart.emptyCart')} />
        ) : (
          cartItems.map((line) => (
            <CartItem
              key={line.id}
              line={line}
              isExpanded={expandedToppingItems[chipKeyOf(line)] === true}
              {...context}
            />
          ))
        )}
      </ScrollView>
      {header && isHeaderGone ? (
        <Pressable
          accessibilityRole="button"
          onPress={() => list.current?.scrollTo({ y: 0, animated: true })}
          style={styles.summary}
        >
          {headerSummary}
        </Pressable>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  area: { flex: 1, backgroundColor: Colors.white },
  content: { flexGrow: 1 },
  summary: {
    ...Shadows.medium,
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    height: SUMMARY_HEIGHT,
    flexDirection: 'row',
    paddingHorizontal: Spacing.md - 4,
    borderBottomWidth: 1,
    borderBottomColor: Colors.border,
    backgroundColor: Colors.gray50,
  },
});
