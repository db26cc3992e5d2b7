import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { formatCents } from '../../../app/shared/formatters';
import { isPooled } from '../../../services/reports/shiftLabels';
import { Colors, Spacing } from '../../theme';
import { EmptyState } from '../../ui/EmptyState';
import { FilterTabs } from '../../ui/FilterTabs';
import { Card } from '../Card';
import { currentRecords, isFormer, setDeskState, useDeskState } from '../desk/state';
import { KeyFigures } from '../KeyFigures';
import { PreviewAndPrint } from '../PreviewAndPrint';
import { Toolbar } from '../Toolbar';
import { previewFleetSummary, printFleetSummaryFlow } from './driverActions';
import { ShiftCard } from './ShiftCard';
import { filterShifts, sumFleet } from './shiftFilter';

function Filters({ hasPooledShifts }: { hasPooledShifts: boolean }) {
  const { t } = useI18n();
  const status = useDeskState((state) => state.shiftStatusFilter);
  const pool = useDeskState((state) => state.driverPoolFilter);
  return (
    <View style={styles.filters}>
      <FilterTabs
        tabs={[
          { key: 'all', label: t('reports.drivers.filterAllShifts') },
          { key: 'open', label: t('reports.drivers.filterOpen') },
          { key: 'settled', label: t('reports.drivers.filterSettled') },
        ]}
        chosen={status}
        onChoose={(shiftStatusFilter) => setDeskState({ shiftStatusFilter })}
      />
      {hasPooledShifts ? (
        <>
          <View style={styles.divider} />
          <FilterTabs
            tabs={[
              { key: 'all', label: t('reports.drivers.filterAll') },
              { key: 'internal', label: t('reports.drivers.filterInternal') },
              { key: 'pooled', label: t('reports.drivers.filterPooled') },
            ]}
            chosen={pool}
            onChoose={(driverPoolFilter) => setDeskState({ driverPoolFilter })}
          />
        </>
      ) : null}
    </View>
  );
}

function FleetFigures({ fleet }: { fleet: ReturnType<typeof sumFleet> }) {
  const { t } = useI18n();
  const { netHouseBalanceCents: balance } = fleet;
  const owed = balance > 0 ? 'reports.drivers.owedToHouse' : 'reports.drivers.owedToDrivers';
  return (
    <KeyFigures
      figures={[
        {
          label: t('reports.drivers.kpiShifts'),
          value: fleet.shiftCount,
          hint: t('reports.drivers.kpiShiftsHint'),
        },
        {
          label: t('reports.drivers.kpiDeliveries'),
          value: fleet.totalDeliveries,
          hint: t('reports.drivers.kpiDeliveriesHint'),
        },
        {
          label: t('reports.drivers.kpiCodCollected'),
          value: formatCents(fleet.totalCodCents),
          hint: t('reports.drivers.kpiEarningsHint', { amount: formatCents(fleet.totalEarningsCents) }),
        },
        {
          label: t('reports.drivers.kpiNetSettlement'),
          value: formatCents(Math.abs(balance)),
          hint: t(balance === 0 ? 'reports.drivers.even' : owed),
        },
      ]}
    />
  );
}

const NoShifts = (reason: { title: string; text?: string }) => (
  <Card>
    <EmptyState icon="car-outline" {...reason} />
  </Card>
);

/** The driver shifts that touch the period. */
export function DriversSection({ isWide }: { isWide: boolean }) {
  const { t } = useI18n();
  const held = useDeskState((state) => state.shown.drivers);
  const isOld = useDeskState((state) => isFormer(state, 'drivers'));
  const isBlocked = useDeskState((state) => currentRecords('drivers', state) === null);
  const isUpdating = useDeskState((state) => state.isUpdating);
  const shiftStatusFilter = useDeskState((state) => state.shiftStatusFilter);
  const driverPoolFilter = useDeskState((state) => state.driverPoolFilter);
  const shifts = useMemo(
    () => filterShifts(held?.records ?? [], { shiftStatusFilter, driverPoolFilter }),
    [held, shiftStatusFilter, driverPoolFilter],
  );
  const hasNothing = shifts.length === 0 || isBlocked;
  return (
    <>
      <Toolbar
        subtitle={held?.label}
        filters={<Filters hasPooledShifts={held?.records.some(isPooled) ?? false} />}
      >
        <PreviewAndPrint
          printLabel={t('reports.drivers.printFleet')}
          isMain
          disabled={hasNothing}
          onPreview={previewFleetSummary}
          onPrint={printFleetSummaryFlow}
        />
      </Toolbar>
      {!held && isUpdating ? <NoShifts title={t('reports.drivers.updatingShifts')} /> : null}
      {held ? (
        <View style={[styles.records, isOld ? styles.former : null]}>
          <FleetFigures fleet={sumFleet(shifts)} />
          {shifts.length === 0 ? (
            <NoShifts title={t('reports.drivers.noShifts')} text={t('reports.drivers.noShiftsSubtitle')} />
          ) : null}
          <View style={styles.cards}>
            {shifts.map((shift) => (
              <ShiftCard key={shift.id} shift={shift} isWide={isWide} />
            ))}
          </View>
        </View>
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  filters: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  divider: { width: 1, height: 24, backgroundColor: Colors.borderDark },
  records: { gap: Spacing.sm + 4 },
  former: { opacity: 0.45 },
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm + 4 },
});
