import type { ReactNode } from 'react';
import { useI18n } from '../../app/i18n';
import { EmptyState } from '../ui/EmptyState';
import { TABS, type TabName } from './tabs';

/** Stands for a tab whose screen is still to come. */
export function TabPlaceholder({ name, children }: { name: TabName; children?: ReactNode }) {
  const { t } = useI18n();
  const icon = TABS.find((tab) => tab.name === name)?.icon ?? 'apps-outline';
  return (
    <EmptyState icon={icon} title={t(`nav.tabs.${name}`)}>
      {children}
    </EmptyState>
  );
}
