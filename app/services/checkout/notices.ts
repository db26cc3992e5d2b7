import { messageOf } from '../../shared/fields';
import { readNumber } from '../../shared/numbers';
import { hideToast, showToast, type ToastKind } from '../../store/toasts';
import { isNetworkError, isNoAnswer } from '../supabase/errors';
import type { FlowHost } from './flow';

const SHOWN_MS = 3000;

export function showCartAlert(title: string, text: string, kind: ToastKind = 'error'): void {
  // What became of an order is never a mere remark, which would wait for its turn.
  if (kind === 'info') hideToast();
  showToast(kind, title, text, SHOWN_MS);
}

/** 12.5 is "12.50". */
export function formatPrice(value: unknown): string {
  const price = readNumber(value);
  return Number.isFinite(price) ? price.toFixed(2) : '0.00';
}

/** Why something failed, for the end of a sentence. */
export function reasonOf(error: unknown, t: FlowHost['t']): string {
  if (isNetworkError(error)) return t('cart.noConnection');
  if (isNoAnswer(error)) return t('cart.noAnswer');
  return messageOf(error) || t('common.errors.unknownError');
}

/** The same where the text goes on with a full stop. */
export const clauseOf = (error: unknown, t: FlowHost['t']): string => reasonOf(error, t).replace(/\.$/, '');

export const asSentence = (text: string): string => text.charAt(0).toUpperCase() + text.slice(1);

/** The same in words that stand by themselves. */
export const sentenceOf = (error: unknown, t: FlowHost['t']): string => asSentence(reasonOf(error, t));
