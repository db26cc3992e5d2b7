import { useEffect, useRef, useState } from 'react';
import { useAlert } from '../../../app/context/AlertContext';
import type { Location } from '../../../app/data/types';
import { useI18n } from '../../../app/i18n/I18nContext';
import type { UserProfile } from '../../../app/providers/session/state';
import { useSession } from '../../../app/providers/SessionProvider';
import { useTenantScope } from '../../../app/providers/TenantScope';
import { explainStep } from '../signInFailure';
import { startAt } from '../startAt';
import { loadLocationsFlow, type LocationsAnswer } from './loadLocationsFlow';
import { selectLocationFlow } from './selectLocationFlow';

/** Loads the locations once and makes one of them the place of work. */
export function useLocationChoice() {
  const { t, formatRole } = useI18n();
  const { showAlert } = useAlert();
  const { user, userProfile, setUserProfile, resolveUserBusinesses } = useSession();
  const { setActiveRestaurant } = useTenantScope();
  const [answer, setAnswer] = useState<LocationsAnswer | null>(null);
  const [selected, setSelected] = useState<Location | null>(null);
  const [isSwitching, setIsSwitching] = useState(false);

  const choose = async (location: Location, profile: UserProfile) => {
    setIsSwitching(true);
    try {
      await selectLocationFlow({ location, profile, setUserProfile, setActiveRestaurant });
    } catch (error) {
      console.warn('[SelectLocationScreen] The location could not be chosen:', error);
      setIsSwitching(false);
      const reason = explainStep(error, t, 'auth.selectLocation.selectLocationFailed');
      showAlert(t('common.error'), reason, { isDestructive: true });
    }
  };

  const load = async () => {
    if (!user) {
      startAt('/login');
      return;
    }
    const session = { userId: user.id, userProfile, setUserProfile, resolveUserBusinesses };
    const next = await loadLocationsFlow({ ...session, t, formatRole });
    if (next.kind === 'business') {
      startAt('/enter-business');
      return;
    }
    if (next.kind === 'problem') showAlert(next.title, next.message, { isDestructive: true });
    else {
      const [only] = next.locations;
      setSelected(next.locations.find(({ id }) => id === next.profile.location_id) ?? null);
      // Nothing to choose: the list is not even shown, unless this fails.
      if (only && next.locations.length === 1) await choose(only, next.profile);
    }
    setAnswer(next);
  };

  const isStarted = useRef(false);
  useEffect(() => {
    if (isStarted.current) return;
    isStarted.current = true;
    void load();
  });

  return {
    answer,
    selected,
    setSelected,
    isSwitching,
    confirm: () => {
      if (selected && answer?.kind === 'locations') void choose(selected, answer.profile);
    },
  };
}
