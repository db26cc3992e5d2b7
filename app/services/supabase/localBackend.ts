import { Platform } from 'react-native';
import { configureLocalBackend } from '../../../platform/localBackend';
import { getFreshAccessToken } from './client';
import { readBackendSettings } from './settings';

/** Tells the browser's stand-ins for sockets, reader and card field where the backend is and who asks. */
export function lendLocalBackend(): void {
  if (Platform.OS !== 'web') return;
  configureLocalBackend({
    baseUrl: readBackendSettings().url,
    accessToken: () => getFreshAccessToken().catch(() => null),
  });
}
