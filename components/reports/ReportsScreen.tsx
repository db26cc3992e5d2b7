import { useEffect } from 'react';
import { RefreshControl, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { useTenantScope } from '../../app/providers/TenantScope';
import { sentenceOf } from '../../app/services/failure';
import { getActiveStoreTimeZone } from '../../app/utils/storeTimeZone';
import { auditNotice } from '../../services/reports/truncation';
import { Colors, Spacing } from '../theme';
import { usePosTourScreenHook } from '../tour/engine/context';
import { Button } from '../ui/Button';
import { EmptyState } from '../ui/EmptyState';
import { Loading } from '../ui/Loading';
import { Notice } from '../ui/Notice';
import { AuditSection } from './audit/AuditSection';
import { type DeskState, type SectionKey, useDeskState } from './desk/state';
import { openDesk, openSection, refreshDesk } from './desk/visit';
import { DriversSection } from './drivers/DriversSection';
import { shiftsNotice } from './drivers/shiftFilter';
import { HeaderRow } from './HeaderRow';
import { HostedDialogs } from './HostedDialogs';
import { PeriodStrip } from './period/PeriodStrip';
import { SalesSection } from './sales/SalesSection';

const WIDE = 1024;

/** What a manager reads, prints and signs at the end of the day. */
export default function ReportsScreen() {
  const { t } = useI18n();
  const { activeRestaurant } = useTenantScope();
  if (!activeRestaurant) return <EmptyState icon="bar-chart-outline" title={t('nav.tabs.reports')} />;
  const { business_id, id } = activeRestaurant;
  const zone = getActiveStoreTimeZone(activeRestaurant);
  // Another location's reports begin anew.
  return <Reports key={`${business_id}:${id}:${zone}`} />;
}

function Reports() {
  useEffect(openDesk, []);
  usePosTourScreenHook('reports', ({ reportSection }) => {
    if (reportSection) openSection(reportSection);
  });
  const isFirstLoad = useDeskState(({ shown, isUpdating }) => isUpdating && Object.keys(shown).length === 0);
  if (isFirstLoad) return <FirstLoad />;
  return (
    <View style={styles.screen}>
      <View style={styles.head}>
        <HeaderRow />
        <PeriodStrip />
        <Banners />
      </View>
      <Section />
      <HostedDialogs />
    </View>
  );
}

function FirstLoad() {
  const { t } = useI18n();
  return <Loading text={t('reports.header.loading')} textSize="lg" />;
}

/** What the active section's list lacks. */
function noticeOf({ activeSection, shown }: DeskState): string {
  const notices: Record<SectionKey, string | undefined> = {
    sales: shown.sales?.records.notice,
    drivers: shiftsNotice(shown.drivers?.records ?? []),
    audit: auditNotice(shown.audit?.records ?? null),
  };
  return notices[activeSection] ?? '';
}

function Banners() {
  const { t } = useI18n();
  const error = useDeskState((state) => state.error);
  const notice = useDeskState(noticeOf);
  return (
    <>
      {error ? (
        <Notice tone="error" text={`${t('reports.header.loadError')} ${sentenceOf(error, t)}`}>
          <Button
            size="small"
            look="outline"
            icon="refresh"
            label={t('common.retry')}
            onPress={refreshDesk}
          />
        </Notice>
      ) : null}
      {notice ? <Notice tone="warning" text={notice} /> : null}
    </>
  );
}

function Section() {
  const section = useDeskState((state) => state.activeSection);
  const isUpdating = useDeskState((state) => state.isUpdating);
  const isWide = useWindowDimensions().width >= WIDE;
  return (
    <ScrollView
      key={section}
      style={styles.section}
      contentContainerStyle={styles.content}
      refreshControl={<RefreshControl refreshing={isUpdating} onRefresh={refreshDesk} />}
    >
      {section === 'sales' ? <SalesSection isWide={isWide} /> : null}
      {section === 'drivers' ? <DriversSection isWide={isWide} /> : null}
      {section === 'audit' ? <AuditSection /> : null}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: Colors.background },
  head: {
    gap: Spacing.sm,
    paddingTop: Spacing.xs,
    paddingBottom: Spacing.sm + 4,
    paddingHorizontal: Spacing.md,
    borderBottomWidth: 1,
    borderBottomColor: Colors.border,
    backgroundColor: Colors.white,
  },
  section: { flex: 1 },
  content: { gap: Spacing.sm + 4, padding: Spacing.md },
});
