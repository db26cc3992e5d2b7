import { useState } from 'react';
import { useI18n } from '../../app/i18n/I18nContext';
import { useTenantScope } from '../../app/providers/TenantScope';
import { useOrderStore } from '../../app/store/useOrderStore';
import { Button } from '../ui/Button';
import { lazyDialog } from '../ui/lazyScreen';

const DailyReportModal = lazyDialog(() => import('../reports/DailyReportModal'));

/** The day's sales so far. */
export function DailyReportButton() {
  const { t } = useI18n();
  const { activeRestaurant } = useTenantScope();
  const orders = useOrderStore((book) => book.orders);
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <Button
        label={t('orders.reportButton')}
        icon="bar-chart-outline"
        look="outline"
        size="small"
        disabled={!activeRestaurant}
        onPress={() => setIsOpen(true)}
      />
      {isOpen && activeRestaurant ? (
        <DailyReportModal
          visible
          orders={orders}
          restaurant={activeRestaurant}
          onClose={() => setIsOpen(false)}
        />
      ) : null}
    </>
  );
}
