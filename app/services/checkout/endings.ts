import type { TranslationKey } from '../../../locales/types';
import { translate } from '../../i18n/translate';
import { at, messageOf } from '../../shared/fields';
import { useCartStore } from '../../store/cart/store';
import { getCurrentTenantScope } from '../../utils/authStorage';
import { clauseOf, sentenceOf } from '../failure';
import { alertStaff } from '../payments/notices';
import { isUnanswered } from '../supabase/errors';
import { takeUpChange } from './changedOrder';
import { showCartAlert } from './notices';
import type { CartOrder } from './placing/cartOrder';
import { leaveOrder } from './placing/leaveOrder';
import { NotStoredError, OrderChangedError, OrderEndedError } from './placing/orderErrors';

/** Makes room for the next guest, unless the location was left meanwhile, and its cart with it. */
export function startNextOrder({ scope }: CartOrder): void {
  if (scope.locationId === getCurrentTenantScope().locationId) useCartStore.getState().clearCart();
}

/** The order stands by now: what fails here must not look as if it didn't, or it would be entered once more. */
export function afterwards(...steps: (() => unknown)[]): void {
  for (const step of steps) {
    try {
      step();
    } catch (error) {
      console.warn('[checkout] A step after the order was recorded failed:', messageOf(error) || error);
    }
  }
}

/** Whoever was to take the order has looked at it and said no, and why. Trying again would lead to the same. */
function isFinal(error: unknown): boolean {
  if (error instanceof NotStoredError) return true;
  const status = Number(at(error, 'status'));
  return status >= 400 && status < 500 && status !== 408 && status !== 429;
}

/**
 * Says why the backend didn't take the cart's order. When others have changed it, the cart goes on with their dishes, too;
 * when it is over, with those that it can't take any more.
 */
export function tellOrderFailure(
  error: unknown,
  title: TranslationKey,
  /** With the advice to try again. */
  text: TranslationKey,
): void {
  if (error instanceof OrderChangedError) takeUpChange(error);
  else if (error instanceof OrderEndedError && error.lines.length > 0) leaveOrder(error);
  else if (isFinal(error)) showCartAlert(translate(title), sentenceOf(error));
  else showCartAlert(translate(title), translate(text, { error: clauseOf(error) }));
}

/** The same of a payment. Without an answer it may be booked, and by then nobody looks at a message that goes away. */
export function tellPaymentFailure(error: unknown, title: TranslationKey, text: TranslationKey): void {
  if (!isUnanswered(error)) {
    tellOrderFailure(error, title, text);
    return;
  }
  const action = translate('payments.processPayment');
  alertStaff(translate('orderList.noAnswerTitle'), translate('payment.maybeRecorded', { action }));
}
