import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import type { MenuProduct } from '../../app/context/products/types';
import { useCartStore } from '../../app/store/cart/store';
import ProductGrid from './ProductGrid';
import { dish } from './testing';

const onPress = vi.fn<(product: MenuProduct) => void>();
const textsOf = (id: number) => screen.getByTestId(`product-${id}`).textContent;
const show = (...products: MenuProduct[]) =>
  render(<ProductGrid products={products} onProductPress={onPress} />);

const small = { id: 11, price: 8.5 };
const large = { id: 12, price: 12 };

beforeEach(() => useCartStore.getState().clearCart());

it.each([
  ['a plain dish', { price: 0 }, '$0.00ADD'],
  ['a price that is none', { price: Number.NaN }, '$0.00ADD'],
  [
    'sizes of different prices',
    { type: 'Variable', price: 8.5, has_price_range: true, variations: [small, large] },
    'From $8.50CHOOSE',
  ],
  ['one crust', { type: 'variable', variation_label: 'Crust', variations: [small] }, '1 crust'],
  ['a variable dish without variations', { type: 'variable', has_price_range: true }, '$9.00ADD'],
])('says what %s costs and what a tap does', (_, fields, text) => {
  show(dish(fields));
  expect(textsOf(1)).toContain(text);
});

it('counts what is in the cart, all sizes together, and hands over the tapped dish', () => {
  const pizza = dish({ id: 2, name: 'Pizza', type: 'variable', variations: [small, large] });
  const soup = dish({});
  show(pizza, soup);
  const { addToCart } = useCartStore.getState();
  act(() => {
    addToCart({ ...small, parent: 2 });
    addToCart({ ...large, parent: 2 }, [], '', 2);
    addToCart(soup);
  });
  expect(textsOf(2)).toMatch(/^2 sizes3Pizza.*CHOOSE$/);
  expect(textsOf(1)).toMatch(/^1Soup.*ADDED$/);
  fireEvent.click(screen.getByRole('button', { name: 'Pizza, $9.00' }));
  expect(onPress).toHaveBeenCalledExactlyOnceWith(pizza);
});

it('says so when nothing is left', () => {
  show();
  expect(screen.getByText('No products found')).toBeTruthy();
});
