import { type Key, memo, useCallback, useLayoutEffect, useMemo, useRef } from 'react';
import { FlatList, type ListRenderItemInfo, StyleSheet, View } from 'react-native';
import type { MenuProduct } from '../../app/context/products/types';
import { useI18n } from '../../app/i18n/I18nContext';
import { EmptyState } from '../ui/EmptyState';
import { isSoldInVariations } from './menu/productPrice';
import ProductCard, { CARD_HEIGHT } from './ProductCard';

interface ProductGridProps {
  products: MenuProduct[];
  /** Should be stable: a new one redraws every card. */
  onProductPress: (product: MenuProduct) => void;
  /** Whether a tap on the dish asks something first. Should be stable as well. */
  needsChoice?: (product: MenuProduct) => boolean;
  /** The grid goes back to its top whenever this changes, and when it is shown again. */
  resetScrollKey?: Key | null;
}

const COLUMNS = 4;
const HALF_GAP = 4;
const ROW_HEIGHT = CARD_HEIGHT + 2 * HALF_GAP;
// Always drawn, so that the way back to the top never leads past empty space.
const ROWS_OF_A_SCREEN = 5;
/** One in sight, and half of one above and below it. */
const SCREENS_DRAWN = 2;

function toRows(products: MenuProduct[]): MenuProduct[][] {
  return Array.from({ length: Math.ceil(products.length / COLUMNS) }, (_, row) =>
    products.slice(row * COLUMNS, (row + 1) * COLUMNS),
  );
}

// By its place: with every letter that is typed, the cards in sight take up other dishes instead of being built anew.
const keyOfRow = (_: unknown, index: number) => String(index);
const rowLayout = (_: unknown, index: number) => ({ length: ROW_HEIGHT, offset: ROW_HEIGHT * index, index });

function ProductGrid({
  products,
  onProductPress,
  needsChoice = isSoldInVariations,
  resetScrollKey,
}: ProductGridProps) {
  const { t } = useI18n();
  const list = useRef<FlatList<MenuProduct[]>>(null);
  const rows = useMemo(() => toRows(products), [products]);
  const renderRow = useCallback(
    ({ item }: ListRenderItemInfo<MenuProduct[]>) => (
      <View style={styles.row}>
        {item.map((product, place) => (
          <View key={place} style={styles.cell}>
            <ProductCard product={product} needsChoice={needsChoice(product)} onPress={onProductPress} />
          </View>
        ))}
      </View>
    ),
    [onProductPress, needsChoice],
  );
  useLayoutEffect(() => {
    list.current?.scrollToOffset({ offset: 0, animated: false });
    // oxlint-disable-next-line react/exhaustive-effect-dependencies -- It only says when.
  }, [resetScrollKey]);

  if (products.length === 0) {
    return (
      <EmptyState
        icon="cube-outline"
        title={t('pos.productGrid.emptyTitle')}
        text={t('pos.productGrid.emptySubtitle')}
      />
    );
  }
  return (
    <FlatList
      ref={list}
      testID="product-grid"
      data={rows}
      renderItem={renderRow}
      keyExtractor={keyOfRow}
      getItemLayout={rowLayout}
      initialNumToRender={ROWS_OF_A_SCREEN}
      maxToRenderPerBatch={ROWS_OF_A_SCREEN}
      windowSize={SCREENS_DRAWN}
      removeClippedSubviews
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.grid}
      contentContainerStyle={styles.content}
    />
  );
}

export default memo(ProductGrid);

const styles = StyleSheet.create({
  grid: { flex: 1 },
  content: { paddingHorizontal: 8, paddingBottom: 8 },
  row: { flexDirection: 'row' },
  cell: { width: `${100 / COLUMNS}%`, padding: HALF_GAP },
});
