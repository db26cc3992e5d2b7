import { router } from 'expo-router';
import type { TabName } from '../../shell/tabs';

export function showTab(tab: TabName): void {
  try {
    router.replace(`/(tabs)/${tab}`);
  } catch {
    // The training goes on without the screen, or ends where it is.
  }
}
