import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';

/** Keeps the screen on until the tag is released. Rejects where the device refuses. */
export function holdScreenAwake(tag: string): Promise<void> {
  return activateKeepAwakeAsync(tag);
}

/** Rejects when the tag isn't held. */
export function releaseScreen(tag: string): Promise<void> {
  return deactivateKeepAwake(tag);
}
