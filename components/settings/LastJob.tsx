import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useI18n } from '../../app/i18n/I18nContext';
import { formatUsDateTime } from '../../app/utils/money';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import type { PrinterDesk } from './printerDesk';
import { AMBER, GREEN } from './tones';

/** What the printer was sent last from here, as text and byte by byte. */
export function LastJob({ desk }: { desk: PrinterDesk }) {
  const { t } = useI18n();
  const job = useStore(desk.store, ({ lastJob }) => lastJob);
  if (!job) return null;
  const isSent = job.sentPhysical;
  const title = { title: job.title, time: formatUsDateTime(job.timestamp) };
  const ownAddress = job.printerIP && `${job.printerIP}:${job.printerPort}`;
  return (
    <View style={[styles.panel, { borderColor: isSent ? Colors.border : AMBER.border }]}>
      <Text style={[styles.header, { color: isSent ? GREEN.strong : Colors.primary }]}>
        {isSent
          ? `✓ ${t('settings.printer.jobSentHeader', title)}`
          : `✕ ${t('settings.printer.jobFailedHeader', title)}`}
      </Text>
      <Text style={styles.small}>
        {t('settings.printer.jobMeta', {
          target: job.target || ownAddress || t('settings.stripe.notConfigured'),
          width: job.paperWidth || '80mm',
          bytes: job.byteCount,
          mode: job.transportMode || 'UNKNOWN',
        })}
      </Text>
      {!isSent && job.error ? (
        <Text style={styles.small}>{t('settings.printer.jobReason', { reason: job.error })}</Text>
      ) : null}
      <View style={styles.views}>
        <ScrollView style={styles.view}>
          <Text selectable style={styles.print}>
            {job.plainTextPreview}
          </Text>
        </ScrollView>
        <ScrollView style={styles.view}>
          <Text style={styles.small}>{t('settings.printer.rawHexHeading')}</Text>
          <Text selectable style={styles.print}>
            {job.hexDump}
          </Text>
        </ScrollView>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { gap: Spacing.xs, padding: Spacing.md - 4, borderWidth: 1, borderRadius: BorderRadius.lg },
  header: { fontSize: FontSizes.sm, fontWeight: '700' },
  small: { fontSize: 13, color: Colors.gray600 },
  views: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm, marginTop: Spacing.xs },
  view: {
    minWidth: 300,
    maxHeight: 220,
    flex: 1,
    padding: Spacing.sm + 2,
    borderRadius: BorderRadius.md,
    backgroundColor: Colors.gray50,
  },
  print: { fontFamily: 'monospace', fontSize: FontSizes.xs, lineHeight: 17, color: Colors.gray800 },
});
