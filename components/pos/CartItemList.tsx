import { useRef } from 'react';
import { ScrollView, StyleSheet } from 'react-native';

import type { CartLine } from '../../app/store/useCartStore';
import { Colors } from '../theme';
import { EmptyState } from '../ui/EmptyState';
import { CartItem, type CartItemContext } from './cartLines/CartItem';
import { chipKeyOf } from './cartLines/chips';

interface CartItemListProps extends CartItemContext {
  cartItems: readonly CartLine[];
  /** By the lines' chip keys. */
  expandedToppingItems: Readonly<Record<string, boolean | undefined>>;
}

export function CartItemList({ cartItems, expandedToppingItems, ...context }: CartItemListProps) {
  const list = useRef<ScrollView>(null);
  const shownLines = useRef(cartItems.length);

  const showNewLine = () => {
    const isOneMore = shownLines.current > 0 && cartItems.length === shownLines.current + 1;
    shownLines.current = cartItems.length;
    if (isOneMore) list.current?.scrollToEnd({ animated: true });
  };

  if (cartItems.length === 0)
    return <EmptyState icon="cart-outline" title={context.t('pos.cart.emptyCart')} />;
  return (
    <ScrollView
      ref={list}
      keyboardShouldPersistTaps="handled"
      onContentSizeChange={showNewLine}
      style={styles.list}
    >
      {cartItems.map((line) => (
        <CartItem
          key={line.id}
          line={line}
          isExpanded={expandedToppingItems[chipKeyOf(line)] === true}
          {...context}
        />
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({ list: { flex: 1, backgroundColor: Colors.white } });
