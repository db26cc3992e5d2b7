import { router, useSegments } from 'expo-router';
import { ErrorBoundary } from '../../components/ErrorBoundary';
import { RootNavigator } from './RootNavigator';

const showRegister = () => router.replace('/(tabs)/pos');

// Made once, so that it isn't drawn anew with each route.
const navigator = <RootNavigator />;

/**
 * All screens, and a way on from one that could not be drawn. A tab is left for the menu, since it may be broken for
 * good. Behind a page of the sign-in there is nothing yet: it is tried again.
 */
export function Screens() {
  const isTab = useSegments()[0] === '(tabs)';
  return <ErrorBoundary onReset={isTab ? showRegister : undefined}>{navigator}</ErrorBoundary>;
}
