import { useEffect } from 'react';
import { useTerminal } from '../../../app/context/TerminalContext';
import { serializeSavedItems } from '../../../app/services/orders/lines';
import { toCents } from '../../../app/shared/formatters';
import { buildReaderDisplayCart, type ReaderCart } from '../../../services/terminal/readerRules';
import type { CurrentOrder } from './useOrder';

const SETTLED_MS = 250;

export const toReaderCart = (order: CurrentOrder): ReaderCart | null =>
  order.cartItems.length === 0
    ? null
    : {
        items: serializeSavedItems(order.cartItems, order.getToppingById, order.getLineTotal),
        taxCents: order.salesTaxCents,
        deliveryFeeCents: order.deliveryFeeCents,
        serviceFeeCents: toCents(order.serviceFee),
        totalCents: order.totalCents,
      };

/** Shows the guest the order on the card reader's screen, except while a payment has that screen. */
export function useReaderScreen(order: CurrentOrder, isPaying: boolean): void {
  const { connectionStatus, hasReaderScreen, setReaderDisplay, clearReaderDisplay } = useTerminal();
  const isShown = connectionStatus === 'connected' && hasReaderScreen && !isPaying;
  const cart = isShown ? toReaderCart(order) : null;
  // As a text, so that only what the guest would see differently is sent.
  const display = cart && JSON.stringify(buildReaderDisplayCart(cart));

  useEffect(() => {
    if (!isShown) return undefined;
    const timer = setTimeout(() => {
      const update = display ? setReaderDisplay(JSON.parse(display)) : clearReaderDisplay();
      void update.catch(() => {});
    }, SETTLED_MS);
    return () => clearTimeout(timer);
  }, [isShown, display, setReaderDisplay, clearReaderDisplay]);
}
