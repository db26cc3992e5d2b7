import { countDishes, type Dishes, type PastLine } from '../../shared/dishes';
import { handoverOf, type HandoverSource } from './handover';
import type { CartTry, OrderKey, SeenOrder } from './types';

interface StoredOrder extends HandoverSource {
  id: number;
  items: readonly (PastLine & { id?: number | null })[];
}

export const toSeenOrder = (order: StoredOrder): SeenOrder => ({
  id: order.id,
  lineIds: order.items.map((line) => line.id ?? 0).toSorted((one, other) => one - other),
  dishes: countDishes(order.items),
  handover: handoverOf(order),
});

/** Of a cart that has asked the backend for nothing yet. */
export const UNTRIED: Omit<OrderKey, 'key'> = {
  restoredOrderId: null,
  seen: null,
  tried: [],
  number: 0,
  content: '',
  unanswered: {},
};

/** A stored key with what the app that has stored it didn't know yet. */
export const completeKey = (stored: OrderKey | null): OrderKey | null =>
  stored?.key ? { ...UNTRIED, ...stored } : null;

/** The next try, or the last one when its content comes again. */
export function withContent(orderKey: OrderKey, content: string, lines: readonly PastLine[]): OrderKey {
  const number = content === orderKey.content ? orderKey.number : orderKey.number + 1;
  const unanswered = { ...orderKey.unanswered, [number]: countDishes(lines) };
  return { ...orderKey, number, content, unanswered };
}

/** Once an answer has told how the order stands. The same content again changes what others have made of it since. */
export const withSeen = (orderKey: OrderKey, seen: SeenOrder): OrderKey => ({
  ...orderKey,
  seen,
  unanswered: {},
  content: '',
});

/** What the order had before others changed it. */
export const dishesBefore = ({ seen, unanswered }: CartTry, takenTry: number): Dishes =>
  unanswered[takenTry] ?? seen?.dishes ?? {};
