import { router } from 'expo-router';
import type { AuthenticatedRoute } from '../../app/providers/session/authenticatedRoute';
import { hideToast } from '../../app/store/toasts';

/** Opens a screen as the only one: the device's back button must not lead a signed-in user back to the sign-in. */
export function startAt(route: AuthenticatedRoute): void {
  // What was said of the step before, such as a mistyped code, is no longer true.
  hideToast();
  if (router.canDismiss()) router.dismissAll();
  router.replace(route);
}
