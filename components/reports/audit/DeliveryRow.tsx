import { memo } from 'react';
import { StyleSheet, Text } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { formatCents, formatOrderCode } from '../../../app/shared/formatters';
import { formatUsDateTime, formatUsTime } from '../../../app/utils/money';
import { DELIVERY_COMPLETION_SOURCE_META, getCompletionSourceLabel } from '../../../services/reportRules';
import type { DeliveryAuditRow } from '../../../services/reports/deliveryAudit';
import { Colors, FontSizes, Spacing } from '../../theme';
import { useDeskState } from '../desk/state';
import { PreviewAndPrint } from '../PreviewAndPrint';
import { Tag, TAG_LOOKS, type TagLook } from '../Tag';
import { previewAuditOrderFlow, printAuditOrderThermalFlow } from './auditActions';
import { LogRow } from './LogRow';

const LOOKS: Partial<Record<string, TagLook>> = DELIVERY_COMPLETION_SOURCE_META;

/** A delivery, how it ended, and its receipt once more. */
export const DeliveryRow = memo(function DeliveryRow({ row }: { row: DeliveryAuditRow }) {
  const { formatPaymentMethod, t } = useI18n();
  const { startDate, endDate } = useDeskState((state) => state.period.activeDateRange);
  // A time alone would leave open which of several days it was.
  const format = startDate < endDate ? formatUsDateTime : formatUsTime;
  const time = format(row.deliveredAt ?? row.assignedAt);
  return (
    <LogRow
      title={formatOrderCode(row.orderNumber ?? row.orderId)}
      tags={
        <>
          <Tag
            label={getCompletionSourceLabel(row.completionSource)}
            look={LOOKS[row.completionSource] ?? DELIVERY_COMPLETION_SOURCE_META.in_progress}
          />
          {row.hasCodDiscrepancy ? <Tag label={t('reports.audit.codShort')} look={TAG_LOOKS.red} /> : null}
        </>
      }
      details={[row.driverName, formatPaymentMethod(row.paymentMethod), time].join(' · ')}
    >
      <Text style={styles.total}>{formatCents(row.orderTotalCents)}</Text>
      {row.order || row.orderId ? <ReceiptButtons row={row} /> : null}
    </LogRow>
  );
});

function ReceiptButtons({ row }: { row: DeliveryAuditRow }) {
  const isLoading = useDeskState((state) => state.receiptLoadingId === row.id);
  return (
    <PreviewAndPrint
      isPreparing={isLoading}
      onPreview={() => void previewAuditOrderFlow(row)}
      onPrint={() => void printAuditOrderThermalFlow(row)}
    />
  );
}

const styles = StyleSheet.create({
  total: {
    marginRight: Spacing.sm,
    fontSize: FontSizes.md,
    fontWeight: '700',
    color: Colors.gray900,
    fontVariant: ['tabular-nums'],
  },
});
