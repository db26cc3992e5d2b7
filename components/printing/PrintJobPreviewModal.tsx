import { type I18nContextValue, useI18n } from '../../app/i18n/I18nContext';
import { formatUsDateTime } from '../../app/utils/money';
import { outcomeOf, type PreviewedJob } from './printJob/outcome';
import { PrintJobDialog } from './printJob/PrintJobDialog';
import type { JobStatus } from './printJob/StatusBanner';

interface ThermalPrintPreviewModalProps {
  visible: boolean;
  job: PreviewedJob | null;
  /** Heading of a job without a title of its own. */
  title?: string;
  onClose: () => void;
}

function statusOf(job: PreviewedJob | null, paperWidth: string, t: I18nContextValue['t']): JobStatus {
  const time = formatUsDateTime(job?.timestamp);
  const outcome = outcomeOf(job);
  if (outcome === 'preview') {
    const target = job?.target || t('reports.toasts.printerNotConfigured');
    return {
      title: t('reports.thermalPreview.previewTitle'),
      meta: t('reports.thermalPreview.previewMeta', { paperWidth, target }),
    };
  }
  const target = job?.target || t('reports.audit.notConfigured');
  const isSent = outcome === 'sent';
  return {
    title: t(`reports.thermalPreview.${isSent ? 'sentStatus' : 'notPrintedStatus'}`, { time }),
    meta: t('reports.thermalPreview.jobMeta', { target, paperWidth, bytes: job?.byteCount ?? 0 }),
    reason: !isSent && job?.error ? t('reports.thermalPreview.reason', { error: job.error }) : null,
  };
}

/** Shows what a print job put on the paper and whether it got there. It never prints. */
export function ThermalPrintPreviewModal({
  visible,
  job,
  title = '',
  onClose,
}: ThermalPrintPreviewModalProps) {
  const { t } = useI18n();
  if (!visible) return null;
  const paperWidth = job?.paperWidth || '80mm';
  return (
    <PrintJobDialog
      job={job}
      title={job?.title || title || t('reports.thermalPreview.defaultTitle')}
      subtitle={t('reports.thermalPreview.subtitle', { paperWidth })}
      status={statusOf(job, paperWidth, t)}
      onClose={onClose}
      testID="print-job"
    />
  );
}
