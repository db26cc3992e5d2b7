/*
 * Drives the shared cart store through its actions and checks the lines, totals, stored text, tax
 * rate and order key that come out. Each test starts with an emptied cart on fake timers, so
 * delayed writes and repeated look-ups happen only when a test moves the clock. Restarts are
 * played by putting a text under 'pos-cart-storage' and calling rehydrate(), or by loading the
 * modules anew. The order store takes part where the cart was resumed from an order, since the
 * link to that order has to live and end with the cart.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import * as reportsRepo from '../../data/reportsRepo';
import { orderKeyOf } from '../services/checkout/keys';
import { claimOrderKey, keyOfCart } from '../services/checkout/placing/orderKey';
import { resetScopeCaches } from '../utils/authStorage';
import { useCartStore } from './cart/store';
import { calculateCartTotals } from './cart/totals';
import { useOrderStore } from './useOrderStore';

// vi.mock is hoisted above the imports, so the factory has to fetch its replacement with a dynamic
// import.
vi.mock('../services/supabase/client', async () => (await import('../data/testing')).recordingClient);

const SOUP = { id: 12, name: 'Soup', price: 5 };
const TEA = { id: 13, name: 'Tea', price: 2.5 };
const cheese = { id: 1, name: 'Cheese', price: 0.75 };
/**
 * Bacon carries its price in cents and Cheese as an amount, so both forms of an option go through
 * the store.
 */
const bacon = { id: 2, name: 'Bacon', price_cents: 150 };

const cart = () => useCartStore.getState();
/**
 * Ids keep their type here, so a line for 12 and one for '12' can be told apart.
 */
const lines = () => cart().cartItems.map(({ product, quantity }) => [product.id, quantity]);
/**
 * The stored text wraps the cart as { state, version }. With nothing stored, 'null' is parsed and
 * the result is undefined instead of an exception.
 */
const readStored = async () => JSON.parse((await AsyncStorage.getItem('pos-cart-storage')) ?? 'null')?.state;

