import { useProducts } from '../../../app/context/ProductContext';
import { useI18n } from '../../../app/i18n/I18nContext';
import { sentenceOf } from '../../../app/services/failure';
import { Button } from '../../ui/Button';
import { EmptyState } from '../../ui/EmptyState';

/** In place of a menu that could not be loaded. It is asked for until it comes; staff may want it sooner. */
export function MenuUnavailable() {
  const { t } = useI18n();
  const { error, refreshData } = useProducts();
  return (
    <EmptyState
      icon="cloud-offline-outline"
      title={t('pos.screen.errorLoadingData')}
      text={sentenceOf(error, t)}
    >
      <Button icon="refresh" label={t('common.retry')} onPress={refreshData} />
    </EmptyState>
  );
}
