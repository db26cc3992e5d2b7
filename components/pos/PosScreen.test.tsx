import { act, fireEvent, render, screen } from '@testing-library/react';
import { Activity, type ReactNode } from 'react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { beforeAll, beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { useCartStore } from '../../app/store/cart/store';
import { setCurrentTenantScope } from '../../app/utils/authStorage';
import { savedService } from '../../services/SavedService';
import { loadOtherScreens } from '../ui/lazyScreen';
import { PosScreen } from './PosScreen';
import { dish, group } from './testing';

const cheese = group(2, 'Cheese', {}, { name: 'Brie', price: 1 });
const products = [
  dish({ id: 1, name: 'Soup', diet: ['vegan'] }),
  dish({ id: 2, name: 'Burger', diet: ['halal'], modifier_ids: [2] }),
];
const menu = {
  products,
  categories: [],
  availablediet: ['vegan', 'halal'],
  loading: false,
  error: null,
  getProductsByCategory: () => products,
  getModifiersForProduct: (product?: { modifier_ids?: number[] }) => (product?.modifier_ids ? [cheese] : []),
  getToppingById: () => null,
  findParentForVariation: () => null,
  setFulfillmentType: () => {},
};
vi.mock('../../app/context/ProductContext', async (load) => ({
  ...(await load<object>()),
  useProducts: () => menu,
}));
vi.mock('../../app/providers/TenantScope', async (load) => ({
  ...(await load<object>()),
  useTenantScope: () => ({ activeRestaurant: { id: 3 }, locationId: 3 }),
}));
vi.mock('../../app/context/CustomerContext', () => ({ useCustomers: () => ({ searchCustomers: () => [] }) }));

const INSETS = { top: 0, right: 0, bottom: 0, left: 0 };
const Tablet = ({ children }: { children: ReactNode }) => (
  <SafeAreaInsetsContext value={INSETS}>{children}</SafeAreaInsetsContext>
);
const cart = () => useCartStore.getState();
const press = (name: string | RegExp) => fireEvent.click(screen.getAllByRole('button', { name }).at(-1)!);
const search = () => screen.getByPlaceholderText<HTMLInputElement>('Search items...');

beforeAll(loadOtherScreens);
const tab = (isShown: boolean) => (
  <Activity mode={isShown ? 'visible' : 'hidden'}>
    <PosScreen isShown={isShown} />
  </Activity>
);
let page: ReturnType<typeof render>;
beforeEach(() => {
  cart().clearCart();
  page = render(tab(true), { wrapper: Tablet });
});

it('says on each dish whether a tap asks something first', () => {
  expect(screen.getByTestId('product-1').textContent).toMatch(/ADD$/);
  expect(screen.getByTestId('product-2').textContent).toMatch(/CHOOSE$/);
  press(/^Soup/);
  expect(cart().cartItems).toHaveLength(1);
  press(/^Burger/);
  expect(screen.getByRole('dialog').textContent).toContain('Brie');
});

it('takes a note for a dish without options', () => {
  press(/^Soup/);
  press('Edit');
  fireEvent.change(screen.getByPlaceholderText(/^e.g., extra sauce/), { target: { value: 'no parsley' } });
  press('Save & Add');
  expect(cart().cartItems).toMatchObject([{ product: { id: 1 }, instructions: 'no parsley', quantity: 1 }]);
});

it('changes no price with the note of a dish that the menu has at another one by now', () => {
  act(() => cart().addToCart({ id: 2, price: 7 }, [{ id: '2_Brie', name: 'Brie', price: 0.5 }]));
  press('Edit');
  fireEvent.change(screen.getByPlaceholderText(/^e.g., extra sauce/), { target: { value: 'no salt' } });
  press('Save & Add');
  expect(cart().cartItems).toMatchObject([
    { product: { name: 'Burger', price: 7 }, toppings: [{ price_cents: 50 }], instructions: 'no salt' },
  ]);
});

it('parks no half order with a slow second tap on "Save & Add"', async () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  onTestFinished(() => void vi.useRealTimers());
  setCurrentTenantScope({ businessId: 3, locationId: 3 });
  const save = vi.spyOn(savedService, 'saveOrder').mockResolvedValue({ orderNumber: 42 } as never);
  press(/^Burger/);
  press('Save & Add');
  vi.advanceTimersByTime(700);
  press('Save');
  vi.advanceTimersByTime(100);
  press(/^Soup/);
  press('Save');
  await vi.waitFor(() => expect(cart().cartItems).toEqual([]));
  expect(save.mock.calls).toMatchObject([[{ items: [{ product: { id: 2 } }, { product: { id: 1 } }] }]]);
});

it('shows the next guest the whole menu, but not whoever changes their mind', async () => {
  fireEvent.change(search(), { target: { value: 'so' } });
  press('Vegan');
  press(/^Soup/);
  press('Delete');
  expect(search().value).toBe('so');
  press(/^Soup/);
  press('Cancel');
  press('Yes, Confirm');
  await act(async () => {});
  expect(search().value).toBe('');
  expect(screen.getByTestId('product-2')).toBeTruthy();
});

it('keeps its dishes behind another tab, but no search and no dialog', async () => {
  const soup = screen.getByTestId('product-1');
  fireEvent.change(search(), { target: { value: 'u' } });
  press(/^Burger/);
  page.rerender(tab(false));
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(screen.queryByTestId('cart-panel')).toBeNull();

  page.rerender(tab(true));
  expect(search().value).toBe('');
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(screen.getByTestId('cart-panel')).toBeTruthy();
  expect(screen.getByTestId('product-1')).toBe(soup);
});

it('puts no dish in place of a line that somebody was editing before they left the menu', () => {
  press(/^Soup/);
  press('Edit');
  page.rerender(tab(false));
  page.rerender(tab(true));
  cart().addToCart({ id: 9, name: 'Tea' });
  expect(cart().cartItems.map(({ product }) => product.name)).toEqual(['Soup', 'Tea']);
});
