import Ionicons from '@expo/vector-icons/Ionicons';
import { type ReactNode, useEffect, useMemo, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { WorkShift } from '../../app/data/types';
import { useI18n } from '../../app/i18n/I18nContext';
import { useTenantScope } from '../../app/providers/TenantScope';
import { useOrderStore } from '../../app/store/useOrderStore';
import { storage } from '../../platform/storage';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import { Button, type IconName } from '../ui/Button';
import { Loading } from '../ui/Loading';
import {
  activeDuration,
  countOrderChannels,
  type OrderChannelCounts,
  sumSettledCharges,
} from './dashboardData';
import { keepReading } from './keepReading';
import { ProgressBar } from './ProgressBar';
import { SettingsSection } from './SettingsSection';
import { SwitchRow } from './SwitchRow';
import { useMinutes } from './useMinutes';

/** The running day at a glance, for administrators. */
export function AdminDashboard({ shift }: { shift: WorkShift | null }) {
  const { t } = useI18n();
  const { locationId } = useTenantScope();
  const [attempt, setAttempt] = useState(0);
  const channels = useOrderChannels(locationId, attempt);
  return (
    <SettingsSection icon="analytics-outline" title={t('settings.analytics.sectionTitle')}>
      <GlobalHistory />
      {channels === 'loading' ? (
        <Loading text={t('settings.analytics.loading')} textSize="sm" style={styles.message} />
      ) : channels === 'failed' ? (
        <View style={styles.message}>
          <Ionicons name="warning-outline" size={28} color={Colors.warning} />
          <Text style={styles.small}>{t('settings.analytics.dataUnavailable')}</Text>
          <Button
            size="small"
            look="outline"
            icon="refresh"
            label={t('common.retry')}
            onPress={() => setAttempt(attempt + 1)}
          />
        </View>
      ) : (
        <View style={styles.cards}>
          <ShiftCard shift={shift} />
          <SalesCard />
          <ChannelsCard channels={channels} />
        </View>
      )}
    </SettingsSection>
  );
}

function useOrderChannels(locationId: number | null, attempt: number) {
  const [answer, setAnswer] = useState<{ to: string; counts: OrderChannelCounts | 'failed' } | null>(null);
  const question = `${locationId}/${attempt}`;
  useEffect(() => {
    if (!locationId) return undefined;
    return keepReading(
      () => countOrderChannels(locationId),
      (counts) => setAnswer({ to: question, counts: counts ?? 'failed' }),
    );
  }, [locationId, question]);
  return answer?.to === question ? answer.counts : 'loading';
}

const CLOSED_ORDERS_KEY = 'showClosedOrders';

/** Read by the saved orders each time they are listed. */
function GlobalHistory() {
  const { t } = useI18n();
  const [isOn, setIsOn] = useState(false);
  useEffect(() => {
    storage.getItem(CLOSED_ORDERS_KEY).then(
      (text) => setIsOn(text === 'true'),
      () => {},
    );
  }, []);
  return (
    <SwitchRow
      label={t('settings.analytics.globalHistoryTitle')}
      hint={t('settings.analytics.globalHistorySubtitle')}
      value={isOn}
      onChange={(value) => {
        setIsOn(value);
        storage.setItem(CLOSED_ORDERS_KEY, String(value)).catch(() => setIsOn(!value));
      }}
    />
  );
}

function ShiftCard({ shift }: { shift: WorkShift | null }) {
  const { t } = useI18n();
  useMinutes(shift !== null);
  return (
    <Card icon="briefcase-outline" title={t('settings.analytics.shiftOverview')}>
      {shift ? (
        <>
          <Figure value={`#${shift.id.slice(0, 8)}`} label={t('settings.analytics.shiftId')} />
          <Figure value={activeDuration(shift.clock_in)} label={t('settings.analytics.activeDuration')} />
        </>
      ) : (
        <View style={styles.message}>
          <Ionicons name="moon-outline" size={26} color={Colors.gray400} />
          <Text style={styles.small}>{t('settings.analytics.noActiveShift')}</Text>
        </View>
      )}
    </Card>
  );
}

function SalesCard() {
  const { t } = useI18n();
  const orders = useOrderStore((book) => book.orders);
  const { stripeTestMode } = useTenantScope();
  const { cents, orderCount } = useMemo(
    () => sumSettledCharges(orders, stripeTestMode),
    [orders, stripeTestMode],
  );
  return (
    <Card icon="cash-outline" title={t('settings.analytics.salesSummary')}>
      <Figure value={`$${(cents / 100).toFixed(2)}`} label={t('settings.analytics.totalRevenue')} />
      <Figure value={String(orderCount)} label={t('settings.analytics.totalOrders')} />
    </Card>
  );
}

function ChannelsCard({ channels: { phone, other, total } }: { channels: OrderChannelCounts }) {
  const { t } = useI18n();
  const rows = [
    { label: t('settings.analytics.phoneOrders'), count: phone, color: Colors.primary },
    { label: t('settings.analytics.otherChannels'), count: other, color: Colors.gray400 },
  ];
  return (
    <Card icon="git-branch-outline" title={t('settings.analytics.orderChannels')} isWide>
      {total > 0 ? (
        <>
          {rows.map(({ label, count, color }) => (
            <View key={label} style={styles.channel}>
              <View style={styles.row}>
                <View style={[styles.dot, { backgroundColor: color }]} />
                <Text style={styles.channelName}>{label}</Text>
                <Text style={styles.count}>{count}</Text>
              </View>
              <ProgressBar percent={(count / total) * 100} color={color} />
            </View>
          ))}
          <Text style={styles.small}>{t('settings.analytics.channelTotal', { count: total })}</Text>
        </>
      ) : (
        <Text style={styles.small}>{t('settings.analytics.noOrdersToday')}</Text>
      )}
    </Card>
  );
}

interface CardProps {
  icon: IconName;
  title: string;
  isWide?: boolean;
  children: ReactNode;
}

function Card({ icon, title, isWide = false, children }: CardProps) {
  return (
    <View style={[styles.card, isWide && styles.wide]}>
      <View style={styles.row}>
        <Ionicons name={icon} size={18} color={Colors.primary} />
        <Text style={styles.title}>{title}</Text>
      </View>
      {children}
    </View>
  );
}

function Figure({ value, label }: { value: string; label: string }) {
  return (
    <View>
      <Text style={styles.value}>{value}</Text>
      <Text style={styles.small}>{label}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  message: { minHeight: 90, alignItems: 'center', justifyContent: 'center', gap: Spacing.sm },
  small: { fontSize: FontSizes.sm, color: Colors.gray500 },
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.md - 4 },
  card: {
    minWidth: '45%',
    flex: 1,
    gap: Spacing.sm,
    padding: Spacing.md - 4,
    borderWidth: 1,
    borderColor: Colors.border,
    borderRadius: BorderRadius.lg,
  },
  wide: { minWidth: '100%' },
  row: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  title: { fontSize: FontSizes.sm, fontWeight: '700', color: Colors.gray700 },
  value: {
    fontSize: FontSizes.xl,
    fontWeight: '700',
    color: Colors.gray900,
    fontVariant: ['tabular-nums'],
  },
  channel: { gap: 5 },
  dot: { width: 10, height: 10, borderRadius: 5 },
  channelName: { flex: 1, fontSize: FontSizes.sm, color: Colors.gray700 },
  count: { fontSize: FontSizes.sm, fontWeight: '700', color: Colors.gray900 },
});
