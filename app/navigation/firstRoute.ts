export interface StartSituation {
  isSignedIn: boolean;
  /** The route shown now, its segments joined by a slash. */
  path: string;
  hasLocation: boolean;
}

export const isSignInPage = (path: string): boolean => path === 'login' || path === 'verify-otp';

/** What the first route of a launch takes: nothing, the sign-in, or a look at what the user may open. */
export function planFirstRoute({
  isSignedIn,
  path,
  hasLocation,
}: StartSituation): 'stay' | 'sign-in' | 'ask' {
  if (!isSignedIn) return isSignInPage(path) ? 'stay' : 'sign-in';
  return hasLocation && path.startsWith('(tabs)') ? 'stay' : 'ask';
}
