import type { DriverShift } from '../../app/data/types';
import { useI18n } from '../../app/i18n/I18nContext';
import { formatUsDateTime } from '../../app/utils/money';
import type { PrintJobRecord } from '../../services/print/types';
import { PrintJobDialog } from '../printing/printJob/PrintJobDialog';
import { Button } from '../ui/Button';
import { useIsRunning } from './actions/change';
import { printDriverRapportFlow } from './actions/printing';

interface DriverRapportPreviewModalProps {
  job: PrintJobRecord;
  /** Whose statement it is. */
  shift: DriverShift;
  onClose: () => void;
}

/** The statement that was printed last, also when the printer couldn't be reached. */
export function DriverRapportPreviewModal({ job, shift, onClose }: DriverRapportPreviewModalProps) {
  const { t } = useI18n();
  const isPrinting = useIsRunning('printRapport', shift.id);
  const { sentPhysical: isSent, timestamp, error } = job;
  return (
    <PrintJobDialog
      job={job}
      title={t('dispatch.rapportModal.title')}
      status={{
        title: t(`dispatch.rapportModal.${isSent ? 'sentStatus' : 'failedStatus'}`, {
          time: formatUsDateTime(timestamp),
        }),
        meta: t('dispatch.rapportModal.meta', {
          target: job.target || t('dispatch.rapportModal.notConfigured'),
          paperWidth: job.paperWidth,
          bytes: job.byteCount,
          transport: job.transportMode,
        }),
        reason: !isSent && error ? t('dispatch.rapportModal.reason', { error }) : null,
      }}
      onClose={onClose}
      testID="driver-rapport"
    >
      <Button
        label={t('dispatch.rapportModal.reprintBtn')}
        icon="print-outline"
        busy={isPrinting}
        onPress={() => void printDriverRapportFlow(shift)}
      />
    </PrintJobDialog>
  );
}
