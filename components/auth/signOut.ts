import { translate } from '../../app/i18n/translate';
import { CART_STORAGE_KEY } from '../../app/store/cart/store';
import { useCartStore } from '../../app/store/useCartStore';
import { useOfflineStore } from '../../app/store/useOfflineStore';
import { showNativeAlert } from '../../platform/alert';
import { storage } from '../../platform/storage';

type SignOut = () => Promise<void>;

/** Signs out; when orders still wait for the network, only after the user has agreed. They stay on the device. */
export function askAndSignOut(signOut: SignOut): void {
  const count = useOfflineStore.getState().syncQueue.length;
  if (count === 0) {
    void performSignOut(signOut);
    return;
  }
  showNativeAlert(
    translate('auth.enterBusiness.pendingOrdersTitle'),
    translate('auth.enterBusiness.pendingOrdersNativeConfirm', { count }),
    [
      { text: translate('common.cancel'), style: 'cancel' },
      {
        text: translate('auth.enterBusiness.signOut'),
        style: 'destructive',
        onPress: () => void performSignOut(signOut),
      },
    ],
  );
}

async function performSignOut(signOut: SignOut): Promise<void> {
  await emptyCart().catch(() => {});
  await signOut();
}

export async function emptyCart(): Promise<void> {
  useCartStore.getState().clearCart();
  await storage.removeItem(CART_STORAGE_KEY);
}
