import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Shadows, Spacing } from '../theme';
import { AppModal } from '../ui/AppModal';
import { Button } from '../ui/Button';
import { DialogTitleBar } from '../ui/DialogTitleBar';
import { HexDump } from './printJob/HexDump';
import { OUTCOME_LOOKS, outcomeOf, type PreviewedJob } from './printJob/outcome';
import { StatusBanner } from './printJob/StatusBanner';

interface ThermalPrintPreviewModalProps {
  visible: boolean;
  job: PreviewedJob | null;
  /** Heading of a job without a title of its own. */
  title?: string;
  onClose: () => void;
}

/** Shows what a print job put on the paper and whether it got there. It never prints. */
export function ThermalPrintPreviewModal({
  visible,
  job,
  title = '',
  onClose,
}: ThermalPrintPreviewModalProps) {
  const { t } = useI18n();
  const { icon, color, background } = OUTCOME_LOOKS[outcomeOf(job)];
  const paperWidth = job?.paperWidth || '80mm';
  return (
    <AppModal visible={visible} onRequestClose={onClose} closesOnOutsideTap width={560} testID="print-job">
      <DialogTitleBar
        icon={icon}
        color={color}
        background={background}
        title={job?.title || title || t('reports.thermalPreview.defaultTitle')}
        subtitle={t('reports.thermalPreview.subtitle', { paperWidth })}
        onClose={onClose}
      />
      {job ? (
        <ScrollView style={styles.body} contentContainerStyle={styles.content}>
          <StatusBanner job={job} paperWidth={paperWidth} />
          <ScrollView horizontal style={styles.paper} contentContainerStyle={styles.print}>
            <Text selectable style={styles.printed}>
              {job.plainTextPreview?.trim()
                ? job.plainTextPreview
                : t('reports.thermalPreview.noPreviewContent')}
            </Text>
          </ScrollView>
          {job.hexDump ? <HexDump dump={job.hexDump} /> : null}
        </ScrollView>
      ) : null}
      <View style={styles.footer}>
        <Button label={t('common.close')} look="secondary" onPress={onClose} />
      </View>
    </AppModal>
  );
}

const styles = StyleSheet.create({
  body: { flexGrow: 0, flexShrink: 1, backgroundColor: Colors.gray100 },
  content: { gap: Spacing.md, padding: Spacing.md },
  paper: { ...Shadows.small, borderRadius: BorderRadius.sm, backgroundColor: '#FFFDF7' },
  // Centred while the paper is narrower than the dialog; wider lines scroll instead of breaking.
  print: { flexGrow: 1, justifyContent: 'center', padding: Spacing.lg },
  printed: { fontFamily: 'monospace', fontSize: FontSizes.sm, lineHeight: 20, color: Colors.gray900 },
  footer: { padding: Spacing.md, borderTopWidth: 1, borderTopColor: Colors.border },
});
