import { fireEvent, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useState } from 'react';
import { beforeEach, expect, it, vi } from 'vitest';
import { translate } from '../../app/i18n/translate';
import { useCartStore } from '../../app/store/cart/store';
import type { CartLine, ToppingSelection } from '../../app/store/cart/types';
import { CartItemList } from './CartItemList';
import { getLineTotal } from './cartLines/lineTotal';

const MENU = new Map([['7_Olives', { name: 'Olives', price: 0.5 }]]);
const findOption = (id: string) => MENU.get(id);
const editLine = vi.fn<(line: CartLine) => void>();
const nothing = () => {};
const HANDLERS = {
  onToggleToppingExpand: nothing,
  onRemoveItem: nothing,
  onDecreaseQty: nothing,
  onIncreaseQty: nothing,
  onEditItemToppings: nothing,
};

function Cart() {
  const cart = useCartStore();
  const [expanded, setExpanded] = useState<Record<string, boolean>>({});
  return (
    <CartItemList
      cartItems={cart.cartItems}
      expandedToppingItems={expanded}
      onToggleToppingExpand={(key) => setExpanded((all) => ({ ...all, [key]: !all[key] }))}
      onRemoveItem={cart.removeItem}
      onDecreaseQty={cart.decreaseQuantity}
      onIncreaseQty={cart.increaseQuantity}
      onEditItemToppings={editLine}
      getToppingById={findOption}
      getLineTotal={(line) => getLineTotal(line, findOption)}
      formatPrice={(dollars) => Number(dollars).toFixed(2)}
      t={translate}
    />
  );
}

function order(toppings: ToppingSelection[], quantity = 1, note = '') {
  useCartStore.getState().addToCart({ id: 1, name: 'Pizza', price: 10 }, toppings, note, quantity);
  render(<Cart />);
}
const press = (name: string) => userEvent.click(screen.getByRole('button', { name }));
const chips = () => screen.getAllByText(/^\+ /).map(({ textContent }) => textContent);

beforeEach(() => useCartStore.setState(useCartStore.getInitialState()));

it('shows what a line consists of and what it costs', async () => {
  const toppings = [{ name: 'Cheese', price: 1.5, quantity: 2 }, { name: 'Basil' }, '7_Olives', '7_Gone'];
  order(toppings, 2, 'no salt');
  expect(chips()).toEqual(['+ Cheese (+$1.50)', '+ Basil', '+ Olives (+$0.50)']);
  expect(screen.getByText('• Note: no salt')).toBeTruthy();
  expect(screen.getByText('$10.00')).toBeTruthy();
  expect(screen.getByText('$27.00')).toBeTruthy();

  await press('Edit');
  expect(editLine).toHaveBeenCalledExactlyOnceWith(useCartStore.getState().cartItems[0]);
});

it('hides all but four of many options until asked', async () => {
  order(['A', 'B', 'C', 'D', 'E', 'F'].map((name) => ({ name })));
  expect(chips()).toHaveLength(4);
  await press('+2 more');
  expect(chips()).toHaveLength(6);
  await press('Show less');
  expect(chips()).toHaveLength(4);
});

it('counts a line up and down until it is gone', async () => {
  order([]);
  await press('+');
  expect(screen.getByText('$20.00')).toBeTruthy();
  await press('−');
  await press('−');
  expect(document.body.textContent).toBe('No items in order');
});

it('puts nothing over a customer block that has just come, however far the lines were scrolled', () => {
  const list = (header: string | null) => (
    <CartItemList
      cartItems={[]}
      expandedToppingItems={{}}
      header={header}
      headerSummary="Find the customer"
      getLineTotal={() => 0}
      formatPrice={String}
      t={translate}
      {...HANDLERS}
    />
  );
  const { container, rerender } = render(list(null));
  const scroller = container.firstElementChild?.firstElementChild;
  if (!scroller) throw new Error('Nothing to scroll');
  scroller.scrollTop = 300;
  // The list would notice the end of the scrolling only after the last test, when its page is gone.
  vi.useFakeTimers();
  fireEvent.scroll(scroller);
  vi.useRealTimers();
  rerender(list('Customer'));
  expect(screen.getByText('Customer')).toBeTruthy();
  expect(screen.queryByText('Find the customer')).toBeNull();
});
