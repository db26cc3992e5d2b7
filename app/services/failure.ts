import type { TranslationKey } from '../../locales/types';
import { translate, type Translate } from '../i18n/translate';
import { messageOf } from '../shared/fields';
import { showToast } from '../store/toasts';
import { EdgeFunctionError, isNetworkError, isNoAnswer } from './supabase/errors';

/** Why something failed. Kept as this, it reads in the language in which it is looked at. */
export class Failure {
  constructor(
    readonly kind: 'offline' | 'unanswered' | 'refused',
    /** What whoever refused it said, if anything. */
    readonly words = '',
  ) {}
}

export function failureOf(thrown: unknown): Failure {
  if (thrown instanceof Failure) return thrown;
  if (isNetworkError(thrown)) return new Failure('offline');
  const words = messageOf(thrown);
  // A function that breaks off says neither yes nor no.
  const isSilent = thrown instanceof EdgeFunctionError && !words;
  return isSilent || isNoAnswer(thrown) ? new Failure('unanswered') : new Failure('refused', words);
}

/** Why it failed, for the end of a sentence. */
export function reasonOf(
  thrown: unknown,
  t: Translate = translate,
  /** Where it was refused without a word. */
  otherwise: TranslationKey = 'common.errors.unknownError',
): string {
  const { kind, words } = failureOf(thrown);
  return kind === 'refused' ? words || t(otherwise) : t(`failure.${kind}`);
}

/** The same where the text goes on with a full stop. */
export const clauseOf = (thrown: unknown, t?: Translate): string => reasonOf(thrown, t).replace(/\.$/, '');

/** The same as a sentence of its own. */
export function sentenceOf(thrown: unknown, t?: Translate, otherwise?: TranslationKey): string {
  const reason = reasonOf(thrown, t, otherwise);
  const sentence = reason.charAt(0).toUpperCase() + reason.slice(1);
  return failureOf(thrown).kind === 'refused' ? sentence : `${sentence}.`;
}

/** Tells staff what failed, in the title, and why. */
export function tellFailure(title: string, thrown: unknown, otherwise?: TranslationKey): void {
  showToast('error', title, sentenceOf(thrown, translate, otherwise));
}
