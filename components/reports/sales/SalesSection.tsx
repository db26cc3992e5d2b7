import { StyleSheet, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { formatMoney } from '../../../app/utils/money';
import { fulfillmentFigures, paymentFigures } from '../../../services/reports/figures';
import { Colors, Spacing } from '../../theme';
import { EmptyState } from '../../ui/EmptyState';
import { Card } from '../Card';
import { isFormer, useDeskState } from '../desk/state';
import { KeyFigures } from '../KeyFigures';
import { FigureList } from './FigureList';
import { ItemsTable } from './ItemsTable';
import { SalesToolbar } from './SalesToolbar';

const LISTED_ITEMS = 20;

/** What was sold in the period, and how it was paid. */
export function SalesSection({ isWide }: { isWide: boolean }) {
  const { t } = useI18n();
  const held = useDeskState((state) => state.shown.sales);
  const isOld = useDeskState((state) => isFormer(state, 'sales'));
  if (!held) return null;
  const { summary, statistics, payment, items } = held.records;
  return (
    <>
      <SalesToolbar period={held.label} />
      <View style={[styles.figures, isOld ? styles.former : null]}>
        <KeyFigures
          figures={[
            {
              label: t('reports.sales.netRevenue'),
              value: formatMoney(summary.netRevenue),
              color: Colors.primary,
              hint: t('reports.sales.taxAndTips', {
                tax: formatMoney(summary.salesTax),
                tips: formatMoney(summary.tips),
              }),
            },
            {
              label: t('reports.sales.ordersCompleted'),
              value: `${statistics.completed} / ${statistics.totalOrders}`,
              hint: t('reports.sales.openCount', { count: statistics.open }),
            },
            {
              label: t('reports.sales.cashCard'),
              value: formatMoney(payment.cash),
              hint: t('reports.sales.cardAmount', { amount: formatMoney(payment.card) }),
            },
            {
              label: t('reports.sales.refundsAndVoids'),
              value: formatMoney(summary.totalRefunds + summary.totalReturns),
              color: Colors.error,
              hint: t('reports.sales.cancelledAmount', { amount: formatMoney(summary.totalCancelled) }),
            },
          ]}
        />
        <View style={isWide ? styles.columns : styles.figures}>
          <Card title={t('reports.sales.paymentBreakdown')} style={isWide ? styles.column : null}>
            <FigureList figures={paymentFigures(held.records)} />
          </Card>
          <Card title={t('reports.sales.fulfillment')} style={isWide ? styles.column : null}>
            <FigureList figures={fulfillmentFigures(held.records)} />
          </Card>
        </View>
        <Card title={t('reports.sales.topSellingItems', { count: items.length })}>
          {items.length > 0 ? (
            <ItemsTable items={items.slice(0, LISTED_ITEMS)} nameLabel={t('reports.sales.itemName')} />
          ) : (
            <EmptyState icon="restaurant-outline" title={t('reports.sales.noItemsPeriod')} />
          )}
        </Card>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  figures: { gap: Spacing.sm + 4 },
  former: { opacity: 0.45 },
  columns: { flexDirection: 'row', gap: Spacing.sm + 4 },
  column: { flex: 1 },
});
