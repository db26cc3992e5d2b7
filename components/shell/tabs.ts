import type { IconName } from '../ui/Button';

export type TabName = 'pos' | 'saved' | 'orders' | 'dispatch' | 'reports' | 'settings';

export interface Tab {
  name: TabName;
  icon: IconName;
}

export const TABS: readonly Tab[] = [
  { name: 'pos', icon: 'calculator-outline' },
  { name: 'saved', icon: 'bookmark-outline' },
  { name: 'orders', icon: 'receipt-outline' },
  { name: 'dispatch', icon: 'car-outline' },
  { name: 'reports', icon: 'bar-chart-outline' },
  { name: 'settings', icon: 'settings-outline' },
];
