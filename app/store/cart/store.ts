import { create } from 'zustand';
import { persist } from 'zustand/middleware';
import type { Id } from '../../data/types';
import { at, isRecord } from '../../shared/fields';
import { readNumber } from '../../shared/numbers';
import { registerResetOnScopeChange } from '../../utils/authStorage';
import { keepAsking } from '../../utils/keepAsking';
import { useOrderStore } from '../useOrderStore';
import { type CartContent, changeQuantity, contentOf, normalizeToppings, putSelection } from './lines';
import { completeKey } from './orderKey';
import { debouncedStorage, flushCartPersistKey } from './persistence';
import { type PastOrder, reorder } from './reorder';
import { type KnownTaxRates, type TaxPlace, findTaxRate } from './taxRate';
import type {
  CartCustomer,
  CartLine,
  CartProduct,
  OrderKey,
  OrderTiming,
  SeenOrder,
  ToppingSelection,
} from './types';

export const CART_STORAGE_KEY = 'pos-cart-storage';

interface OrderSettings {
  /** "Pickup", "dine-in" or "delivery" */
  orderType: string;
  tableNumber: string;
  selectedCustomer: CartCustomer | null;
  orderTiming: OrderTiming;
  fulfillmentTime: string | null;
  deliveryInstructions: string;
  /** What the guest of an order from elsewhere has promised already. */
  tipCents: number;
}

interface NumberedOrder {
  id: Id;
  /** What staff call it. */
  number?: Id | null;
  seen?: SeenOrder | null;
}

/** A parked order as the counter takes it back. */
export interface ResumedOrder {
  items?: CartLine[] | null;
  customer?: CartCustomer | null;
  type?: string | null;
  tableNumber?: string | null;
  orderTiming?: OrderTiming | null;
  fulfillmentTime?: string | null;
  deliveryInstructions?: string | null;
  tipCents?: number | null;
  order?: NumberedOrder | null;
}

interface CartActions {
  setEditingCartItemId: (lineId: string | null) => void;
  setIsLoadingResumeOrder: (isLoading: boolean) => void;
  setOrderType: (orderType: string) => void;
  setTableNumber: (tableNumber: string) => void;
  setSelectedCustomer: (customer: CartCustomer | null) => void;
  setOrderTiming: (timing: OrderTiming) => void;
  setFulfillmentTime: (time: string | null) => void;
  setDeliveryInstructions: (instructions: string) => void;
  fetchTaxRate: (place?: TaxPlace) => Promise<number>;
  loadOrderIntoCart: (order: PastOrder) => void;
  addToCart: (
    product: CartProduct,
    toppings?: readonly ToppingSelection[],
    instructions?: string,
    quantity?: number | string,
  ) => void;
  increaseQuantity: (lineId: string) => void;
  decreaseQuantity: (lineId: string) => void;
  removeItem: (lineId: string) => void;
  clearCart: () => void;
  loadResumedOrder: (order: ResumedOrder) => void;
}

export interface CartState extends CartContent, OrderSettings, CartActions {
  isLoadingResumeOrder: boolean;
  editingCartItemId: string | null;
  /** The one that the cart was taken back from last; the order book knows whether the cart still holds it. */
  resumedOrder: NumberedOrder | null;
  /** A fraction. */
  taxRate: number;
  taxLabel: string;
  knownTaxRates: KnownTaxRates;
  /** Null until something is done with the cart. */
  orderKey: OrderKey | null;
}

/** Whom the order is for, when, and their note. */
export const NO_GUEST = {
  selectedCustomer: null,
  orderTiming: 'asap',
  fulfillmentTime: null,
  deliveryInstructions: '',
} as const;

const NEW_ORDER: OrderSettings = { ...NO_GUEST, orderType: 'Pickup', tableNumber: '', tipCents: 0 };

const toPersisted = (state: CartState) => ({
  cartItems: state.cartItems,
  orderType: state.orderType,
  tableNumber: state.tableNumber,
  selectedCustomer: state.selectedCustomer,
  orderTiming: state.orderTiming,
  fulfillmentTime: state.fulfillmentTime,
  deliveryInstructions: state.deliveryInstructions,
  tipCents: state.tipCents,
  resumedOrder: state.resumedOrder,
  taxRate: state.taxRate,
  knownTaxRates: state.knownTaxRates,
  orderKey: state.orderKey,
});

const areLines = (stored: unknown) =>
  Array.isArray(stored) &&
  stored.every((line) => isRecord(at(line, 'product')) && Array.isArray(at(line, 'toppings')));

let taxRequests = 0;

let showStoredCartIsRead: () => void;
/** Resolves once the cart that the last run of the app left is in the store, or can't be read. */
export const storedCartIsRead = new Promise<void>((resolve) => (showStoredCartIsRead = resolve));