beforeEach(() => {
  vi.useFakeTimers();
  // The store is one object for the whole test run of this module, so what the test before left in
  // the cart has to be emptied by hand.
  cart().clearCart();
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

describe('a tapped product', () => {
  it('joins the line with the same price, options and note, in whatever order they were chosen', () => {
    cart().addToCart(SOUP, [cheese, bacon], 'hot');
    // The quantity arrives as text and must be added as a number: 1 + 3 gives the 4 of the first
    // line, not '13'.
    cart().addToCart(SOUP, [bacon, cheese], 'hot', '3');
    cart().addToCart(SOUP, [bacon, cheese], 'cold');
    cart().addToCart(SOUP, [cheese, cheese], 'hot');
    cart().addToCart(SOUP, [cheese, { ...bacon, quantity: 2 }], 'hot');
    // An id given as text makes a line of its own, and a quantity of 0 still adds one unit.
    cart().addToCart({ ...SOUP, id: '12' }, [cheese, bacon], 'hot', 0);
    cart().addToCart({ ...SOUP, price: 6 }, [cheese, bacon], 'hot');
    expect(lines()).toEqual([
      [12, 4],
      [12, 1],
      [12, 1],
      [12, 1],
      ['12', 1],
      [12, 1],
    ]);
    // Object keys are texts, so 12 and '12' share one count: 4 + 1 + 1 + 1 + 1 + 1 = 9.
    expect(cart().cartQtyByProductId).toEqual({ 12: 9 });
  });

  it('replaces the edited line, or merges it into its twin', () => {
    cart().addToCart(SOUP, [], '', 2);
    cart().addToCart(TEA);
    const [soup, tea] = cart().cartItems;
    cart().setEditingCartItemId(soup.id);
    // During an edit the quantity is set, not added: 3, not 2 + 3 = 5. The line keeps its id and
    // place, and the option's 0.75 is held as 75 cents.
    cart().addToCart(SOUP, [cheese], '', 3);
    expect(cart().cartItems[0]).toMatchObject({ id: soup.id, quantity: 3, toppings: [{ price_cents: 75 }] });

    cart().setEditingCartItemId(soup.id);
    // The edited soup now equals the tea line, so it is folded into that one and the tea's id
    // survives. The count is 1 + 1 = 2, as the soup's former 3 units are replaced by the one just
    // added.
    cart().addToCart(TEA);
    expect(cart().cartItems).toMatchObject([{ id: tea.id, quantity: 2 }]);
    expect(cart().editingCartItemId).toBeNull();
  });

  it('is added when the edited line was removed meanwhile', () => {
    // No line has this id. The product must then become a new line, or the tap would be lost.
    cart().setEditingCartItemId('gone');
    cart().addToCart(TEA);
    expect(lines()).toEqual([[13, 1]]);
  });

  it('counts for its variable item too, until its last unit is taken off', () => {
    cart().addToCart({ id: 31, parent: 30, name: 'Pizza large', price: 9 }, [], '', 2);
    // A variation counts under its own id and under its parent's, so two large pizzas show as 2 on
    // both 31 and 30.
    expect(cart().cartQtyByProductId).toEqual({ 30: 2, 31: 2 });
    const [{ id }] = cart().cartItems;
    cart().decreaseQuantity(id);
    cart().decreaseQuantity(id);
    expect(cart()).toMatchObject({ cartItems: [], cartQtyByProductId: {} });
  });
});

it('adds up options, tax and delivery; a rate above 1 is a percentage', () => {
  const toppings = [{ ...cheese, quantity: 2 }, '4_Lemon', '4_Unknown'];
  const line = { product: SOUP, toppings, quantity: 2 };
  // A text option is looked up by its whole text, and its price comes back as an amount, not in
  // cents.
  const lookup = (id: string) => (id === '4_Lemon' ? { name: 'Lemon', price: 0.5 } : null);
  const totals = {
    subTotalCents: 1400,
    salesTaxCents: 84,
    deliveryFeeCents: 300,
    totalCents: 1784,
    total: 17.84,
  };
  // One unit is 500 + 2 × 75 + 50 = 700 cents, two are 1400. Tax is 6% of that, 84, without the
  // delivery fee, and 1400 + 84 + 300 = 1784. The option that the look-up doesn't know adds
  // nothing.
  expect(calculateCartTotals([line], lookup, 0.06, 300)).toMatchObject(totals);
  expect(calculateCartTotals([line], lookup, 6, 300)).toMatchObject(totals);
  // Without a look-up the text options have no price: 2 × (500 + 150) = 1300.
  expect(calculateCartTotals([line])).toMatchObject({ subTotalCents: 1300 });
});

it('orders again the dishes that a customer had, with base prices and options apart, and nothing else', () => {
  const call = {
    orderType: 'delivery',
    selectedCustomer: { id: 5, addresses: [{ street: '2 Elm St' }] },
    deliveryInstructions: 'Gate 4',
    orderTiming: 'later' as const,
    fulfillmentTime: '2027-01-16T02:05:00Z',
  };
  useCartStore.setState(call);
  // Past orders hold cents, and their item price includes the options: 650 − 2 × 75 = 500, which
  // becomes the base price 5. A text such as 'Spicy' has no price to take off and is passed on as
  // it is.
  const modifiers = [{ id: 1, name: 'Cheese', price: 75, price_cents: 75, quantity: 2 }, 'Spicy'];
  const eatenHere = {
    fulfillmentType: 'dine-in',
    tableNumber: 1,
    customerAddress: '1 Pier Road',
    items: [
      { productId: 12, name: 'Soup', price: 650, quantity: 2, modifiers, instructions: 'hot' },
      { productId: 13, price: 0, item: { name: 'Tea', price: 250, imgs: ['tea.png'] } },
    ],
  };
  // Only dishes are taken from the old order. Customer, delivery and timing stay those of the
  // current call, and table 1 is not carried over. Tea shows the fallbacks: its own price is 0, so
  // the 250 of its item counts, a missing quantity means 1, and the first of its images is used.
  cart().loadOrderIntoCart(eatenHere);
  expect(cart()).toMatchObject({
    ...call,
    tableNumber: '',
    cartItems: [
      {
        product: { id: 12, price: 5 },
        quantity: 2,
        instructions: 'hot',
        toppings: [{ price: 0.75 }, 'Spicy'],
      },
      { product: { name: 'Tea', price: 2.5, image_url: 'tea.png' }, quantity: 1 },
    ],
  });
});

describe('the stored cart', () => {
  it('is written once for a burst of changes, and at once when it is emptied', async () => {
    // Lets a write that is still due from emptying the cart pass, so that the spy counts only what
    // follows.
    await vi.advanceTimersByTimeAsync(250);
    const write = vi.spyOn(AsyncStorage, 'setItem');
    cart().addToCart(SOUP);
    await vi.advanceTimersByTimeAsync(200);
    // The second change starts the wait of 250 ms anew: it comes at 200 ms, nothing is written by
    // 449 ms, and the single write at 450 ms holds both changes.
    cart().setTableNumber('7');
    await vi.advanceTimersByTimeAsync(249);
    expect(write).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1);
    expect(write).toHaveBeenCalledOnce();
    expect(await readStored()).toMatchObject({ tableNumber: '7', cartItems: [{ product: SOUP }] });
    // The clock isn't moved after this, so the emptied cart must reach the disk without the delay.
    cart().clearCart();
    expect(await readStored()).toMatchObject({ tableNumber: '', cartItems: [] });
  });

  it('comes back after a restart', async () => {
    const line = {
      id: 'a',
      product: SOUP,
      toppings: [],
      quantity: 2,
      instructions: '',
      specialInstructions: '',
    };
    const state = { cartItems: [line], orderType: 'dine-in', tableNumber: '7', taxRate: 0.08 };
    await AsyncStorage.setItem('pos-cart-storage', JSON.stringify({ state, version: 0 }));
    await useCartStore.persist.rehydrate();
    // The stored text has neither counts nor timing: the counts are rebuilt from the lines, and
    // the timing keeps the value that the store has without one.
    expect(cart()).toMatchObject({ ...state, cartQtyByProductId: { 12: 2 }, orderTiming: 'asap' });
  });

  it('is still the order that it was when an older app has left less of its key', async () => {
    const stored = { cartItems: [], orderKey: { key: 'pos_1', tried: [] } };
    await AsyncStorage.setItem('pos-cart-storage', JSON.stringify({ state: stored, version: 0 }));
    await useCartStore.persist.rehydrate();
    // Fields that the stored key lacks are filled in, while the key itself stays. A new key would
    // make the same order look like another one.
    expect(keyOfCart()).toMatchObject({ key: 'pos_1', number: 0, unanswered: {} });
  });
});

describe('the order that the cart was resumed from', () => {
  const restored = { restoredOrderId: 41, restoredOrderByScope: { '1:2': 41, '1:3': 40 } };
  beforeEach(() => {
    cart().addToCart(SOUP);
    useOrderStore.setState(restored);
  });

  async function startWith(text: string) {
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    await AsyncStorage.setItem('pos-cart-storage', text);
    // The line is taken off first, so that a soup found afterwards could only come from the text.
    // Removing it does not end the link by itself, as the test above shows, so the loss must come
    // from the restart.
    cart().removeItem(cart().cartItems[0].id);
    await useCartStore.persist.rehydrate();
  }

  it('is remembered without the last line, and with what its guest ordered before', async () => {
    const key = await claimOrderKey();
    cart().removeItem(cart().cartItems[0].id);
    cart().loadOrderIntoCart({ items: [{ productId: 13, price: 250 }] });
    expect(lines()).toEqual([[13, 1]]);
    expect(useOrderStore.getState()).toMatchObject(restored);
    // With a resumed order the key outlives the last line. Without one, taking off the last line
    // ends it, as the tests of the key below show.
    expect(await claimOrderKey()).toBe(key);
  });

  it.each<[string, () => unknown]>([
    ['another location', resetScopeCaches],
    ['another resumed order', () => cart().loadResumedOrder({})],
    ['an unreadable text', () => startWith('{')],
    ['a cart without lines', () => startWith('{"state":{"cartItems":null},"version":0}')],
    ['a cart whose lines are gone', () => startWith('{"state":{"cartItems":[null]},"version":0}')],
    [
      'a line without its options',
      () =>
        startWith('{"state":{"cartItems":[{"product":{"id":12},"toppings":null,"quantity":1}]},"version":0}'),
    ],
  ])('is forgotten for whatever location when %s takes its place', async (_, replace) => {
    await replace();
    expect(lines()).not.toContainEqual([12, 1]);
    expect(useOrderStore.getState()).toMatchObject({ restoredOrderId: null, restoredOrderByScope: {} });
  });
});

describe('the tax rate', () => {
  const store = { id: 9, address: { zip: '97301', state: 'NJ' } };
  const row = (percent: number) => ({ id: 1, state: 'NJ', zipcodes: ['97301'], rates: { default: percent } });
  const lookUp = () => vi.spyOn(reportsRepo, 'fetchTaxRowForLocation');

  it('is that of the latest look-up, whichever answers first', async () => {
    // Keeps the resolver of the first look-up, so the test can let it answer after the second.
    let answerLate: (found: ReturnType<typeof row>) => void = () => {};
    lookUp()
      .mockReturnValueOnce(new Promise((resolve) => (answerLate = resolve)))
      .mockResolvedValueOnce(row(8));
    const late = cart().fetchTaxRate(store);
    await cart().fetchTaxRate({ ...store, id: 10 });
    answerLate(row(5));
    // The late call still resolves with its own 5%, but it must not overwrite the 8% that the
    // newer call put in the store.
    expect(await late).toBe(0.05);
    expect(cart()).toMatchObject({ taxRate: 0.08, taxLabel: 'Sales Tax (8% NJ)' });
  });

  it('stays the one last found for the location while it can not be read', async () => {
    lookUp().mockResolvedValueOnce(row(8)).mockResolvedValue(undefined);
    await cart().fetchTaxRate(store);
    // For location 11 no rate was ever found, so the fallback for its state applies. Location 9
    // then gets back its own 8% and not this guess, and a rate that the location names itself
    // outranks both.
    expect(await cart().fetchTaxRate({ id: 11, address: { state: 'NJ' } })).toBe(0.06625);
    expect(await cart().fetchTaxRate(store)).toBe(0.08);
    expect(await cart().fetchTaxRate({ ...store, tax_rate: 7 })).toBe(0.07);
  });

  it('is at once the one that the location names itself', async () => {
    // This look-up never answers, so the call would hang if it waited for it.
    lookUp().mockReturnValue(new Promise(() => {}));
    expect(await cart().fetchTaxRate({ ...store, tax_rate: 7 })).toBe(0.07);
  });

  it('is the default when the look-up fails altogether', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    lookUp().mockRejectedValueOnce(new Error('broken'));
    // A rejected look-up ends at the plain 6%, whereas an undefined answer leads to the state's
    // rate. The id is used by no other tax test, so no rate found earlier for this location can
    // step in.
    await cart().fetchTaxRate({ ...store, id: 12 });
    expect(cart()).toMatchObject({ taxRate: 0.06, taxLabel: 'Sales Tax (6%)' });
  });

  it('is asked for again until it can be read, and no guess is remembered', async () => {
    lookUp().mockResolvedValueOnce(undefined).mockResolvedValueOnce(undefined).mockResolvedValue(row(8));
    expect(await cart().fetchTaxRate({ ...store, id: 13 })).toBe(0.06625);
    // Only a rate that was really read may be remembered, or a guess would later pass for the last
    // known rate.
    expect(cart().knownTaxRates).not.toHaveProperty('13');
    await vi.advanceTimersByTimeAsync(60_000);
    expect(cart().taxRate).toBe(0.08);
    // The third call is the first one that gets a row, and no fourth follows within the minute.
    expect(reportsRepo.fetchTaxRowForLocation).toHaveBeenCalledTimes(3);
  });

  it('is the last one at a start without a network, asked for before the stored cart is read', async () => {
    const knownTaxRates = { 9: { taxRate: 0.1, taxLabel: 'Sales Tax (10% NJ)' } };
    let read: (text: string) => void = () => {};
    // Fresh modules play the new start. The spies have to be set on the newly loaded storage and
    // repository, and before the store is imported, since the store imported at the top belongs to
    // the old modules.
    vi.resetModules();
    const { storage } = await import('../../platform/storage');
    vi.spyOn(storage, 'getItem').mockReturnValue(new Promise((resolve) => (read = resolve)));
    vi.spyOn(await import('../../data/reportsRepo'), 'fetchTaxRowForLocation').mockResolvedValue(undefined);
    const { useCartStore: restarted } = await import('./useCartStore');
    const rate = restarted.getState().fetchTaxRate(store);
    // The look-up has failed and the stored cart is still held back. The call has to go on
    // waiting, as the remembered 10% is only in that text.
    await vi.advanceTimersByTimeAsync(1000);
    read(JSON.stringify({ state: { cartItems: [], knownTaxRates }, version: 0 }));
    expect(await rate).toBe(0.1);
    expect(restarted.getState()).toMatchObject({ taxRate: 0.1, knownTaxRates });
  });
});

