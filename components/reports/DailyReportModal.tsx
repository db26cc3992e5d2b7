import { ScrollView, StyleSheet, View } from 'react-native';
import type { Location } from '../../app/data/types';
import { useI18n } from '../../app/i18n/I18nContext';
import { sentenceOf } from '../../app/services/failure';
import type { OrderView } from '../../app/services/orders/types';
import { Colors, Spacing } from '../theme';
import { AppModal } from '../ui/AppModal';
import { Button } from '../ui/Button';
import { DialogFooter } from '../ui/DialogFooter';
import { DialogTitleBar } from '../ui/DialogTitleBar';
import { Loading } from '../ui/Loading';
import { Notice } from '../ui/Notice';
import { exportDailyReportXlsFlow, printDailyReportFlow } from './daily/dailyActions';
import { DailyFigures } from './daily/DailyFigures';
import { useDailyReport } from './daily/useDailyReport';

interface DailyReportModalProps {
  visible: boolean;
  onClose: () => void;
  /** The order book's; those of the present business day are reported. */
  orders: readonly OrderView[];
  restaurant: Location;
}

/** What the location has sold since the morning, for any tab to open. Each time it begins without figures. */
export default function DailyReportModal({ visible, ...props }: DailyReportModalProps) {
  return visible ? <DailyReport {...props} /> : null;
}

function DailyReport({ onClose, orders, restaurant }: Omit<DailyReportModalProps, 'visible'>) {
  const { t } = useI18n();
  const { report, error, retry } = useDailyReport(orders, restaurant);
  // Figures that are known to be old must not be signed.
  const isWhole = report !== null && error === null;
  return (
    <AppModal visible onRequestClose={onClose} width={960} cardStyle={styles.sheet} testID="daily-report">
      <DialogTitleBar
        icon="bar-chart-outline"
        title={t('reports.dailyModal.title')}
        subtitle={report?.dateLabel}
        onClose={onClose}
      />
      {error ? (
        <Notice tone="error" text={`${t('report.noPayments')} ${sentenceOf(error, t)}`} style={styles.notice}>
          <Button size="small" look="outline" icon="refresh" label={t('common.retry')} onPress={retry} />
        </Notice>
      ) : null}
      {report ? (
        <ScrollView style={styles.body} contentContainerStyle={styles.content}>
          <DailyFigures report={report.sales} />
        </ScrollView>
      ) : (
        <View style={styles.waiting}>
          {error ? null : <Loading text={t('reports.dailyModal.compiling')} textSize="lg" />}
        </View>
      )}
      {report ? (
        <DialogFooter>
          <Button
            label={t('reports.dailyModal.printReport')}
            icon="print-outline"
            disabled={!isWhole}
            onPress={() => void printDailyReportFlow(report, restaurant)}
          />
          <Button
            label={t('reports.dailyModal.exportXls')}
            icon="download-outline"
            look="outline"
            disabled={!isWhole}
            onPress={() => void exportDailyReportXlsFlow(report, restaurant)}
          />
        </DialogFooter>
      ) : null}
    </AppModal>
  );
}

const styles = StyleSheet.create({
  sheet: { height: '94%' },
  notice: { margin: Spacing.md, marginBottom: 0 },
  body: { flex: 1, backgroundColor: Colors.gray50 },
  content: { gap: Spacing.sm + 4, padding: Spacing.md },
  waiting: { flex: 1 },
});
