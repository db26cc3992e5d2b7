import { fireEvent, render, screen, within } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import type { ModifierGroup } from '../../app/context/products/types';
import { useCartStore } from '../../app/store/cart/store';
import { useToastStore } from '../../app/store/toasts';
import { normalizeToppingSelectionsForGroups } from './modifiers/selection';
import { dish, group } from './testing';
import ToppingModal from './ToppingModal';

const cooking = group(
  1,
  'Cooking',
  { type: 'single', required: true },
  { name: 'Rare' },
  { name: 'Well done' },
);
const extras = group(
  2,
  'Extras',
  { type: 'multiple', max_selections: 2 },
  { name: 'Bacon', price: 2.25 },
  { name: 'Cheese', price: 1 },
  { name: '', price: 0.5 },
);
const crust = group(3, 'Crust', {}, { name: 'Thin', price: 0 });

vi.mock('../../app/context/ProductContext', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  useProducts: () => ({
    getToppingById: (id: string) => ({ '2_Bacon': { price: 2.25 }, '2_Cheese': { price: 1 } })[id] ?? null,
    getModifiersForProduct: (variation?: { modifier_ids: ModifierGroup[] }) => variation?.modifier_ids ?? [],
  }),
}));

const burger = dish({ name: 'Burger', price: 13.9 });
const pizza = dish({
  id: 5,
  name: 'Pizza',
  type: 'variable',
  price: 8,
  has_price_range: true,
  image_url: 'pizza.webp',
  variations: [
    { id: 51, name: 'Pizza - Small', price: 8, modifier_ids: [crust] },
    { id: 52, name: 'Pizza - Large', price: 12, modifier_ids: [crust, extras] },
  ],
});

const onClose = vi.fn<() => void>();
const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));
const tick = (name: string) => fireEvent.click(screen.getByText(name));
const toast = () => useToastStore.getState().toast?.text;
const lines = () =>
  useCartStore.getState().cartItems.map(({ product, toppings, quantity, instructions }) => ({
    id: product.id,
    toppings,
    quantity,
    instructions,
  }));

const open = (product = burger, modifierGroups = [cooking, extras]) =>
  render(<ToppingModal visible product={product} modifierGroups={modifierGroups} onClose={onClose} />);

beforeEach(() => useCartStore.getState().clearCart());

it('builds a line from options, note and quantity, and shows what it comes to', () => {
  open();
  expect(screen.queryByText('Bacon')).toBeNull();
  tick('Rare');
  tick('Well done');
  press(/^Extras/);
  tick('Cheese');
  tick('Bacon');
  press('+');
  expect(screen.getByText('$34.30')).toBeTruthy();
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'no salt' } });
  press('Save & Add');
  expect(lines()).toEqual([
    { id: 1, toppings: ['1_Well done', '2_Cheese', '2_Bacon'], quantity: 2, instructions: 'no salt' },
  ]);
  expect(onClose).toHaveBeenCalledOnce();
});

it('refuses more options than a group allows, and still lets one go', () => {
  open(burger, [extras]);
  tick('Cheese');
  tick('Bacon');
  tick('+$0.50');
  expect(toast()).toBe('You can choose up to 2 options for Extras.');
  tick('Cheese');
  tick('+$0.50');
  press('Save & Add');
  expect(lines()[0].toppings).toEqual(['2_Bacon', '2_2']);
});

it('shows every required group at once, and names one that was left out', () => {
  open(burger, [extras, cooking, crust]);
  expect(screen.getByText('Rare')).toBeTruthy();
  expect(screen.queryByText('Thin')).toBeNull();
  press('Save & Add');
  expect(toast()).toBe('Cooking is required.');
  expect(lines()).toEqual([]);
  expect(onClose).not.toHaveBeenCalled();
  const message = () => within(screen.getByRole('dialog')).queryAllByText('Cooking is required.');
  const before = message().length;
  tick('Rare');
  expect(message()).toHaveLength(before - 1);
  press('Save & Add');
  expect(lines()[0].toppings).toEqual(['1_Rare']);
});

it('asks for the size first, and forgets the options of another size', () => {
  open(pizza, []);
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Select Size' }).disabled).toBe(true);
  tick('Small');
  tick('Thin');
  tick('Large');
  expect(screen.getByText('Large • $12.00')).toBeTruthy();
  press('Save & Add');
  const [line] = useCartStore.getState().cartItems;
  expect(line).toMatchObject({
    product: { id: 52, parent: 5, name: 'Pizza - Large', price: 12, image_url: 'pizza.webp' },
    toppings: [],
  });
});

it('takes up the line that is edited, and leaves one when it becomes like another', () => {
  const { addToCart, setEditingCartItemId } = useCartStore.getState();
  const [small, large] = pizza.variations;
  addToCart({ ...large, parent: 5 }, ['3_Thin'], 'hot', 2);
  addToCart({ ...small, parent: 5 }, [{ name: ' thin', group_id: 3, price: 0 }], 'hot', 3);
  setEditingCartItemId(useCartStore.getState().cartItems[1].id);
  open(pizza, []);
  expect(screen.getByRole('checkbox', { name: /Thin/, checked: true })).toBeTruthy();
  expect(screen.getByRole<HTMLInputElement>('textbox').value).toBe('hot');
  tick('Large');
  tick('Thin');
  press('Save & Add');
  expect(lines()).toEqual([{ id: 52, toppings: ['3_Thin'], quantity: 5, instructions: 'hot' }]);
});

it('keeps what an edited line says beyond the options that can be ticked', () => {
  const { addToCart, setEditingCartItemId } = useCartStore.getState();
  const bacon = { id: '2_Bacon', name: 'Bacon', price: 2.25, quantity: 2 };
  const blue = { id: '1_Blue', name: 'Blue', group_id: 1, price: 1 };
  const edit = () => {
    setEditingCartItemId(useCartStore.getState().cartItems[0].id);
    return open();
  };
  addToCart(burger, [blue, bacon, { id: 77, name: 'Gift box', price: 3 }]);
  const before = lines()[0].toppings;
  const { unmount } = edit();
  expect(screen.getByText('$22.40')).toBeTruthy();
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'no salt' } });
  press('Save & Add');
  expect(lines()).toEqual([{ id: 1, toppings: before, quantity: 1, instructions: 'no salt' }]);

  unmount();
  edit();
  tick('Rare');
  tick('Bacon');
  tick('Bacon');
  press('Save & Add');
  expect(lines()[0].toppings).toEqual([before[2], '1_Rare', '2_Bacon']);
});

it.each([
  ['an id of the menu', { id: '2_Bacon', name: 'Old name' }, '2_Bacon'],
  ['its name, in whichever group has it', { id: 900, option_name: 'CHEESE ' }, '2_Cheese'],
  ['its name in another group', { name: 'Bacon', modifier_id: 1 }, { name: 'Bacon', modifier_id: 1 }],
  ['a text', '9_Gone', '9_Gone'],
])('recognises a stored option by %s', (_, stored, found) => {
  expect(normalizeToppingSelectionsForGroups([stored], [cooking, extras])).toEqual([found]);
});
