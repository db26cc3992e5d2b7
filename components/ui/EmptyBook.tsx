import type { ReactNode } from 'react';
import { useI18n } from '../../app/i18n/I18nContext';
import { sentenceOf } from '../../app/services/failure';
import { useOrderStore } from '../../app/store/useOrderStore';
import { Button } from './Button';
import { EmptyState } from './EmptyState';
import { Loading } from './Loading';

interface EmptyBookProps {
  isRefreshing?: boolean;
  /** What stands there when no order is missing. */
  children: ReactNode;
}

/** In place of a list without orders: nobody should take those that haven't come for none. */
export function EmptyBook({ isRefreshing = false, children }: EmptyBookProps) {
  const { t } = useI18n();
  const { isLoading, error, orders, lastFetchDate, refreshOrders } = useOrderStore();
  // News of single orders may come before the list.
  const isKnown = orders.length > 0 && lastFetchDate !== null;
  if (!isKnown && isLoading && !isRefreshing) return <Loading text={t('orders.loading')} />;
  if (isKnown || !error) return children;
  return (
    <EmptyState icon="cloud-offline-outline" title={t('orderList.notLoaded')} text={sentenceOf(error, t)}>
      <Button label={t('common.retry')} icon="refresh" onPress={() => void refreshOrders()} />
    </EmptyState>
  );
}
