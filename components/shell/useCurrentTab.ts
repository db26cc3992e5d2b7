import { useSegments } from 'expo-router';

/** The name of the tab that is shown. */
export function useCurrentTab(): string {
  const segments: string[] = useSegments();
  return segments.at(-1) || 'pos';
}
