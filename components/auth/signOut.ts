import { translate } from '../../app/i18n/translate';
import { CART_STORAGE_KEY, useCartStore } from '../../app/store/cart/store';
import { openAfter } from '../../app/store/openAfter';
import { showNativeAlert } from '../../platform/alert';
import { storage } from '../../platform/storage';
import { sendWaitingWork } from './waitingWork';

type SignOut = () => Promise<void>;

/** Signs out; when something could not be sent, only after the user has agreed. It stays on the device. */
export async function askAndSignOut(signOut: SignOut): Promise<void> {
  await openAfter(sendWaitingWork(), (waiting) =>
    waiting === null ? performSignOut(signOut) : askAbout(waiting, signOut),
  );
}

function askAbout(waiting: string, signOut: SignOut): void {
  showNativeAlert(translate('signOut.waitingTitle'), waiting, [
    { text: translate('common.cancel'), style: 'cancel' },
    {
      text: translate('auth.enterBusiness.signOut'),
      style: 'destructive',
      onPress: () => void performSignOut(signOut),
    },
  ]);
}

export async function performSignOut(signOut: SignOut): Promise<void> {
  await emptyCart().catch(() => {});
  await signOut();
}

export async function emptyCart(): Promise<void> {
  useCartStore.getState().clearCart();
  await storage.removeItem(CART_STORAGE_KEY);
}