describe("the key of the cart's order", () => {
  const cash = (amount: number, received = amount) => ({ cashPayments: [{ amount, received }] });

  it('is on disk before the first request, and stays whatever is done with the cart', async () => {
    cart().addToCart(SOUP);
    const key = await claimOrderKey(cash(530));
    // The clock hasn't moved since the claim, so the key was written without the usual delay. A
    // crash after the request would otherwise leave an order whose key is lost.
    expect(await readStored()).toMatchObject({ cartItems: [{ product: SOUP }], orderKey: { key } });
    cart().increaseQuantity(cart().cartItems[0].id);
    const others = [await claimOrderKey(cash(1060)), await claimOrderKey()];
    // Cash of 530, cash of 1060 and no payment give three different keys, yet orderKeyOf leads the
    // later two back to the first, so they still count as one order.
    expect(new Set([key, ...others]).size).toBe(3);
    expect(others.map(orderKeyOf)).toEqual([key, key]);
    // What the guest hands over may be typed in anew.
    expect(await claimOrderKey(cash(530, 1000))).toBe(key);
  });

  it.each([
    ['emptied', () => cart().clearCart()],
    ['emptied dish by dish', () => cart().removeItem(cart().cartItems[0].id)],
  ])('ends with a cart that is %s', async (_, empty) => {
    cart().addToCart(SOUP);
    const key = await claimOrderKey();
    empty();
    cart().addToCart(SOUP);
    // Two keys may differ and still belong to one order, so the orders behind them are compared.
    expect(orderKeyOf(await claimOrderKey())).not.toBe(key);
  });

  it('holds also when the device is full', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    vi.spyOn(AsyncStorage, 'setItem').mockRejectedValue(new Error('full'));
    cart().addToCart(SOUP);
    // Every write is rejected here, so the key must be kept in memory and the failed write must
    // not fail the claim.
    expect(await claimOrderKey()).toBe(await claimOrderKey());
  });
});
