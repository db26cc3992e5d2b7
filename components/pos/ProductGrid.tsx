import { type Key, memo, useCallback } from 'react';
import { FlatList, type ListRenderItemInfo, StyleSheet, View } from 'react-native';
import type { MenuProduct } from '../../app/context/ProductContext';
import { useI18n } from '../../app/i18n';
import { EmptyState } from '../ui/EmptyState';
import ProductCard, { CARD_HEIGHT } from './ProductCard';

interface ProductGridProps {
  products: MenuProduct[];
  /** Should be stable: a new one redraws every card. */
  onProductPress: (product: MenuProduct) => void;
  /** The grid goes back to its top whenever this changes. */
  resetScrollKey?: Key | null;
}

const COLUMNS = 4;
const HALF_GAP = 4;
const ROW_HEIGHT = CARD_HEIGHT + 2 * HALF_GAP;
// Always drawn, so that the way back to the top never leads past empty space.
const ROWS_OF_A_SCREEN = 5;

const keyOf = ({ id }: MenuProduct) => String(id);
const rowLayout = (_: unknown, index: number) => ({ length: ROW_HEIGHT, offset: ROW_HEIGHT * index, index });

function ProductGrid({ products, onProductPress, resetScrollKey }: ProductGridProps) {
  const { t } = useI18n();
  const renderCard = useCallback(
    ({ item }: ListRenderItemInfo<MenuProduct>) => (
      <View style={styles.cell}>
        <ProductCard product={item} onPress={onProductPress} />
      </View>
    ),
    [onProductPress],
  );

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
      // A new list starts at its top, and draws one screen first instead of all that the old one had drawn.
      key={resetScrollKey}
      testID="product-grid"
      data={products}
      renderItem={renderCard}
      keyExtractor={keyOf}
      numColumns={COLUMNS}
      getItemLayout={rowLayout}
      initialNumToRender={ROWS_OF_A_SCREEN}
      maxToRenderPerBatch={ROWS_OF_A_SCREEN}
      windowSize={5}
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
  cell: { width: `${100 / COLUMNS}%`, padding: HALF_GAP },
});
