import { translate } from '../../../app/i18n/translate';
import { showNativeAlert } from '../../../platform/alert';
import { showToast } from '../../toasts/toastStore';
import { type CardPayment, describeCard } from './cards';

export const tellStillOwed = (amount: string) =>
  showToast(
    'error',
    translate('payments.toasts.incompleteTitle'),
    translate('payments.toasts.stillOwe', { amount }),
  );

export const tellNothingPaid = () =>
  showToast('error', translate('payments.toasts.noPaymentTitle'), translate('payments.toasts.addAtLeastOne'));

export const tellNotReleased = () =>
  showToast('error', translate('payment.notReleasedTitle'), translate('payment.notReleasedText'));

export const tellCardFirst = () =>
  showToast('error', translate('payment.cardFirstTitle'), translate('payment.cardFirstText'));

/** Money matters that outlast the dialog stay on the screen until somebody has read them. */
const alertStaff = (title: string, message: string) =>
  showNativeAlert(title, message, [{ text: translate('common.ok') }]);

export function tellLeftHeld(cards: readonly CardPayment[], mayBePaid: boolean): void {
  const payments = cards.map(describeCard).join(', ');
  const text = translate('payment.leftHeldText', { payments });
  alertStaff(
    translate('payment.notReleasedTitle'),
    mayBePaid ? `${text} ${translate('payment.mayBePaidText')}` : text,
  );
}

export const tellAlreadyPaid = () =>
  alertStaff(translate('payment.alreadyPaidTitle'), translate('payment.alreadyPaidText'));
