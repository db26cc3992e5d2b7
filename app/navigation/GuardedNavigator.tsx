import { router, useNavigationContainerRef, type Href } from 'expo-router';
import { useState } from 'react';
import { ErrorBoundary } from '../../components/ErrorBoundary';
import { isSignInPage } from './firstRoute';
import { RootNavigator } from './RootNavigator';

const showRegister = () => router.replace('/(tabs)/pos');

/** The current screen or, when it could not be drawn, the way back to it. */
export function GuardedNavigator() {
  const navigation = useNavigationContainerRef();
  const [signInPage, setSignInPage] = useState<Href>();
  // The router forgets where it was as soon as nothing is shown any more.
  const remember = (page: { name: string; params?: Record<string, string> } | undefined) => {
    if (page && isSignInPage(page.name)) setSignInPage({ pathname: `/${page.name}`, params: page.params });
  };
  return (
    <ErrorBoundary onError={() => remember(navigation.getCurrentRoute())} onReset={showRegister}>
      <RootNavigator signInPage={signInPage} />
    </ErrorBoundary>
  );
}
