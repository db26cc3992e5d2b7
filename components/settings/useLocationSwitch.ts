import { useState } from 'react';
import { useAlert } from '../../app/context/AlertContext';
import type { Location } from '../../app/data/types';
import { useI18n } from '../../app/i18n/I18nContext';
import { useSession } from '../../app/providers/SessionProvider';
import { useTenantScope } from '../../app/providers/TenantScope';
import { useCartStore } from '../../app/store/cart/store';
import { switchLocation } from '../auth/location/selectLocationFlow';
import { startAt } from '../auth/startAt';

/** Moves this register to another location, once a cart that would be lost was asked about. */
export function useLocationSwitch() {
  const { t } = useI18n();
  const { showAlert, hideAlert } = useAlert();
  const { user, userProfile, setUserProfile } = useSession();
  const { setActiveRestaurant } = useTenantScope();
  const [isSwitching, setIsSwitching] = useState(false);
  /** Waits for the answer about the cart. */
  const [pending, setPending] = useState<Location | null>(null);

  const apply = async (location: Location) => {
    setIsSwitching(true);
    const profile = userProfile ?? { user_id: user?.id ?? '' };
    try {
      await switchLocation({ location, profile, setUserProfile, setActiveRestaurant });
    } catch {
      setIsSwitching(false);
      showAlert(t('common.error'), t('auth.selectLocation.selectLocationFailed'), { isDestructive: true });
      return;
    }
    // The cover stays: what this page shows belongs to the location before.
    showAlert({
      title: t('settings.location.updatedTitle'),
      message: t('settings.location.updatedNativeMsg'),
      onConfirm: () => {
        hideAlert();
        startAt('/(tabs)/pos');
      },
    });
  };
  return {
    isSwitching,
    isAskingForCart: pending !== null,
    choose: (location: Location) => {
      if (useCartStore.getState().cartItems.length > 0) setPending(location);
      else void apply(location);
    },
    proceed: () => {
      setPending(null);
      if (pending) void apply(pending);
    },
    cancel: () => setPending(null),
  };
}
