import * as Updates from 'expo-updates';
import type * as Base from './updates';

const idOf = (manifest: object | undefined): string | null =>
  manifest && 'id' in manifest && typeof manifest.id === 'string' ? manifest.id : null;

export const bundleUpdates: Base.BundleUpdates | null = {
  isEnabled: Updates.isEnabled,
  runtimeVersion: Updates.runtimeVersion,
  updateId: Updates.updateId,
  channel: Updates.channel,
  isEmbeddedLaunch: Updates.isEmbeddedLaunch,
  async check() {
    const { isAvailable, manifest } = await Updates.checkForUpdateAsync();
    return { isAvailable, manifestId: idOf(manifest) };
  },
  async fetch() {
    const { isNew, manifest } = await Updates.fetchUpdateAsync();
    return { isNew, manifestId: idOf(manifest) };
  },
  reload: () => Updates.reloadAsync(),
};
