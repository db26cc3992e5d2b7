import { useEffect, useRef } from 'react';
import { useProducts } from '../../../app/context/ProductContext';
import { useI18n } from '../../../app/i18n';
import { useNetwork } from '../../../app/providers/NetworkProvider';
import { isNetworkError } from '../../../app/services/supabase/client';
import { Button } from '../../ui/Button';
import { EmptyState } from '../../ui/EmptyState';

/** In place of a menu that could not be loaded. Tries again by itself once the network is back. */
export function MenuUnavailable() {
  const { t } = useI18n();
  const { error, refreshData } = useProducts();
  const { isConnected } = useNetwork();
  const wasOffline = useRef(false);

  useEffect(() => {
    if (isConnected && wasOffline.current) refreshData();
    wasOffline.current = !isConnected;
  }, [isConnected, refreshData]);

  const text = isNetworkError(error) ? t('menu.offline') : (error ?? '');
  return (
    <EmptyState icon="cloud-offline-outline" title={t('pos.screen.errorLoadingData')} text={text}>
      <Button icon="refresh" label={t('common.retry')} onPress={refreshData} />
    </EmptyState>
  );
}
