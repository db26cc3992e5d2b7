import { translate, type TranslateParams } from '../../app/i18n/translate';
import type { UnifiedSalesReport } from '../../app/shared/salesReport/types';
import { formatMoney } from '../../app/utils/money';
import type { TranslationKey } from '../../locales/types';
import type { RestaurantRecord } from '../print/restaurantHeader';
import { captionRow, dataRow, metricRow, sectionRow, spacerRow, titleRow, totalRow } from './sheet';

// What the spreadsheets of a period and of a day have in common.

export type SheetRestaurant = Pick<RestaurantRecord, 'name'> | null | undefined;

/** Stands for a restaurant without a name. */
export const PRODUCT_NAME = 'Zorvanik';

export const moneyRow = (label: TranslationKey, dollars: number, params?: TranslateParams) =>
  metricRow(translate(label, params), formatMoney(dollars));

export const moneyTotalRow = (label: TranslationKey, dollars: number, params?: TranslateParams) =>
  totalRow(translate(label, params), formatMoney(dollars));

export const headRows = (title: string, restaurant: SheetRestaurant, period: string, notices: string[]) => [
  titleRow(title),
  captionRow(translate('reports.dailyModal.restaurantPrefix', { name: restaurant?.name || PRODUCT_NAME })),
  captionRow(period),
  ...notices.filter(Boolean).map(captionRow),
];

/** What was sold but isn't in the till. */
export const lackingRows = (summary: UnifiedSalesReport['summary']) => [
  moneyRow('reports.dailyModal.refundsCard', summary.totalRefunds),
  moneyRow('reports.dailyModal.returnsCash', summary.totalReturns),
  moneyRow('reports.dailyModal.totalCancelled', summary.totalCancelled),
  moneyRow('reports.sales.pendingPayments', summary.totalPending),
];

/** The captions of a list and its rows. */
export const listRows = (captions: readonly TranslationKey[], rows: readonly string[]) => {
  const [name = '', ...others] = captions.map((key) => translate(key));
  return [spacerRow(), sectionRow(name, ...others), ...rows];
};

export function fulfillmentRows({ fulfillment }: UnifiedSalesReport) {
  const kinds = [
    ['common.fulfillment.dineIn', fulfillment['dine-in']],
    ['common.fulfillment.pickup', fulfillment.pickup],
    ['common.fulfillment.delivery', fulfillment.delivery],
  ] as const;
  return listRows(
    ['reports.sales.fulfillmentBreakdown', 'reports.exportDoc.ordersCol', 'reports.sales.revenue'],
    kinds.map(([label, { count, revenue }]) => dataRow(translate(label), count, formatMoney(revenue))),
  );
}

export const itemRows = ({ items }: UnifiedSalesReport) =>
  listRows(
    ['reports.sales.itemName', 'reports.sales.quantity', 'reports.sales.revenue'],
    items.map(({ name, quantity, revenue }) => dataRow(name, quantity, formatMoney(revenue))),
  );
