import { translate } from '../../app/i18n/translate';
import { reasonOf } from '../../app/services/checkout/notices';
import { showToast } from '../../app/store/toasts';

/** Says that something failed, and why. */
export function tellFailure(title: string, error: unknown): void {
  const reason = reasonOf(error, translate);
  showToast('error', title, reason.charAt(0).toUpperCase() + reason.slice(1));
}
