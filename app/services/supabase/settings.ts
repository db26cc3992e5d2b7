import { Platform } from 'react-native';

/** Public text that a local backend takes for an anonymous visitor. */
const LOCAL_ANON_KEY = 'local-anonymous-key';

export interface BackendSettings {
  url: string;
  anonKey: string;
}

/** Where the backend is. In a browser, it is the page's own address unless the build says otherwise. */
export function readBackendSettings(): BackendSettings {
  const onWeb = Platform.OS === 'web';
  // The bundler puts the values in place of these very expressions.
  const url = process.env.EXPO_PUBLIC_SUPABASE_URL || (onWeb && globalThis.location?.origin);
  const anonKey = process.env.EXPO_PUBLIC_SUPABASE_ANON_KEY || (onWeb && LOCAL_ANON_KEY);
  if (!url || !anonKey) {
    throw new Error(
      'The backend is not configured. Set EXPO_PUBLIC_SUPABASE_URL and EXPO_PUBLIC_SUPABASE_ANON_KEY before building the app.',
    );
  }
  return { url: url.replace(/\/+$/, ''), anonKey };
}
