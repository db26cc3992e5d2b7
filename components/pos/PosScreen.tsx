import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useProducts } from '../../app/context/ProductContext';
import { useI18n } from '../../app/i18n/I18nContext';
import { resumeSavedOrderFromStorage } from '../../app/services/checkout/takingBack/resumeOrder';
import { toCartOrderType } from '../../app/store/cart/orderType';
import { useCartStore } from '../../app/store/cart/store';
import { lazyDialog } from '../ui/lazyScreen';
import { Loading } from '../ui/Loading';
import { CartPanel } from './CartPanel';
import { createMenuFilters, type MenuFilterStore } from './menu/menuFilters';
import { MenuPanel } from './menu/MenuPanel';
import { MenuUnavailable } from './menu/MenuUnavailable';
import { useLineDialog } from './useLineDialog';

const ToppingModal = lazyDialog(() => import('./ToppingModal'));

interface PosScreenProps {
  isShown: boolean;
}

/**
 * Where orders are taken: the menu, and the cart beside it. Cashiers come back here all day, so behind another tab the
 * dishes stay as they are drawn. All else begins anew with each visit.
 */
export function PosScreen({ isShown }: PosScreenProps) {
  const { loading, error } = useProducts();
  // Outlasts the menu being loaded anew.
  const [filters, setFilters] = useState(createMenuFilters);
  useMenuOfOrderType();
  useEffect(() => {
    void resumeSavedOrderFromStorage();
    return () => setFilters(createMenuFilters);
  }, []);

  if (loading) return <LoadingMenu />;
  if (error) return <MenuUnavailable />;
  return <Counter isShown={isShown} filters={filters} />;
}

/** A dish that isn't delivered is no choice for a delivery. */
function useMenuOfOrderType(): void {
  const { setFulfillmentType } = useProducts();
  const orderType = useCartStore((cart) => toCartOrderType(cart.orderType));
  useEffect(() => setFulfillmentType(orderType.toLowerCase()), [orderType, setFulfillmentType]);
}

function Counter({ isShown, filters }: PosScreenProps & { filters: MenuFilterStore }) {
  const { getToppingById, getModifiersForProduct } = useProducts();
  // What one guest looked for hides from the next one what they want.
  const showWholeMenu = () => filters.setState({ search: '', diet: [] });
  const { product, tapProduct, editLine, close } = useLineDialog();
  return (
    <View style={styles.screen}>
      <MenuPanel filters={filters} onProductPress={tapProduct} />
      {/* A dialog of its own that opened late would lie over the other tab. */}
      {isShown ? (
        <CartPanel getToppingById={getToppingById} onEditToppings={editLine} onNextGuest={showWholeMenu} />
      ) : null}
      <ToppingModal
        visible={product !== null}
        product={product}
        modifierGroups={getModifiersForProduct(product)}
        onClose={close}
      />
    </View>
  );
}

function LoadingMenu() {
  const { t } = useI18n();
  return <Loading text={t('pos.screen.loadingProducts')} textSize="lg" />;
}

const styles = StyleSheet.create({
  screen: { flex: 1, flexDirection: 'row' },
});
