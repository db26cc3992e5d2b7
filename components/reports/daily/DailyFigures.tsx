import { StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import type { UnifiedSalesReport } from '../../../app/shared/salesReport/types';
import { formatMoney } from '../../../app/utils/money';
import { pendingFigures } from '../../../services/reports/figures';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { Card } from '../Card';
import { KeyFigures } from '../KeyFigures';
import { FigureLine } from '../sales/FigureList';
import { ItemsTable } from '../sales/ItemsTable';

const AMBER = '#B45309';
const GREEN = '#047857';

function Money({ report: { summary, payment } }: { report: UnifiedSalesReport }) {
  const { t } = useI18n();
  const methods = [
    { label: t('reports.dailyModal.cashPayments'), dollars: payment.cash },
    { label: t('reports.dailyModal.terminalCardPresent'), dollars: payment.terminal },
    { label: t('reports.dailyModal.manualKeyedIn'), dollars: payment.manual },
  ];
  return (
    <Card title={t('reports.dailyModal.financialSummary')}>
      <View style={styles.money}>
        <KeyFigures
          figures={[
            {
              label: t('reports.sales.netRevenue'),
              value: formatMoney(summary.netRevenue),
              color: Colors.primary,
            },
            {
              label: t('reports.dailyModal.refundsCard'),
              value: formatMoney(summary.totalRefunds),
              color: Colors.error,
            },
            {
              label: t('reports.dailyModal.returnsCash'),
              value: formatMoney(summary.totalReturns),
              color: AMBER,
            },
          ]}
        />
        <KeyFigures
          figures={[
            {
              label: t('reports.dailyModal.totalCancelled'),
              value: formatMoney(summary.totalCancelled),
              color: Colors.gray600,
            },
            { label: t('common.paymentMethods.cash'), value: formatMoney(payment.cash) },
            { label: t('common.paymentMethods.card'), value: formatMoney(payment.card) },
          ]}
        />
      </View>
      <View style={styles.methods}>
        {methods
          .filter(({ dollars }) => dollars > 0)
          .map(({ label, dollars }) => (
            <FigureLine key={label} label={label} value={formatMoney(dollars)} />
          ))}
        {pendingFigures(summary).map((figure) => (
          <FigureLine key={figure.label} {...figure} />
        ))}
      </View>
    </Card>
  );
}

function Fulfillment({ report: { fulfillment } }: { report: UnifiedSalesReport }) {
  const { t } = useI18n();
  const kinds = [
    { label: t('common.fulfillment.dineIn'), ...fulfillment['dine-in'] },
    { label: t('common.fulfillment.pickup'), ...fulfillment.pickup },
    { label: t('common.fulfillment.delivery'), ...fulfillment.delivery },
  ];
  return (
    <Card title={t('reports.sales.fulfillmentBreakdown')}>
      <KeyFigures
        figures={kinds.map(({ label, revenue, count }) => ({
          label,
          value: formatMoney(revenue),
          hint: t('reports.dailyModal.ordersCount', { count }),
        }))}
      />
    </Card>
  );
}

function Statistics({ report: { statistics } }: { report: UnifiedSalesReport }) {
  const { t } = useI18n();
  const counts = [
    { label: t('reports.dailyModal.totalOrders'), count: statistics.totalOrders },
    { label: t('common.statuses.completed'), count: statistics.completed, color: GREEN },
    { label: t('common.statuses.cancelled'), count: statistics.cancelled, color: Colors.error },
    { label: t('common.statuses.refunded'), count: statistics.refunded, color: Colors.error },
    { label: t('common.statuses.pending'), count: statistics.pending },
    { label: t('common.statuses.inProcess'), count: statistics.inProcess },
    { label: t('common.statuses.ready'), count: statistics.ready },
  ];
  return (
    <Card title={t('reports.dailyModal.orderStatistics')}>
      <View style={styles.counts}>
        {counts.map(({ label, count, color = Colors.gray900 }) => (
          <View key={label} style={styles.count}>
            <Text style={[styles.number, { color }]}>{count}</Text>
            <Text numberOfLines={1} style={styles.label}>
              {label}
            </Text>
          </View>
        ))}
      </View>
    </Card>
  );
}

function Items({ report: { items } }: { report: UnifiedSalesReport }) {
  const { t } = useI18n();
  const count = t('reports.dailyModal.uniqueItems', { count: items.length });
  return (
    <Card title={`${t('reports.dailyModal.itemsSold')} ${count}`}>
      {items.length > 0 ? (
        <ItemsTable items={items} nameLabel={t('reports.dailyModal.itemCol')} />
      ) : (
        <Text style={styles.label}>{t('reports.dailyModal.noItemsToday')}</Text>
      )}
    </Card>
  );
}

export const DailyFigures = ({ report }: { report: UnifiedSalesReport }) => (
  <>
    <Money report={report} />
    <Fulfillment report={report} />
    <Statistics report={report} />
    <Items report={report} />
  </>
);

const styles = StyleSheet.create({
  money: { gap: Spacing.sm + 4 },
  methods: { marginTop: Spacing.sm },
  counts: { flexDirection: 'row', gap: Spacing.sm },
  count: {
    flex: 1,
    minWidth: 0,
    alignItems: 'center',
    paddingVertical: Spacing.sm,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.gray50,
  },
  number: { fontSize: FontSizes.xxl, fontWeight: '800', fontVariant: ['tabular-nums'] },
  label: { fontSize: FontSizes.sm, color: Colors.gray500 },
});
