import { Slot } from 'expo-router';
import { StatusBar } from 'expo-status-bar';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Colors } from '../../components/theme';
import { ToastHost } from '../../components/toasts/ToastHost';
import { useIconFont } from '../../components/ui/iconFont';
import { NativeAlertHost } from '../../platform/alert';
import { useFirstRoute } from './useFirstRoute';
import { useOrderBook } from './useOrderBook';

/** The current screen, covered until it is clear that it is the right one. */
export function RootNavigator() {
  const isDecided = useFirstRoute();
  const hasIcons = useIconFont();
  useOrderBook();
  return (
    <View style={styles.root}>
      <StatusBar hidden />
      <Slot />
      {isDecided && hasIcons ? null : (
        <View style={styles.cover} testID="starting">
          <ActivityIndicator size="large" color={Colors.primary} />
        </View>
      )}
      <NativeAlertHost />
      <ToastHost />
    </View>
  );
}

const styles = StyleSheet.create({
  root: { flex: 1, backgroundColor: Colors.background },
  cover: {
    ...StyleSheet.absoluteFill,
    zIndex: 100,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: Colors.white,
  },
});
