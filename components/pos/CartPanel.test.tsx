import { act, fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import * as writes from '../../app/data/orders/writes';
import type { Customer } from '../../app/data/types';
import { processCheckout } from '../../app/services/checkout/paying/processCheckout';
import { OrderChangedError } from '../../app/services/checkout/placing/orderErrors';
import { restoreOrder } from '../../app/services/checkout/takingBack/restoreOrder';
import {
  RESUME_ORDER_KEY,
  resumeSavedOrderFromStorage,
} from '../../app/services/checkout/takingBack/resumeOrder';
import { takeBack } from '../../app/services/checkout/testing/takeBack';
import { customerService, type CustomerRecord } from '../../app/services/CustomerService';
import { transformOrder } from '../../app/services/orders/transformOrder';
import { orderService } from '../../app/services/OrderService';
import { useCartStore } from '../../app/store/cart/store';
import { useToastStore } from '../../app/store/toasts';
import { useOrderStore } from '../../app/store/useOrderStore';
import { setCurrentTenantScope } from '../../app/utils/authStorage';
import { storage } from '../../platform/storage';
import { savedService } from '../../services/SavedService';
import { loadOtherScreens } from '../ui/lazyScreen';
import { TapGuard } from '../ui/TapGuard';
import { CartPanel } from './CartPanel';

const location = {
  id: 3,
  business_id: 7,
  name: 'Oak Street',
  fulfillment_types: ['dine-in', 'pickup', 'delivery'],
  delivery: { fee: 399, fee_cents: 500 },
};
vi.mock('../../app/providers/TenantScope', async (load) => ({
  ...(await load<object>()),
  useTenantScope: () => ({
    activeRestaurant: location,
    businessId: 7,
    locationId: 3,
    feeConfig: null,
    bootstrapContext: null,
  }),
}));
vi.mock('../../app/context/CustomerContext', () => ({
  useCustomers: () => ({ searchCustomers: () => [olivia] }),
}));
const alert = vi.hoisted(() => vi.fn());
vi.mock('../../platform/alert', () => ({ showNativeAlert: alert }));
vi.mock('../../app/services/checkout/paying/processCheckout', async (load) => ({
  ...(await load<object>()),
  processCheckout: vi.fn<typeof processCheckout>(),
}));
const checkout = vi.mocked(processCheckout);

const cart = () => useCartStore.getState();
const press = (name: string | RegExp) => fireEvent.click(screen.getAllByRole('button', { name }).at(-1)!);
const toast = () => useToastStore.getState().toast?.text;
const optionPrices = new Map([['12_Cheese', 1.5]]);

function Panel() {
  const lookup = (id: string) => ({ name: 'Cheese', price: optionPrices.get(id) });
  const nothing = () => {};
  return (
    <SafeAreaInsetsContext value={{ top: 0, right: 0, bottom: 0, left: 0 }}>
      <CartPanel getToppingById={lookup} onEditToppings={nothing} onNextGuest={nothing} />
    </SafeAreaInsetsContext>
  );
}

beforeAll(loadOtherScreens);
beforeEach(() => {
  optionPrices.set('12_Cheese', 1.5);
  setCurrentTenantScope({ businessId: 7, locationId: 3, activeRestaurant: location });
  useCartStore.setState({ ...useCartStore.getInitialState(), taxRate: 0.1 });
  cart().addToCart({ id: 1, name: 'Burger', price: 10 }, ['12_Cheese'], '', 2);
  useOrderStore.getState().forgetRestoredOrders();
});

async function payExactly() {
  press('Cash');
  press(/^Exact/);
  press(/^Confirm/);
  const complete = screen.getByRole('button', { name: 'Process Payment' });
  await vi.waitFor(() => expect(complete.hasAttribute('disabled')).toBe(false));
  // A button takes presses only once the effects of its last change have run.
  await act(async () => {});
  press('Process Payment');
}

it('records what the guest was told, whatever changes while the payment is taken', async () => {
  checkout
    .mockRejectedValueOnce(new Error('Try again'))
    .mockResolvedValueOnce({ order: { id: 41 } } as never);
  const { rerender } = render(<Panel />);
  press('Charge $25.30');
  act(() => {
    cart().addToCart({ id: 2, name: 'Late', price: 99 });
    useCartStore.setState({ taxRate: 0.2 });
    optionPrices.set('12_Cheese', 9);
  });
  rerender(<Panel />);
  await payExactly();
  await vi.waitFor(() => expect(toast()).toMatch('Try again'));
  press('Process Payment');
  await vi.waitFor(() => expect(cart().cartItems).toEqual([]));
  expect(checkout).toHaveBeenCalledTimes(2);
  for (const [{ orderPayload, cashPayments }] of checkout.mock.calls) {
    expect(orderPayload).toMatchObject({
      subTotal: 2300,
      salesTax: 230,
      total: 2530,
      items: [{ price: 1150 }],
    });
    expect(cashPayments).toMatchObject([{ amount: 2530 }]);
  }
});

it('lets staff go on from the change as soon as the button looks like it, and guards the dishes then', async () => {
  checkout.mockResolvedValueOnce({ order: { id: 41 } } as never);
  render(<Panel />);
  render(<TapGuard testID="screen" />);
  const guarded = () => screen.getByTestId('screen').childElementCount > 0;
  const whenReady = async (name: string) => {
    const button = await screen.findByRole('button', { name });
    await vi.waitFor(() => expect(button.hasAttribute('disabled')).toBe(false));
    await act(async () => {});
  };
  press('Charge $25.30');
  press('Cash');
  fireEvent.change(screen.getByRole('textbox'), { target: { value: '50' } });
  press(/^Confirm/);
  await whenReady('Process Payment');
  fireEvent.mouseDown(screen.getByTestId('screen'));
  press('Process Payment');
  await whenReady('Done / Next Order');
  expect(guarded()).toBe(false);
  press('Done / Next Order');
  expect(guarded()).toBe(true);
});

it('asks for the rest when another register has added a dish meanwhile', async () => {
  const lines = [
    { item_id: 1, name: 'Burger', price: 1150, quantity: 2 },
    { item_id: 2, name: 'Tea', price: 250, quantity: 1 },
  ];
  checkout.mockRejectedValueOnce(new OrderChangedError({ id: 41 } as never, false, lines));
  render(<Panel />);
  press('Charge $25.30');
  await payExactly();
  expect(await screen.findByText('Add Payment ($2.75 remaining)')).toBeTruthy();
});

const recordOf = (fields: object, ...lines: object[]) => ({
  id: 41,
  number: 41,
  business_id: 7,
  location_id: 3,
  status: 'pending',
  ...fields,
  orderItems: lines,
});
const viewOf = (...record: Parameters<typeof recordOf>) => transformOrder(recordOf(...record));
const line = (id: number, name: string, price: number) => ({
  id,
  item_id: id % 10,
  name,
  price,
  quantity: 1,
});

/** The cart gets order 41 back, as it is in the backend. */
async function takeBackBurger() {
  const burger = viewOf({}, line(11, 'Burger', 1000));
  vi.spyOn(orderService, 'getOrderById').mockResolvedValue(burger);
  cart().clearCart();
  await takeBack({ restoreOrder, resumeSavedOrderFromStorage }, 41);
  return burger;
}

/** Another register takes the money for it, which the list here learns. */
function payElsewhere(...lines: object[]) {
  const paid = recordOf({ payment_status: 'paid' }, ...lines);
  vi.spyOn(orderService, 'getOrderById').mockResolvedValue(transformOrder(paid));
  vi.spyOn(writes, 'rewriteOrder').mockResolvedValue({ ...paid, taken_try: 0 } as never);
  act(() => void useOrderStore.getState().upsertOrder(transformOrder(paid)));
}

it('asks for the new amount when another register changes the order that is being paid', async () => {
  const burger = await takeBackBurger();
  render(<Panel />);
  press('Charge $11.00');
  expect(await screen.findByText('Add Payment ($11.00 remaining)')).toBeTruthy();
  // It only follows its order once the effects of that have run.
  await act(async () => {});

  const book = useOrderStore.getState();
  act(() => void book.upsertOrder(viewOf({ closed: true, status: 'done' }, line(11, 'Burger', 1000))));
  act(() => void book.upsertOrder(viewOf({}, line(21, 'Burger', 1000), line(22, 'Tea', 250))));
  expect(screen.getByText('Add Payment ($13.75 remaining)')).toBeTruthy();
  expect(cart().cartItems.map(({ product }) => product.name)).toEqual(['Burger', 'Tea']);
  // A list that was read before that is behind.
  act(() => void book.upsertOrder(burger));
  expect(screen.getByText('Add Payment ($13.75 remaining)')).toBeTruthy();
  expect(alert).toHaveBeenCalledOnce();

  payElsewhere(line(21, 'Burger', 1000));
  expect(screen.queryByTestId('payment')).toBeNull();
  await vi.waitFor(() => expect(toast()).toBe('Order #41 is already paid.'));
});

it('goes on with the dish that was added here when another register takes the money meanwhile', async () => {
  await takeBackBurger();
  cart().addToCart({ id: 2, name: 'Tea', price: 2.5 });
  render(<Panel />);
  press('Charge $13.75');
  await screen.findByText('Add Payment ($13.75 remaining)');
  alert.mockClear();
  payElsewhere(line(11, 'Burger', 1000));
  await vi.waitFor(() => expect(cart().cartItems.map(({ product }) => product.name)).toEqual(['Tea']));
  const text = expect.stringMatching(/^Order #41 is already paid\. The dishes .* still in the cart/);
  expect(alert).toHaveBeenCalledExactlyOnceWith('Order Has Changed', text, expect.anything());
});

it('tells when a cart can not be charged for a reason that nobody has thought of', async () => {
  vi.spyOn(orderService, 'getOrderById').mockResolvedValue(transformOrder({ id: 41, status: 'pending' }));
  useCartStore.setState({ orderKey: { key: 'pos_1', restoredOrderId: null, seen: { id: 41 } } as never });
  render(<Panel />);
  press(/^Charge/);
  await vi.waitFor(() => expect(useToastStore.getState().toast).toMatchObject({ title: 'Error' }));
});

const olivia: CustomerRecord = {
  id: 5,
  business_id: 7,
  name: 'Olivia',
  phone: '+18025550201',
  email: null,
  addresses: [{ street: '1 Oak St' }, { street: '2 Elm St' }],
  defaultAddress: { street: '1 Oak St' },
  default_address: 0,
  created_at: '2026-01-01T00:00:00Z',
};

describe('an order can not be charged', () => {
  const customer = (change: Partial<Customer>) => ({ ...olivia, ...change });
  it.each([
    ['without lines', { cartItems: [] }, 'Please add items before payment'],
    ['for a table that is none', { orderType: 'dine-in', tableNumber: 'A12' }, /enter table number/],
    ['for delivery to nobody', { orderType: 'delivery' }, /select a customer/],
    [
      'without a phone',
      { orderType: 'delivery', selectedCustomer: customer({ phone: ' ' }) },
      /phone number/,
    ],
    [
      'without an address',
      { orderType: 'delivery', selectedCustomer: customer({ addresses: [] }) },
      /address/,
    ],
    [
      'for later without a time',
      { orderType: 'delivery', selectedCustomer: customer({}), orderTiming: 'later' },
      'Choose a time, or let the order be made right away.',
    ],
    [
      'for a time that has passed since',
      {
        orderType: 'delivery',
        selectedCustomer: customer({}),
        orderTiming: 'later',
        fulfillmentTime: '2020-01-16T02:05:00Z',
      },
      /time has passed/,
    ],
  ] as const)('%s', (_, state, text) => {
    render(<Panel />);
    act(() => {
      useCartStore.setState(state as object);
    });
    press(/^Charge/);
    expect(toast()).toMatch(text);
    expect(screen.queryByTestId('payment')).toBeNull();
  });
});

it('saves a guest who has no table yet, but no table that would get lost', async () => {
  const save = vi.spyOn(savedService, 'saveOrder').mockResolvedValue({ orderNumber: 42 } as never);
  useCartStore.setState({ orderType: 'dine-in', tableNumber: 'A12' });
  render(<Panel />);
  press('Save');
  expect(toast()).toMatch(/enter table number/);
  act(() => cart().setTableNumber(''));
  press('Save');
  await vi.waitFor(() => expect(toast()).toMatch('Order #42'));
  expect(save).toHaveBeenCalledOnce();
});

it('charges a guest at table 0', () => {
  useCartStore.setState({ orderType: 'dine-in', tableNumber: '0' });
  render(<Panel />);
  press(/^Charge/);
  expect(screen.getByTestId('payment')).toBeTruthy();
});

it('takes nothing along that only a delivery shows, and leaves a pickup its guest', () => {
  const delivery = { orderTiming: 'later', fulfillmentTime: '2027-01-16T02:05:00Z' } as const;
  useCartStore.setState({ ...delivery, deliveryInstructions: 'Gate 4', selectedCustomer: olivia });
  render(<Panel />);
  const choose = (name: string) => fireEvent.click(screen.getByRole('tab', { name }));
  choose('Pickup');
  expect(cart()).toMatchObject({ ...delivery, selectedCustomer: olivia });
  choose('Dine-in');
  expect(cart()).toMatchObject({ orderTiming: 'asap', fulfillmentTime: null, selectedCustomer: olivia });
  choose('Delivery');
  act(() => cart().setFulfillmentTime(delivery.fulfillmentTime));
  choose('Pickup');
  expect(cart()).toMatchObject({
    orderTiming: 'asap',
    fulfillmentTime: null,
    deliveryInstructions: '',
    selectedCustomer: null,
  });
});

it('stays the order that was taken back when it is for a known guest', async () => {
  useCartStore.setState({ orderType: 'delivery' });
  useOrderStore.getState().setRestoredOrderId(41);
  render(<Panel />);
  fireEvent.change(screen.getByPlaceholderText(/Search customer/i), { target: { value: 'olivia' } });
  fireEvent.click(await screen.findByRole('button', { name: /^Olivia/ }));
  expect(cart().selectedCustomer).toMatchObject({ name: 'Olivia' });
  expect(useOrderStore.getState().restoredOrderId).toBe(41);
});

it('names the order that it was taken back from, also without a dish', async () => {
  const items = [{ id: 'a', product: { id: 1, name: 'Burger', price: 10 } }];
  const order = { items, orderId: 41, orderNumber: 1007, isResumedOrder: true };
  await storage.setItem(RESUME_ORDER_KEY, JSON.stringify(order));
  await resumeSavedOrderFromStorage();
  const { rerender } = render(<Panel />);
  press('Delete');
  expect(screen.getByText('No items in order')).toBeTruthy();
  expect(screen.getByText('Order #1007')).toBeTruthy();
  act(() => useOrderStore.getState().clearRestoredOrderId());
  rerender(<Panel />);
  expect(screen.queryByText('Order #1007')).toBeNull();
});

it('tells the way to a door to nobody else', () => {
  useCartStore.setState({ orderType: 'delivery', deliveryInstructions: 'Gate 4', selectedCustomer: olivia });
  render(<Panel />);
  press('Remove the customer from the order');
  expect(cart()).toMatchObject({ selectedCustomer: null, deliveryInstructions: '' });
});

it('delivers to the address of the order when its customer has others, also after a correction', async () => {
  const find = vi.spyOn(customerService, 'getCustomerById').mockResolvedValue(olivia);
  const update = vi.spyOn(customerService, 'updateCustomer').mockResolvedValue({ ...olivia, name: 'Olive' });
  const selectedCustomer = {
    id: 5,
    name: 'Olivia',
    phone: '+18025550201',
    addresses: [{ street: '9 Ash St' }],
  };
  useCartStore.setState({ orderType: 'delivery', selectedCustomer });
  render(<Panel />);
  await vi.waitFor(() => expect(cart().selectedCustomer?.addresses).toHaveLength(2));
  expect(find).toHaveBeenCalledOnce();
  expect(screen.getByText('9 Ash St')).toBeTruthy();

  press('Update Customer');
  press('Update');
  await vi.waitFor(() => expect(cart().selectedCustomer?.name).toBe('Olive'));
  expect(update).toHaveBeenCalledOnce();
  expect(screen.getByText('9 Ash St')).toBeTruthy();
  // 23.00, 10 % tax and 3.99 for the driver.
  expect(screen.getByText('Charge $29.29')).toBeTruthy();
});

it('opens no address of a customer whom the order has lost meanwhile', async () => {
  let answer = (_customer: CustomerRecord) => {};
  vi.spyOn(customerService, 'getCustomerById').mockReturnValue(new Promise((resolve) => (answer = resolve)));
  const selectedCustomer = { id: 5, name: 'Olivia', addresses: [{ street: '2 Elm St' }] };
  useCartStore.setState({ orderType: 'delivery', selectedCustomer });
  render(<Panel />);
  press('2 Elm St');
  press('Edit Delivery Address: 2 Elm St');
  act(() => cart().setSelectedCustomer({ ...olivia, id: 6, name: 'Paul' }));
  await act(async () => answer(olivia));
  expect(screen.queryByText('Update delivery address details')).toBeNull();
});
