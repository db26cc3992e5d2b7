import type { TranslationKey } from '../../../locales/types';
import { translate } from '../../i18n/translate';
import { readNumber } from '../../shared/numbers';
import { hideToast, showToast, type ToastKind } from '../../store/toasts';

const SHOWN_MS = 3000;

export function showCartAlert(title: string, text: string, kind: ToastKind = 'error'): void {
  // What became of an order is never a mere remark, which would wait for its turn.
  if (kind === 'info') hideToast();
  showToast(kind, title, text, SHOWN_MS);
}

/** What was done without a network. */
export const tellQueued = (text: TranslationKey): void =>
  showCartAlert(translate('pos.cart.savedOfflineTitle'), translate(text), 'info');

/** 12.5 is "12.50". */
export function formatPrice(value: unknown): string {
  const price = readNumber(value);
  return Number.isFinite(price) ? price.toFixed(2) : '0.00';
}
