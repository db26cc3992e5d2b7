import { sentenceOf } from '../../app/services/failure';
import { showToast } from '../../app/store/toasts';

/** Says that something failed, and why. */
export function tellFailure(title: string, error: unknown): void {
  showToast('error', title, sentenceOf(error));
}
