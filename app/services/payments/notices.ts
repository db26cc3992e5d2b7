import { showNativeAlert } from '../../../platform/alert';
import { translate } from '../../i18n/translate';
import { showToast } from '../../store/toasts';

/** Money matters that outlast a dialog stay on the screen until somebody has read them. */
export const alertStaff = (title: string, message: string) =>
  showNativeAlert(title, message, [{ text: translate('common.ok') }]);

export const tellAlreadyPaid = () =>
  alertStaff(translate('payment.alreadyPaidTitle'), translate('payment.alreadyPaidText'));

export const tellReleasedLater = (amounts: readonly string[]) =>
  showToast('success', translate('payment.releasedLater', { payments: amounts.join(', ') }));
