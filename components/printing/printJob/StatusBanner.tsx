import { StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { formatUsDateTime } from '../../../app/utils/money';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { OUTCOME_LOOKS, outcomeOf, type PreviewedJob } from './outcome';

/** Whether the job reached the printer, where it went, and why not. */
export function StatusBanner({ job, paperWidth }: { job: PreviewedJob; paperWidth: string }) {
  const { t } = useI18n();
  const outcome = outcomeOf(job);
  const { color, background, edge } = OUTCOME_LOOKS[outcome];
  const time = formatUsDateTime(job.timestamp);
  const titles = {
    sent: () => t('reports.thermalPreview.sentStatus', { time }),
    preview: () => t('reports.thermalPreview.previewTitle'),
    notPrinted: () => t('reports.thermalPreview.notPrintedStatus', { time }),
  };
  const meta =
    outcome === 'preview'
      ? t('reports.thermalPreview.previewMeta', {
          paperWidth,
          target: job.target || t('reports.toasts.printerNotConfigured'),
        })
      : t('reports.thermalPreview.jobMeta', {
          target: job.target || t('reports.audit.notConfigured'),
          paperWidth,
          bytes: job.byteCount ?? 0,
        });
  return (
    <View style={[styles.banner, { backgroundColor: background, borderColor: edge }]}>
      <Text style={[styles.title, { color }]}>{titles[outcome]()}</Text>
      <Text style={styles.meta}>{meta}</Text>
      {outcome === 'notPrinted' && job.error ? (
        <Text style={[styles.reason, { color }]}>
          {t('reports.thermalPreview.reason', { error: job.error })}
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  banner: {
    gap: Spacing.xs,
    padding: Spacing.md - 4,
    borderWidth: 1,
    borderRadius: BorderRadius.lg,
  },
  title: { fontSize: FontSizes.sm, fontWeight: '700' },
  meta: { fontSize: FontSizes.sm, color: Colors.gray700 },
  reason: { fontSize: FontSizes.sm, fontWeight: '600' },
});
