import { useRootNavigationState, useRouter, useSegments, type Href } from 'expo-router';
import { useEffect, useState } from 'react';
import { useSession } from '../providers/SessionProvider';
import { useTenantScope } from '../providers/TenantScope';
import { planFirstRoute } from './firstRoute';

/**
 * Sends the user to the right first screen, once for each launch; true from then on. What the decision rests on may
 * change while it is being looked up. It is then made anew, or somebody would stand before an empty register.
 */
export function useFirstRoute(signInPage: Href = '/login'): boolean {
  const router = useRouter();
  const path = useSegments().join('/');
  const isNavigationReady = Boolean(useRootNavigationState()?.key);
  const { session, isReady, resolveAuthenticatedRoute } = useSession();
  const { activeRestaurant, isLoading } = useTenantScope();
  const hasLocation = Boolean(activeRestaurant?.id);
  // The index page is about to lead on, and would lead away from whatever is decided before.
  const canDecide = isNavigationReady && isReady && !isLoading && path !== '';
  const [isDecided, setIsDecided] = useState(false);

  useEffect(() => {
    if (!canDecide || isDecided) return undefined;
    let isOutdated = false;
    const decide = (route?: string) => {
      if (isOutdated) return;
      if (route && route !== path) router.replace(`/${route}` as Href);
      setIsDecided(true);
    };
    const plan = planFirstRoute({ isSignedIn: Boolean(session?.user), path, hasLocation });
    if (plan === 'stay') decide();
    else if (plan === 'sign-in') {
      router.replace(signInPage);
      decide();
    } else void resolveAuthenticatedRoute(session).then((route) => decide(route.replace(/^\//, '')));
    return () => {
      isOutdated = true;
    };
  }, [canDecide, isDecided, session, path, hasLocation, signInPage, resolveAuthenticatedRoute, router]);

  return isDecided;
}
