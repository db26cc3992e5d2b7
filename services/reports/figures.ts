import { translate } from '../../app/i18n/translate';
import type { UnifiedSalesReport } from '../../app/shared/salesReport/types';
import { formatMoney } from '../../app/utils/money';

/** A line of a report: what it counts, and how much. */
export interface ReportFigure {
  label: string;
  value: string;
  /** Money that is not taken yet. */
  isPending?: boolean;
}

/** How the money came in; the last line is their sum. Pending money is no part of it. */
export function paymentFigures({ payment, summary }: UnifiedSalesReport): ReportFigure[] {
  const { counts } = payment;
  const inAppCards = {
    label: translate('reports.sales.inAppCardCount', { count: counts.cardUi }),
    value: formatMoney(payment.cardUi),
  };
  return [
    { label: translate('reports.sales.cashCount', { count: counts.cash }), value: formatMoney(payment.cash) },
    {
      label: translate('reports.sales.terminalCount', { count: counts.terminal }),
      value: formatMoney(payment.terminal),
    },
    {
      label: translate('reports.sales.manualKeyedCount', { count: counts.manualKeyedIn }),
      value: formatMoney(payment.manualKeyedIn),
    },
    ...(payment.cardUi > 0 ? [inAppCards] : []),
    ...pendingFigures(summary),
    {
      label: translate('reports.sales.totalSettledCount', { count: counts.total }),
      value: formatMoney(payment.total),
    },
  ];
}

export const pendingFigures = ({ totalPending }: UnifiedSalesReport['summary']): ReportFigure[] =>
  totalPending > 0
    ? [
        {
          label: translate('reports.sales.pendingPayments'),
          value: formatMoney(totalPending),
          isPending: true,
        },
      ]
    : [];

/** What was sold for the table, to take away and to bring; the last line is their sum. */
export function fulfillmentFigures(
  { fulfillment }: UnifiedSalesReport,
  totalLabel = translate('reports.sales.grossOrderValue'),
): ReportFigure[] {
  const kinds = [
    ['reports.sales.dineInCount', fulfillment['dine-in']],
    ['reports.sales.pickupCount', fulfillment.pickup],
    ['reports.sales.deliveryCount', fulfillment.delivery],
  ] as const;
  return [
    ...kinds.map(([label, { count, revenue }]) => ({
      label: translate(label, { count }),
      value: formatMoney(revenue),
    })),
    { label: totalLabel, value: formatMoney(fulfillment.totalRevenue) },
  ];
}
