import { StyleSheet, Text, View } from 'react-native';
import type { DriverShift } from '../../../app/data/types';
import { formatShortDay } from '../../../app/i18n/formatPattern';
import { useI18n } from '../../../app/i18n/I18nContext';
import { formatCents } from '../../../app/shared/formatters';
import { readWhole } from '../../../app/shared/numbers';
import { formatUsTime } from '../../../app/utils/money';
import {
  formatDirectionLabel,
  formatShiftStatusLabel,
  isPooled,
  shiftDriverName,
  shiftStateOf,
} from '../../../services/reports/shiftLabels';
import { Colors, FontSizes, Spacing } from '../../theme';
import { Card } from '../Card';
import { useDeskState } from '../desk/state';
import { PreviewAndPrint } from '../PreviewAndPrint';
import { Tag, TAG_LOOKS, type TagLook } from '../Tag';
import { previewDriverRapport, printSingleDriverRapportFlow } from './driverActions';
import { startedBefore } from './shiftFilter';

const STATE_LOOKS = { settled: TAG_LOOKS.green, pending: TAG_LOOKS.amber, open: TAG_LOOKS.blue };

/** The badge that tells how far a shift is. */
export const getShiftStatusBadgeMeta = (status: string): TagLook & { label: string } => ({
  label: formatShiftStatusLabel({ status }),
  ...STATE_LOOKS[shiftStateOf({ status })],
});

/** When the shift ran, and what it came to. */
function Course({ shift }: { shift: DriverShift }) {
  const { t } = useI18n();
  const { startDate, endDate } = useDeskState((state) => state.period.activeDateRange);
  const { started_at: start, ended_at: end } = shift;
  const date = formatShortDay(new Date(start));
  const isPriorDay = startedBefore(shift, startDate);
  const parts = [
    // Times alone would leave open which of several days it was.
    !isPriorDay && startDate < endDate ? date : '',
    `${formatUsTime(start)} – ${end ? formatUsTime(end) : t('reports.drivers.activeShift')}`,
    t('reports.drivers.deliveriesCount', { count: shift.total_deliveries ?? 0 }),
    t('reports.drivers.milesShort', { miles: (shift.total_miles ?? 0).toFixed(1) }),
  ];
  return (
    <View style={styles.course}>
      <Text numberOfLines={1} style={styles.courseText}>
        {parts.filter(Boolean).join(' · ')}
      </Text>
      {isPriorDay ? (
        <Tag label={t('reports.drivers.startedPriorDayBadge', { date })} look={TAG_LOOKS.amber} />
      ) : null}
    </View>
  );
}

interface FigureProps {
  label: string;
  value: string;
  /** How much of the row it takes. */
  share?: number;
}

const Figure = ({ label, value, share = 1 }: FigureProps) => (
  <View style={[styles.figure, { flex: share }]}>
    <Text numberOfLines={2} style={styles.label}>
      {label}
    </Text>
    <Text numberOfLines={1} style={styles.value}>
      {value}
    </Text>
  </View>
);

/** One driver's shift: what was delivered and earned, and who owes whom. */
export function ShiftCard({ shift, isWide }: { shift: DriverShift; isWide: boolean }) {
  const { t } = useI18n();
  const money = (cents: number | null) => formatCents(readWhole(cents));
  const { label, ...look } = getShiftStatusBadgeMeta(shift.status);
  return (
    <Card style={isWide ? styles.half : styles.whole}>
      <View style={styles.head}>
        <View style={styles.name}>
          <Text numberOfLines={1} style={styles.driver}>
            {shiftDriverName(shift)}
          </Text>
          <Tag label={label} look={look} />
          {isPooled(shift) ? <Tag label={t('reports.drivers.pooledBadge')} look={TAG_LOOKS.grey} /> : null}
        </View>
        <PreviewAndPrint
          onPreview={() => void previewDriverRapport(shift)}
          onPrint={() => void printSingleDriverRapportFlow(shift)}
        />
      </View>
      <Course shift={shift} />
      <View style={styles.figures}>
        <Figure
          share={1.06}
          label={t('reports.drivers.kpiCodCollected')}
          value={money(shift.total_cash_orders_collected_cents)}
        />
        <Figure
          share={1.2}
          label={t('reports.drivers.floatDrops')}
          value={`${money(shift.starting_cash_float_cents)} / ${money(shift.cash_dropped_during_shift_cents)}`}
        />
        <Figure
          share={0.74}
          label={t('reports.drivers.earnings')}
          value={money(shift.total_gross_earnings_cents)}
        />
        <Figure
          share={1.35}
          label={formatDirectionLabel(shift)}
          value={money(Math.abs(readWhole(shift.net_settlement_cents)))}
        />
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  // Two in a row, with the gap between them.
  half: { width: '49.2%' },
  whole: { width: '100%' },
  head: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  name: { flex: 1, minWidth: 0, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6 },
  driver: { fontSize: FontSizes.md, fontWeight: '700', color: Colors.gray900 },
  course: { flexDirection: 'row', alignItems: 'center', gap: 6, marginTop: Spacing.xs },
  courseText: { flexShrink: 1, fontSize: FontSizes.sm, color: Colors.gray500, fontVariant: ['tabular-nums'] },
  figures: {
    flexDirection: 'row',
    alignItems: 'flex-end',
    gap: Spacing.sm,
    marginTop: Spacing.sm,
    paddingTop: Spacing.sm,
    borderTopWidth: 1,
    borderTopColor: Colors.borderLight,
  },
  figure: { minWidth: 0 },
  label: { fontSize: FontSizes.xs, color: Colors.gray500 },
  value: { fontSize: FontSizes.sm, fontWeight: '700', color: Colors.gray900, fontVariant: ['tabular-nums'] },
});
