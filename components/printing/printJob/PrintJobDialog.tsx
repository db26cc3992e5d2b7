import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { Colors, FontSizes, BorderRadius, Shadows, Spacing } from '../../theme';
import { AppModal } from '../../ui/AppModal';
import { Button } from '../../ui/Button';
import { DialogTitleBar } from '../../ui/DialogTitleBar';
import { HexDump } from './HexDump';
import { OUTCOME_LOOKS, outcomeOf, type PreviewedJob } from './outcome';
import { type JobStatus, StatusBanner } from './StatusBanner';

interface PrintJobDialogProps {
  job: PreviewedJob | null;
  title: string;
  subtitle?: string;
  status: JobStatus;
  onClose: () => void;
  /** Further buttons beside the one that closes. */
  children?: ReactNode;
  testID?: string;
}

/** What a print job put on the paper, and what became of it. */
export function PrintJobDialog(props: PrintJobDialogProps) {
  const { job, title, subtitle, status, onClose, children, testID } = props;
  const { t } = useI18n();
  const outcome = outcomeOf(job);
  const { icon, color, background } = OUTCOME_LOOKS[outcome];
  return (
    <AppModal visible onRequestClose={onClose} closesOnOutsideTap width={560} testID={testID}>
      <DialogTitleBar
        icon={icon}
        color={color}
        background={background}
        title={title}
        subtitle={subtitle}
        onClose={onClose}
      />
      {job ? (
        <ScrollView style={styles.body} contentContainerStyle={styles.content}>
          <StatusBanner outcome={outcome} status={status} />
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
        {children}
        <Button label={t('common.close')} look="secondary" onPress={onClose} style={styles.close} />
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
  footer: {
    flexDirection: 'row',
    gap: Spacing.sm,
    padding: Spacing.md,
    borderTopWidth: 1,
    borderTopColor: Colors.border,
  },
  close: { flexGrow: 1 },
});
