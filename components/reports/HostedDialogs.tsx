import { useI18n } from '../../app/i18n/I18nContext';
import { useTenantScope } from '../../app/providers/TenantScope';
import { ThermalPrintPreviewModal } from '../printing/PrintJobPreviewModal';
import { ReceiptPreviewModal } from '../printing/ReceiptPreviewModal';
import CloseShiftModal from './CloseShiftModal';
import { setDeskState, useDeskState } from './desk/state';
import { CalendarDialog } from './period/CalendarDialog';

export function HostedDialogs() {
  const { t } = useI18n();
  const { activeRestaurant } = useTenantScope();
  const job = useDeskState((state) => state.printPreview);
  const order = useDeskState((state) => state.receiptOrder);
  return (
    <>
      <CalendarDialog />
      <ThermalPrintPreviewModal
        visible={job !== null}
        job={job}
        title={t('reports.audit.printPreviewFallback')}
        onClose={() => setDeskState({ printPreview: null })}
      />
      <ReceiptPreviewModal
        visible={order !== null}
        order={order}
        restaurant={activeRestaurant}
        showPrintButton={false}
        onClose={() => setDeskState({ receiptOrder: null })}
      />
      <CloseShiftModal />
    </>
  );
}
