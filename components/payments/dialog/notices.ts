import { translate } from '../../../app/i18n/translate';
import { alertStaff } from '../../../app/services/payments/notices';
import { showToast } from '../../../app/store/toasts';
import { type CardPayment, describeCard } from './cards';

const LONG_MS = 6000;

export const tellStillOwed = (amount: string) =>
  showToast(
    'error',
    translate('payments.toasts.incompleteTitle'),
    translate('payments.toasts.stillOwe', { amount }),
  );

/** Another register has made the order cheaper, or has sold part of it. */
export const tellTooMuch = (taken: string, owed: string) =>
  showToast(
    'error',
    translate('orderList.changedTitle'),
    translate('payment.tooMuchText', { taken, owed }),
    LONG_MS,
  );

export const tellNotReleased = () =>
  showToast('error', translate('payment.notReleasedTitle'), translate('payment.notReleasedText'));

export const tellCardFirst = () =>
  showToast('error', translate('payment.cardFirstTitle'), translate('payment.cardFirstText'));

export function tellLeftHeld(cards: readonly CardPayment[], mayBePaid: boolean): void {
  const payments = cards.map(describeCard).join(', ');
  const text = translate('payment.leftHeldText', { payments });
  alertStaff(
    translate('payment.notReleasedTitle'),
    mayBePaid ? `${text} ${translate('payment.mayBePaidText')}` : text,
  );
}
