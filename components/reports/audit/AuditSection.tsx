import { StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { formatCents } from '../../../app/shared/formatters';
import {
  DELIVERY_COMPLETION_SOURCE_META,
  DELIVERY_COMPLETION_SOURCES,
  getCompletionSourceLabel,
} from '../../../services/reportRules';
import type { DeliveryAuditReport } from '../../../services/reports/deliveryAudit';
import { Colors, FontSizes, Spacing } from '../../theme';
import { FilterTabs } from '../../ui/FilterTabs';
import { Card } from '../Card';
import { currentRecords, isFormer, setDeskState, useDeskState } from '../desk/state';
import { KeyFigures } from '../KeyFigures';
import { PreviewAndPrint } from '../PreviewAndPrint';
import { Toolbar } from '../Toolbar';
import { previewDeliveryAudit, printDeliveryAudit80mmFlow } from './auditActions';
import { DeliveryRow } from './DeliveryRow';
import { PrintLog } from './PrintLog';

const LISTED = 60;

/** The ways in which a delivery can have ended. */
const ENDINGS = [
  DELIVERY_COMPLETION_SOURCES.DRIVER_APP,
  DELIVERY_COMPLETION_SOURCES.POS_DRIVER_RETURN,
  DELIVERY_COMPLETION_SOURCES.POS_KDS_DONE,
  DELIVERY_COMPLETION_SOURCES.RETURNED_TO_QUEUE,
];

function AuditToolbar({ audit, label }: { audit?: DeliveryAuditReport; label?: string }) {
  const { t } = useI18n();
  const isBlocked = useDeskState((state) => currentRecords('audit', state) === null);
  const minutes = audit?.avgDeliveryMinutes;
  const figures = t('reports.audit.subheading', {
    avg: minutes == null ? '--' : t('reports.audit.avgMinutes', { minutes }),
    count: audit?.codDiscrepancyCount ?? 0,
  });
  return (
    <Toolbar title={t('reports.audit.heading')} subtitle={label ? `${label} · ${figures}` : figures}>
      <PreviewAndPrint
        printLabel={t('reports.audit.printAudit')}
        isMain
        disabled={isBlocked}
        onPreview={previewDeliveryAudit}
        onPrint={printDeliveryAudit80mmFlow}
      />
    </Toolbar>
  );
}

function Deliveries({ audit }: { audit: DeliveryAuditReport }) {
  const { t } = useI18n();
  const source = useDeskState((state) => state.auditSourceFilter);
  const rows = audit.rows.filter((row) => source === 'all' || row.completionSource === source);
  const sources: { key: string; label: string }[] = [
    { key: 'all', label: t('report.allDeliveries') },
    ...ENDINGS.map((key) => ({ key, label: getCompletionSourceLabel(key) })),
  ];
  return (
    <Card
      title={t('reports.audit.deliveriesHeading', { count: rows.length })}
      aside={
        <FilterTabs
          tabs={sources}
          chosen={source}
          onChoose={(auditSourceFilter) => setDeskState({ auditSourceFilter })}
        />
      }
    >
      {rows.length === 0 ? <Text style={styles.empty}>{t('reports.audit.noRecords')}</Text> : null}
      {rows.slice(0, LISTED).map((row) => (
        <DeliveryRow key={row.id} row={row} />
      ))}
    </Card>
  );
}

/** How the period's deliveries ended, and what this terminal printed. */
export function AuditSection() {
  const { t } = useI18n();
  const held = useDeskState((state) => state.shown.audit);
  const isOld = useDeskState((state) => isFormer(state, 'audit'));
  const isUpdating = useDeskState((state) => state.isUpdating);
  const audit = held?.records;
  return (
    <>
      <AuditToolbar audit={audit} label={held?.label} />
      {!audit && isUpdating ? (
        <Card>
          <Text style={styles.empty}>{t('reports.audit.loadingRecords')}</Text>
        </Card>
      ) : null}
      {audit ? (
        <View style={[styles.records, isOld ? styles.former : null]}>
          <KeyFigures
            figures={ENDINGS.map((source) => ({
              label: getCompletionSourceLabel(source),
              value: audit.countsBySource[source] ?? 0,
              hint: formatCents(audit.totalsBySourceCents[source] ?? 0),
              color: DELIVERY_COMPLETION_SOURCE_META[source].color,
            }))}
          />
          <Deliveries audit={audit} />
        </View>
      ) : null}
      <PrintLog />
    </>
  );
}

const styles = StyleSheet.create({
  records: { gap: Spacing.sm + 4 },
  former: { opacity: 0.45 },
  empty: { paddingVertical: Spacing.sm, fontSize: FontSizes.md, color: Colors.gray500 },
});
