import { lazy, Suspense, type ComponentType } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { Colors } from '../theme';

type LoadScreen = () => Promise<{ default: ComponentType }>;

const known = new Set<LoadScreen>();

/** A screen whose code is loaded when it is first shown, so that the app starts without it. */
export function lazyScreen(load: LoadScreen): ComponentType {
  known.add(load);
  const create = () =>
    lazy(() =>
      load().catch((error: unknown) => {
        // React remembers a failure for ever; the next attempt needs a component of its own.
        Screen = create();
        throw error;
      }),
    );
  let Screen = create();
  return function LazyScreen() {
    return (
      <Suspense fallback={<Waiting />}>
        <Screen />
      </Suspense>
    );
  };
}

/** Loads the rest once the first screen stands: when the network is gone, it is too late. */
export async function loadOtherScreens(): Promise<void> {
  for (const load of known) await load().catch(() => {});
}

function Waiting() {
  return (
    <View style={styles.waiting}>
      <ActivityIndicator size="large" color={Colors.primary} />
    </View>
  );
}

const styles = StyleSheet.create({
  waiting: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: Colors.background },
});
