import { showNativeAlert } from '../../../platform/alert';
import { translate } from '../../i18n/translate';
import { giveUpAwaited } from '../../store/openAfter';

/** Money matters that outlast a dialog stay on the screen until somebody has read them. */
export function alertStaff(title: string, message: string): void {
  // It may name cash to hand out, and what staff wait for would open over it.
  giveUpAwaited();
  showNativeAlert(title, message, [{ text: translate('common.ok') }]);
}

export const tellAlreadyPaid = (wasInCart = false) =>
  alertStaff(
    translate('payment.alreadyPaidTitle'),
    translate(wasInCart ? 'payment.cartPaidText' : 'payment.alreadyPaidText'),
  );

export const tellNotSettled = () =>
  alertStaff(translate('payment.notSettledTitle'), translate('payment.notSettledText'));

/** The guest may have read "Approved" and left. */
export const tellGivenBack = (amounts: readonly string[]) =>
  alertStaff(
    translate('payment.givenBackTitle'),
    translate('payment.givenBackText', { payments: amounts.join(', ') }),
  );
