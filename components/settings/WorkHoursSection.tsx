import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useAlert } from '../../app/context/AlertContext';
import type { WorkShift } from '../../app/data/types';
import { useI18n } from '../../app/i18n/I18nContext';
import { useTenantScope } from '../../app/providers/TenantScope';
import { workHoursService } from '../../app/services/workHoursService';
import { formatUsDateTime } from '../../app/utils/money';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import { Button } from '../ui/Button';
import { Loading } from '../ui/Loading';
import { Notice } from '../ui/Notice';
import { SettingsSection } from './SettingsSection';
import type { TimeClock } from './timeClock';
import { useMinutes } from './useMinutes';

const FULL_WEEK = 40;
const MOST_SHIFTS = 5;

/** Where staff begin and end their shift. */
export function WorkHoursSection({ clock }: { clock: TimeClock }) {
  const { t } = useI18n();
  const { shift, weeklyHours, recentShifts, isLoading, hasFailed } = useStore(clock.store);
  return (
    <SettingsSection icon="time-outline" title={t('settings.workHours.sectionTitle')}>
      {isLoading ? (
        <Loading text={t('settings.workHours.loadingShifts')} textSize="sm" style={styles.loading} />
      ) : (
        <>
          {hasFailed ? (
            <Notice tone="warning" text={t('settingsTab.hoursNotLoaded')}>
              <Button
                size="small"
                look="outline"
                icon="refresh"
                label={t('common.retry')}
                onPress={() => void clock.load()}
              />
            </Notice>
          ) : null}
          {shift ? <ClockedIn clock={clock} shift={shift} /> : null}
          {shift === null ? <ClockInButton clock={clock} /> : null}
          {weeklyHours === null ? null : <Week hours={weeklyHours} />}
          {recentShifts.length > 0 ? <RecentShifts shifts={recentShifts} /> : null}
        </>
      )}
    </SettingsSection>
  );
}

function ClockInButton({ clock }: { clock: TimeClock }) {
  const { t } = useI18n();
  const { showAlert } = useAlert();
  const { activeRestaurant } = useTenantScope();
  const isBusy = useStore(clock.store, (state) => state.isBusy);
  const clockIn = () => {
    if (activeRestaurant) {
      void clock.clockIn(activeRestaurant);
      return;
    }
    const text = t('settings.workHours.selectLocationFirst');
    showAlert(t('settings.workHours.noLocationTitle'), text, { isDestructive: true });
  };
  return (
    <Button
      size="large"
      icon="play-circle-outline"
      label={t('settings.workHours.clockIn')}
      busy={isBusy}
      onPress={clockIn}
      style={styles.clockIn}
    />
  );
}

function ClockedIn({ clock, shift }: { clock: TimeClock; shift: WorkShift }) {
  const { t } = useI18n();
  const { locationId } = useTenantScope();
  const isBusy = useStore(clock.store, (state) => state.isBusy);
  useMinutes(true);
  return (
    <View style={styles.panel}>
      <View style={styles.dot} />
      <View style={styles.texts}>
        <Text style={styles.strong}>{t('settings.workHours.clockedIn')}</Text>
        <Text style={styles.small}>
          {t('settings.workHours.since', { date: formatUsDateTime(shift.clock_in) })}
        </Text>
      </View>
      <View style={styles.today}>
        <Ionicons name="hourglass-outline" size={18} color="#059669" />
        <View>
          <Text style={styles.small}>{t('settings.workHours.todayHours')}</Text>
          <Text style={styles.strong}>{workHoursService.getTodayHours(shift.clock_in)}</Text>
        </View>
      </View>
      <Button
        look="danger"
        icon="stop-circle-outline"
        label={t('settings.workHours.clockOut')}
        busy={isBusy}
        onPress={() => void clock.clockOutWithConfirm(locationId)}
      />
    </View>
  );
}

function Week({ hours }: { hours: string }) {
  const { t } = useI18n();
  return (
    <View style={styles.row}>
      <Text style={styles.label}>{t('settings.workHours.thisWeek')}</Text>
      {Number(hours) > FULL_WEEK ? (
        <View style={styles.overtime}>
          <Ionicons name="warning-outline" size={15} color="#B45309" />
          <Text style={styles.overtimeText}>{t('settings.workHours.overtime')}</Text>
        </View>
      ) : null}
      <Text style={styles.strong}>{t('settings.workHours.hoursValue', { hours })}</Text>
    </View>
  );
}

function RecentShifts({ shifts }: { shifts: readonly WorkShift[] }) {
  const { t } = useI18n();
  return (
    <View>
      <Text style={styles.label}>{t('settings.workHours.recentShifts')}</Text>
      {shifts
        .slice(0, MOST_SHIFTS)
        .map(({ id, clock_in: clockIn, clock_out: clockOut, total_hours: hours }) => (
          <View key={id} style={[styles.row, styles.shift]}>
            <Ionicons name="calendar-outline" size={16} color={Colors.gray400} />
            <Text style={[styles.texts, styles.time]}>{formatUsDateTime(clockIn)}</Text>
            <Text style={styles.time}>
              {clockOut ? workHoursService.formatDuration(hours) : t('settings.workHours.inProgress')}
            </Text>
          </View>
        ))}
    </View>
  );
}

const styles = StyleSheet.create({
  loading: { minHeight: 120 },
  clockIn: { backgroundColor: '#047857' },
  panel: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: Spacing.md,
    padding: Spacing.md,
    borderWidth: 1,
    borderColor: '#A7F3D0',
    borderRadius: BorderRadius.lg,
    backgroundColor: '#ECFDF5',
  },
  dot: { width: 12, height: 12, borderRadius: 6, backgroundColor: Colors.success },
  texts: { flex: 1 },
  today: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  strong: {
    fontSize: FontSizes.md,
    fontWeight: '700',
    color: Colors.gray900,
    fontVariant: ['tabular-nums'],
  },
  small: { fontSize: FontSizes.sm, color: Colors.gray600 },
  label: { fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray500 },
  row: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  shift: { minHeight: 38, borderBottomWidth: 1, borderBottomColor: Colors.borderLight },
  time: { fontSize: FontSizes.sm + 1, color: Colors.gray700, fontVariant: ['tabular-nums'] },
  overtime: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: BorderRadius.full,
    backgroundColor: '#FEF3C7',
  },
  overtimeText: { fontSize: FontSizes.xs, fontWeight: '700', color: '#B45309' },
});
