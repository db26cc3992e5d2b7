import { act, fireEvent, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { type ReactNode, useState } from 'react';
import {
  type EmitterSubscription,
  Keyboard,
  type KeyboardEventListener,
  type MeasureOnSuccessCallback,
  TextInput,
} from 'react-native';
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

const list = (header: ReactNode) => (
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

it('puts nothing over a customer block that has just come, however far the lines were scrolled', () => {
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

it('ends above the keyboard only while that would cover what is written in the list', () => {
  const listeners: Record<string, KeyboardEventListener> = {};
  vi.spyOn(Keyboard, 'addListener').mockImplementation((event, listener) => {
    listeners[event] = listener;
    return { remove() {} } as EmitterSubscription;
  });
  const endCoordinates = { screenX: 0, screenY: 280, width: 960, height: 272 };
  const tell = (event: string) =>
    act(() => listeners[event]({ duration: 0, easing: 'keyboard', endCoordinates }));
  let written: Element | null = null;
  Object.assign(Keyboard, { metrics: () => endCoordinates });
  Object.assign(TextInput.State, { currentlyFocusedInput: () => written });
  const place = (view: Element, top: number, height: number) =>
    Object.assign(view, {
      measure: (show: MeasureOnSuccessCallback) => show(0, 0, 300, height, 650, top),
    });

  const { container } = render(list(<TextInput />));
  const field = screen.getByRole('textbox');
  const [area, scroller] = container.querySelectorAll('div');
  place(area, 148, 199);
  const writeAt = (top: number) => {
    written = place(field, top, 44);
    act(() => field.focus());
  };
  const leave = () => act(() => field.blur());
  const covered = () => getComputedStyle(scroller).marginBottom;

  tell('keyboardDidShow');
  writeAt(200);
  expect(covered()).toBe('0px');
  leave();
  writeAt(300);
  expect(covered()).toBe('67px');
  tell('keyboardDidHide');
  expect(covered()).toBe('0px');
  tell('keyboardDidShow');
  expect(covered()).toBe('67px');
  leave();
  expect(covered()).toBe('0px');

  // A note in a dialog: the field keeps the focus of its own window.
  tell('keyboardDidHide');
  writeAt(300);
  written = null;
  tell('keyboardDidShow');
  expect(covered()).toBe('0px');
});
