import { memo, useCallback, useDeferredValue, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { useProducts } from '../../../app/context/ProductContext';
import type { MenuProduct } from '../../../app/context/products/types';
import type { Id } from '../../../app/data/types';
import { Colors, Spacing } from '../../theme';
import { usePosTourActions } from '../../tour/engine/context';
import { LeftAsFound } from '../../tour/LeftAsFound';
import { TourTarget } from '../../tour/TourTarget';
import { useBottomInset } from '../../ui/useBottomInset';
import CategoryTabs from '../CategoryTabs';
import FilterBar from '../FilterBar';
import ProductGrid from '../ProductGrid';
import {
  countByCategory,
  filterProducts,
  type MenuFilters,
  type MenuFilterStore,
  toggleTag,
} from './menuFilters';
import { MenuSearchInput } from './MenuSearchInput';
import { useNeedsChoice } from './useNeedsChoice';

interface MenuPanelProps {
  filters: MenuFilterStore;
  /** Should be stable: a new one redraws every card. */
  onProductPress: (product: MenuProduct) => void;
}

/** The menu of the location, with what narrows it. */
export const MenuPanel = memo(function MenuPanel({ filters, onProductPress }: MenuPanelProps) {
  const { categories, availablediet, getProductsByCategory } = useProducts();
  const needsChoice = useNeedsChoice();
  const paddingBottom = useBottomInset();
  const { category, search, diet } = useStore(filters);
  // Typing goes first; the grid follows when there is time.
  const appliedSearch = useDeferredValue(search);
  const products = useMemo(
    () => filterProducts(getProductsByCategory(category), { search: appliedSearch, diet }),
    [getProductsByCategory, category, appliedSearch, diet],
  );
  const counts = useMemo(() => countByCategory(getProductsByCategory('all')), [getProductsByCategory]);
  const { notifyTargetInteraction } = usePosTourActions();
  const narrow = useCallback(
    (change: (held: MenuFilters) => Partial<MenuFilters>) => {
      filters.setState(change);
      notifyTargetInteraction('pos-category-tap');
    },
    [filters, notifyTargetInteraction],
  );
  const chooseCategory = useCallback((id: Id) => narrow(() => ({ category: id })), [narrow]);
  const changeSearch = useCallback((text: string) => filters.setState({ search: text }), [filters]);
  const toggleDiet = useCallback(
    (tag: string) => narrow((held) => ({ diet: toggleTag(held.diet, tag) })),
    [narrow],
  );

  return (
    <TourTarget id="pos-left-panel" style={[styles.panel, { paddingBottom }]}>
      <LeftAsFound store={filters} />
      <TourTarget id="pos-category-tabs">
        <View style={styles.bar}>
          <View style={styles.category}>
            <CategoryTabs
              inline
              categories={categories}
              selectedCategory={category}
              onSelectCategory={chooseCategory}
              categoryCounts={counts}
            />
          </View>
          <MenuSearchInput searchQuery={search} onSearchChange={changeSearch} style={styles.search} />
        </View>
        <FilterBar
          showSearch={false}
          selecteddiet={diet}
          onToggleTag={toggleDiet}
          availablediet={availablediet}
        />
      </TourTarget>
      <TourTarget id="pos-product-grid" style={styles.grid}>
        <ProductGrid
          products={products}
          onProductPress={onProductPress}
          needsChoice={needsChoice}
          resetScrollKey={[category, appliedSearch, ...diet].join('|')}
        />
      </TourTarget>
    </TourTarget>
  );
});

const styles = StyleSheet.create({
  panel: { flex: 1, minWidth: 0, backgroundColor: Colors.background },
  bar: { flexDirection: 'row', gap: Spacing.sm, padding: Spacing.sm, paddingHorizontal: Spacing.md - 4 },
  category: { flex: 1, minWidth: 0 },
  search: { flex: 1, minWidth: 0 },
  grid: { flex: 1, minHeight: 0 },
});
