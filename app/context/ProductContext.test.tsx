import { act, renderHook, waitFor } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import { storage } from '../../platform/storage';
import type { MenuBundle } from '../data/menu/bundle';
import { EMPTY_CONTEXT, fetchPosBootstrapContext } from '../data/payments/bootstrap';
import type { Location } from '../data/types';
import { TenantScopeProvider, useTenantScope } from '../providers/TenantScope';
import { menuService } from '../services/menuService';
import { useCartStore } from '../store/cart/store';
import { calculateCartTotals } from '../store/cart/totals';
import { resetCurrentTenantScope } from '../utils/authStorage';
import { ProductProvider, useProducts } from './ProductContext';
import { openDish } from './products/menuChange';
import { toTodaysOrder } from './products/todaysOrder';

vi.mock('../data/payments/bootstrap');
vi.mock('../data/payments/businessConfig');
vi.mock('../providers/SessionProvider', () => ({ useSession: () => ({ isAuthenticated: true }) }));

const oak: Location = { id: 3, business_id: 7, name: 'Oak Street' };
const elm: Location = { id: 4, business_id: 7, name: 'Elm Street' };

const fetchTaxRate = vi.fn<(place?: unknown) => Promise<number>>();
const fetchMenu = vi.spyOn(menuService, 'getLocationMenuBundle');

const burger = { id: 1, name: 'Burger', price: 850, diet: ['halal'] };
const pizza = {
  id: 2,
  name: 'Pizza',
  type: 'variable',
  diet: ['vegan', 'halal'],
  fulfillment_types: ['pickup'],
};
const largePizza = { id: 20, parent: 2, price: 1200 };
const options = [{ name: 'Extra cheese', price: 150 }, { name: 'Ham' }, { name: '', price: 10 }];

const menu = (...items: object[]) =>
  menuService.normalizeMenuBundle({
    items,
    variations: [largePizza],
    item_categories: [
      { item_id: 1, category_id: 5 },
      { item_id: 2, category_id: 6 },
    ],
    item_modifiers: [
      { item_id: 1, modifier_id: 12 },
      { item_id: 1, modifier_id: 99 },
      { item_id: 20, modifier_id: 12 },
    ],
    modifiers: [{ id: 12, name: 'Extras', price: null, items: options }],
  } as MenuBundle);

function start() {
  const { result, unmount } = renderHook(() => ({ menu: useProducts(), scope: useTenantScope() }), {
    wrapper: ({ children }) => (
      <TenantScopeProvider>
        <ProductProvider>{children}</ProductProvider>
      </TenantScopeProvider>
    ),
  });
  const names = () => result.current.menu.products.map(({ name }) => name);
  const go = (location: Location) => act(() => result.current.scope.setActiveRestaurant(location));
  return { result, names, go, unmount };
}

beforeEach(() => {
  resetCurrentTenantScope();
  useCartStore.setState({ fetchTaxRate });
  fetchMenu.mockReset().mockResolvedValue(menu(burger, pizza));
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});

it('hands out dollars and finds groups, options, categories and variable items', async () => {
  const { result, names, go } = start();
  await go(oak);
  await waitFor(() => expect(names()).toEqual(['Burger', 'Pizza']));
  const { current } = result;
  expect(fetchTaxRate).toHaveBeenCalledExactlyOnceWith(expect.objectContaining(oak));
  expect(current.menu).toMatchObject({ loading: false, error: null, availablediet: ['halal', 'vegan'] });

  const [soldBurger, soldPizza] = current.menu.products;
  expect(soldBurger.price).toBe(8.5);
  expect(soldPizza).toMatchObject({ price: 12, price_min_cents: 1200, variations: [{ price: 12 }] });
  const groups = [expect.objectContaining({ id: 12, price: 0 })];
  expect(current.menu.getModifiersForProduct(soldBurger)).toEqual(groups);
  expect(current.menu.getModifiersForProduct(soldPizza)).toEqual([]);
  expect(current.menu.getModifiersForProduct(soldPizza.variations[0])).toEqual(groups);

  const entry = { id: '12_Extra cheese', name: 'Extra cheese', price: 1.5, price_cents: 150, group_id: 12 };
  expect(current.menu.getToppingById('12_Extra cheese')).toEqual(entry);
  expect(current.menu.getToppingById('12_2')).toMatchObject({ price_cents: 10 });
  expect(current.menu.getToppingById('12_Bacon')).toBeNull();

  expect(current.menu.findParentForVariation('20')).toBe(soldPizza);
  expect(current.menu.findParentForVariation('large')).toBeNull();
  expect(current.menu.filterBydiet(['halal'])).toEqual([soldBurger, soldPizza]);
  expect(current.menu.filterBydiet(['halal', 'vegan'])).toEqual([soldPizza]);
  expect(current.menu.getProductsByCategory('5')).toEqual([soldBurger]);
  act(() => current.menu.setFulfillmentType('pickup'));
  expect(result.current.menu.getProductsByCategory('all')).toEqual([soldPizza]);
});

