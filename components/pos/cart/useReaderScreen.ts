import { useEffect } from 'react';
import { useTerminal } from '../../../app/context/TerminalContext';
import type { CartOrder } from '../../../app/services/checkout/placing/cartOrder';
import { toCents } from '../../../app/shared/formatters';
import { buildReaderDisplayCart, type ReaderCart } from '../../../services/terminal/displayCart';

const SETTLED_MS = 250;

export const toReaderCart = (order: CartOrder): ReaderCart | null =>
  order.items.length === 0
    ? null
    : {
        items: order.items,
        taxCents: order.salesTaxCents,
        deliveryFeeCents: order.deliveryFeeCents,
        serviceFeeCents: toCents(order.serviceFee),
        totalCents: order.totalCents,
      };

/** Shows the guest the order on the card reader's screen, except while a payment has that screen. */
export function useReaderScreen(order: CartOrder, isPaying: boolean): void {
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