/** The order being taken at the counter: one for each device, kept through a restart. */
export const useCartStore = create<CartState>()(
  persist(
    (set, get) => {
      const setLines = (change: (lines: CartLine[]) => CartLine[]) =>
        set(({ cartItems, orderKey }) => {
          const lines = change(cartItems);
          // Whatever is added to an empty cart is another order, unless the cart was taken back from one.
          const isSameOrder = lines.length > 0 || orderKey?.restoredOrderId;
          return { ...contentOf(lines), orderKey: isSameOrder ? orderKey : null };
        });

      const replaceOrder = (lines: CartLine[], settings: Partial<CartState> = {}) => {
        set({ ...contentOf(lines), resumedOrder: null, tipCents: 0, ...settings, orderKey: null });
        // Should the app end in between, an order without a cart is forgotten; a cart without its order would be another one.
        if (lines.length === 0) void flushCartPersistKey(CART_STORAGE_KEY).catch(() => {});
        // Else charging the new content would rewrite and pay the order that the former one was resumed from.
        useOrderStore.getState().forgetRestoredOrders();
      };
      return {
        ...contentOf([]),
        ...NEW_ORDER,
        isLoadingResumeOrder: false,
        editingCartItemId: null,
        resumedOrder: null,
        taxRate: 0.06,
        taxLabel: 'Sales Tax',
        knownTaxRates: {},
        orderKey: null,

        setEditingCartItemId: (editingCartItemId) => set({ editingCartItemId }),
        setIsLoadingResumeOrder: (isLoadingResumeOrder) => set({ isLoadingResumeOrder }),
        setOrderType: (orderType) => set({ orderType }),
        setTableNumber: (tableNumber) => set({ tableNumber }),
        setSelectedCustomer: (selectedCustomer) => set({ selectedCustomer }),
        setOrderTiming: (orderTiming) => set({ orderTiming }),
        setFulfillmentTime: (fulfillmentTime) => set({ fulfillmentTime }),
        setDeliveryInstructions: (deliveryInstructions) => set({ deliveryInstructions }),

        async fetchTaxRate(place) {
          const request = (taxRequests += 1);
          // With it come the rates to fall back on; written before, it would lose them.
          await storedCartIsRead;
          let taxRate = get().taxRate;
          await keepAsking(async () => {
            const { found, known, isCertain } = await findTaxRate(place, get().knownTaxRates);
            taxRate = found.taxRate;
            if (request !== taxRequests) return true;
            set({ ...found, knownTaxRates: known });
            return isCertain;
          });
          return taxRate;
        },

        // Who calls, how this order is to reach them, and which one it is has been settled by now.
        loadOrderIntoCart: (order) => setLines(() => reorder(order)),

        addToCart(product, toppings = [], instructions = '', quantity = 1) {
          const selection = {
            product,
            toppings: normalizeToppings(toppings),
            instructions,
            quantity: readNumber(quantity) || 1,
          };
          set(({ cartItems, editingCartItemId }) => ({
            ...contentOf(putSelection(cartItems, selection, editingCartItemId)),
            editingCartItemId: null,
          }));
        },

        increaseQuantity: (lineId) => setLines((lines) => changeQuantity(lines, lineId, 1)),
        decreaseQuantity: (lineId) => setLines((lines) => changeQuantity(lines, lineId, -1)),
        removeItem: (lineId) => setLines((lines) => lines.filter(({ id }) => id !== lineId)),

        clearCart: () => replaceOrder([], { ...NEW_ORDER, editingCartItemId: null }),

        loadResumedOrder: ({ items, customer, type, ...settings }) =>
          replaceOrder(items ?? [], {
            selectedCustomer: customer ?? null,
            orderType: type || 'Pickup',
            tableNumber: settings.tableNumber || '',
            orderTiming: settings.orderTiming || 'asap',
            fulfillmentTime: settings.fulfillmentTime || null,
            deliveryInstructions: settings.deliveryInstructions || '',
            tipCents: settings.tipCents ?? 0,
            resumedOrder: settings.order ?? null,
          }),
      };
    },
    {
      name: CART_STORAGE_KEY,
      storage: debouncedStorage<ReturnType<typeof toPersisted>>(),
      partialize: toPersisted,
      merge(stored, state) {
        const restored = Object.assign({}, state, stored);
        if (!areLines(restored.cartItems)) throw new Error('Its lines are damaged.');
        return {
          ...restored,
          ...contentOf(restored.cartItems),
          orderKey: completeKey(restored.orderKey),
        };
      },
      onRehydrateStorage: () => (_, error) => {
        showStoredCartIsRead();
        if (!error) return;
        console.warn('[useCartStore] The stored cart could not be read:', error);
        useOrderStore.getState().forgetRestoredOrders();
      },
    },
  ),
);

registerResetOnScopeChange(() => {
  taxRequests += 1;
  useCartStore.getState().clearCart();
});
