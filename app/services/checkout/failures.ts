import type { TranslationKey } from '../../../locales/types';
import { at } from '../../shared/fields';
import { clauseOf, sentenceOf } from '../failure';
import { takeUpChange } from './changedOrder';
import type { FlowHost } from './flow';
import { showCartAlert } from './notices';
import { OrderChangedError } from './orderErrors';

/** The backend has looked at it and said no. It will say so again, and why. */
function isRefused(error: unknown): boolean {
  const status = Number(at(error, 'status'));
  return status >= 400 && status < 500 && status !== 408 && status !== 429;
}

/** Says why the backend didn't take the cart's order. One that others have changed goes on with their dishes, too. */
export function tellFailure(
  error: unknown,
  t: FlowHost['t'],
  title: TranslationKey,
  /** With the advice to try again. */
  text: TranslationKey,
): void {
  if (error instanceof OrderChangedError) takeUpChange(error);
  else if (isRefused(error)) showCartAlert(t(title), sentenceOf(error, t));
  else showCartAlert(t(title), t(text, { error: clauseOf(error, t) }));
}