it('sells a past order at the prices of today, without what the menu no longer has', async () => {
  const { result, go, names } = start();
  await go(oak);
  await waitFor(() => expect(names()).toHaveLength(2));
  const option = (name: string, quantity = 1) => ({
    name,
    price: 100,
    price_cents: 100,
    quantity,
    group_id: 12,
  });
  const past = [
    {
      productId: 1,
      name: 'Old Burger',
      price: 1100,
      quantity: 2,
      instructions: 'hot',
      modifiers: [option('Extra cheese'), option('Ham', 2), option('Truffle')],
    },
    { productId: 20, name: 'Pizza', price: 900, modifiers: ['1* Ham'] },
    { productId: 2, name: 'Pizza of no size', price: 900 },
    { productId: null, name: 'Soup', price: 500 },
  ];
  const { lines, missing } = toTodaysOrder(past, result.current.menu);
  useCartStore.getState().loadOrderIntoCart({ items: lines });
  expect(useCartStore.getState().cartItems).toMatchObject([
    {
      product: { id: 1, name: 'Burger', price: 8.5 },
      quantity: 2,
      instructions: 'hot',
      toppings: ['12_Extra cheese', { name: 'Ham', price: 0, quantity: 2 }],
    },
    { product: { id: 20, price: 12 }, toppings: ['12_Ham'] },
  ]);
  expect(missing).toEqual(['Burger: Truffle', 'Pizza of no size', 'Soup']);
});

it('shows the copy on the device at once, and today’s prices as soon as there is a network', async () => {
  const first = start();
  await first.go(oak);
  await waitFor(async () => expect(await storage.getItem('@pos_menu_cache:7:3')).toContain('Burger'));
  first.unmount();

  fetchMenu.mockRejectedValue(new Error('Network request failed'));
  const { result, names, go } = start();
  await go(elm);
  await waitFor(() => expect(result.current.menu.error?.kind).toBe('offline'));
  await go(oak);
  await waitFor(() => expect(names()).toEqual(['Burger', 'Pizza']));
  await act(async () => {});
  expect(result.current.menu).toMatchObject({ error: null, loading: false });
  expect(result.current.menu.products[0].price).toBe(8.5);

  fetchMenu.mockResolvedValue(menu({ ...burger, price: 900 }));
  act(() => void window.dispatchEvent(new Event('online')));
  await waitFor(() => expect(result.current.menu.products[0].price).toBe(9));
});

it('loads again after a first start without a network', async () => {
  fetchMenu.mockRejectedValueOnce({});
  const { result, names, go } = start();
  await go(oak);
  await waitFor(() => expect(result.current.menu.error?.kind).toBe('refused'));
  act(() => result.current.menu.refreshData());
  await waitFor(() => expect(names()).toHaveLength(2));
  expect(result.current.menu.error).toBeNull();
  // The tax rate had been out of reach as well.
  expect(fetchTaxRate).toHaveBeenCalledTimes(2);
});

it('asks for the tax rate again when the location has got another one, and draws an equal menu once', async () => {
  const { result, names, go } = start();
  await go(oak);
  await waitFor(() => expect(names()).toHaveLength(2));
  const { products } = result.current.menu;
  vi.mocked(fetchPosBootstrapContext).mockResolvedValueOnce({
    ...EMPTY_CONTEXT,
    business: { id: 7, name: 'Oak', stripe_test_mode: true },
    location: { ...oak, tax_rate: 9 },
  });
  await act(() => result.current.scope.refreshBusinessConfig());
  expect(fetchTaxRate.mock.calls.map(([place]) => place)).toEqual([oak, { ...oak, tax_rate: 9 }]);
  await act(async () => {});
  expect(result.current.menu.products).toBe(products);
});

it('leaves the cart and an open dish as they are when another menu comes', async () => {
  const { result, names, go } = start();
  await go(oak);
  await waitFor(() => expect(names()).toHaveLength(2));
  const { addToCart } = useCartStore.getState();
  const order = () => addToCart(result.current.menu.products[0], ['12_Extra cheese', '12_Ham']);
  const cents = () =>
    calculateCartTotals(useCartStore.getState().cartItems, result.current.menu.getToppingById);
  order();
  expect(cents()).toMatchObject({ subTotalCents: 1000 });

  const closeDish = openDish();
  const dearer = menu({ ...burger, price: 900 });
  dearer.modifiers[0].items = [{ name: 'Extra cheese', price: 200 }];
  fetchMenu.mockResolvedValue(dearer);
  await act(async () => result.current.menu.refreshData());
  expect(result.current.menu.products[0].price).toBe(8.5);
  await act(async () => closeDish());
  expect(result.current.menu.products[0].price).toBe(9);
  expect(cents()).toMatchObject({ subTotalCents: 1000 });
  expect(useCartStore.getState().cartItems[0].toppings).toMatchObject([{ price: 1.5 }, { name: 'Ham' }]);
  order();
  expect(useCartStore.getState().cartItems).toHaveLength(2);
});

it('never shows the menu of a location that was left', async () => {
  let answerLate: (found: ReturnType<typeof menu>) => void = () => {};
  fetchMenu.mockReturnValueOnce(new Promise((resolve) => (answerLate = resolve)));
  const { result, names, go } = start();
  await go(oak);
  expect(result.current.menu.loading).toBe(true);
  fetchMenu.mockResolvedValue(menu(pizza));
  await go(elm);
  await waitFor(() => expect(names()).toEqual(['Pizza']));
  await act(async () => answerLate(menu(burger)));
  expect(names()).toEqual(['Pizza']);
  expect(fetchMenu.mock.calls).toEqual([[3], [4]]);
});

it('finds the menu again when the whole app is put up anew', async () => {
  const complain = vi.spyOn(console, 'error').mockImplementation(() => {});
  await storage.setItem('activeRestaurant', JSON.stringify(oak));
  let round = 1;
  const { result, rerender } = renderHook(useProducts, {
    wrapper: ({ children }) => (
      <TenantScopeProvider key={round}>
        <ProductProvider>{children}</ProductProvider>
      </TenantScopeProvider>
    ),
  });
  await waitFor(() => expect(result.current.products).toHaveLength(2));
  round = 2;
  rerender();
  expect(result.current.products).toEqual([]);
  await waitFor(() => expect(result.current.products).toHaveLength(2));
  expect(complain).not.toHaveBeenCalled();
});
