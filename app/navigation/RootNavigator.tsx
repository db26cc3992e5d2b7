import { type Href, Slot } from 'expo-router';
import { StatusBar } from 'expo-status-bar';
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { Colors } from '../../components/theme';
import { ToastHost } from '../../components/toasts/ToastHost';
import { AwaitedCover } from '../../components/ui/AwaitedCover';
import { useIconFont } from '../../components/ui/iconFont';
import { loadOtherScreens } from '../../components/ui/lazyScreen';
import { Loading } from '../../components/ui/Loading';
import { TapGuard } from '../../components/ui/TapGuard';
import { NativeAlertHost } from '../../platform/alert';
import { pages } from './pages';
import { useFirstRoute } from './useFirstRoute';
import { useNewBusinessDay } from './useNewBusinessDay';
import { useOrderBook } from './useOrderBook';

const START_IS_OVER_MS = 3000;

// Made once, so that it isn't drawn anew with what stands around it.
const screen = <Slot />;

interface RootNavigatorProps {
  /** Where somebody who isn't signed in begins; with the e-mail address when left out. */
  signInPage?: Href;
}

/** The current screen, covered until it is clear that it is the right one. */
export function RootNavigator({ signInPage }: RootNavigatorProps) {
  const isDecided = useFirstRoute(signInPage);
  const hasIcons = useIconFont();
  const isStarting = !isDecided || !hasIcons;
  useOrderBook(isStarting);
  useNewBusinessDay();
  useEffect(() => {
    if (isStarting) return undefined;
    const timer = setTimeout(() => {
      // Running a page's file tells which code belongs to it.
      for (const page of pages.keys()) pages(page);
      void loadOtherScreens();
    }, START_IS_OVER_MS);
    return () => clearTimeout(timer);
  }, [isStarting]);
  return (
    <TapGuard style={styles.root}>
      <StatusBar hidden />
      {screen}
      {isStarting ? (
        <View style={styles.cover} testID="starting">
          <Loading />
        </View>
      ) : null}
      <AwaitedCover />
      <NativeAlertHost />
      <ToastHost />
    </TapGuard>
  );
}

const styles = StyleSheet.create({
  root: { flex: 1, backgroundColor: Colors.background },
  cover: {
    ...StyleSheet.absoluteFill,
    zIndex: 100,
    backgroundColor: Colors.white,
  },
});
