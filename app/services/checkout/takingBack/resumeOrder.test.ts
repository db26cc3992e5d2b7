import { beforeEach, expect, it, vi } from 'vitest';
import { storage } from '../../../../platform/storage';
import { addressOf } from '../../../store/cart/deliveryAddress';
import { useCartStore } from '../../../store/cart/store';
import { useToastStore } from '../../../store/toasts';
import { useOrderStore } from '../../../store/useOrderStore';
import { takeOut } from './cancelOrder';
import { RESUME_ORDER_KEY, resumeSavedOrderFromStorage, type ResumeOrderPayload } from './resumeOrder';

const line = { id: 'a', product: { id: 1, name: 'Soup', price: 5 }, quantity: 2 };
const customer = { id: 5, addresses: [{ street: '1 Oak St' }, { street: '2 Elm St' }], default_address: 0 };
const restoredOrderId = () => useOrderStore.getState().restoredOrderId;

async function resume(order: ResumeOrderPayload) {
  await storage.setItem(RESUME_ORDER_KEY, JSON.stringify({ items: [line], ...order }));
  await resumeSavedOrderFromStorage();
  return useCartStore.getState();
}

beforeEach(() => useCartStore.getState().clearCart());

it.each([
  ['dinein', 'dine-in'],
  ['takeout', 'Pickup'],
  ['DELIVERY', 'delivery'],
  [undefined, 'Pickup'],
])('takes an order of the type %s over as %s', async (type, orderType) => {
  expect(await resume({ type, orderId: 41, isResumedOrder: true })).toMatchObject({ orderType });
  expect(restoredOrderId()).toBe(41);
  expect(await storage.getItem(RESUME_ORDER_KEY)).toBeNull();
});

it.each([
  ['2 Elm St', { street: '2 Elm St' }],
  ['9 Ash St', '9 Ash St'],
  [null, { street: '1 Oak St' }],
])('delivers an order for %s there', async (deliveryAddress, expected) => {
  const { selectedCustomer } = await resume({ type: 'delivery', customer, deliveryAddress });
  expect(addressOf(selectedCustomer ?? null)).toEqual(expected);
});

it('keeps a time that was chosen', async () => {
  const fulfillmentTime = '2031-05-06T17:30:00.000Z';
  expect(await resume({ orderTiming: 'asap', fulfillmentTime })).toMatchObject({
    orderTiming: 'later',
    fulfillmentTime,
  });
});

const guest = {
  selectedCustomer: customer,
  deliveryInstructions: 'Nut allergy!',
  orderTiming: 'later',
  fulfillmentTime: '2031-05-06T17:30:00.000Z',
} as const;
const nobody = {
  selectedCustomer: null,
  deliveryInstructions: '',
  orderTiming: 'asap',
  fulfillmentTime: null,
} as const;

it('lets the next guest pay neither an order whose lines are gone nor its tip', async () => {
  useOrderStore.getState().setRestoredOrderId(41);
  useCartStore.setState({ ...guest, tipCents: 300 });
  await resumeSavedOrderFromStorage();
  expect(restoredOrderId()).toBeNull();
  expect(useCartStore.getState()).toMatchObject({ ...nobody, tipCents: 0 });
});

it.each([
  ['only the table of a guest who eats here', 'dine-in', null, { ...nobody, tipCents: 0 }],
  ['nothing of a pickup', 'Pickup', null, { ...nobody, tipCents: 0 }],
  ['who gets a delivery', 'delivery', null, { ...guest, tipCents: 0 }],
  ['all of an order that was taken back', 'Pickup', 41, { ...guest, tipCents: 300 }],
])('keeps %s once the last dish is taken out', async (_, orderType, restored, expected) => {
  useCartStore.setState({ ...guest, cartItems: [], orderType, tableNumber: '7', tipCents: 300 });
  useCartStore.getState().addToCart(line.product, [], '', 2);
  useOrderStore.getState().setRestoredOrderId(restored);
  const { cartItems, decreaseQuantity } = useCartStore.getState();
  const takeOneOff = () => takeOut(() => decreaseQuantity(cartItems[0].id));
  await takeOneOff();
  expect(useCartStore.getState()).toMatchObject({ ...guest, tipCents: 300 });
  await takeOneOff();
  expect(useCartStore.getState()).toMatchObject({ ...expected, orderType, tableNumber: '7' });
});

it('leaves an unreadable order for another try', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  await storage.setItem(RESUME_ORDER_KEY, '{');
  await resumeSavedOrderFromStorage();
  expect(useToastStore.getState().toast?.text).toMatch(/Failed to load/);
  expect(await storage.getItem(RESUME_ORDER_KEY)).toBe('{');
  expect(useCartStore.getState().isLoadingResumeOrder).toBe(false);
});
