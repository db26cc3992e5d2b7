import { translate } from '../../app/i18n/translate';
import type { ShiftSalesRows } from '../../data/reports/sales';

// What is shown, printed or exported from a list that was cut off says so. Empty texts stand for whole lists.

export function salesNotice(truncated: ShiftSalesRows['truncated']): string {
  const { orders, charges, ordersLimit, chargesLimit } = truncated;
  if (orders && charges) {
    return translate('reports.truncation.salesOrdersCharges', { ordersLimit, chargesLimit });
  }
  if (orders) return translate('reports.truncation.salesOrders', { limit: ordersLimit });
  return charges ? translate('reports.truncation.salesCharges', { limit: chargesLimit }) : '';
}

export function auditNotice(report: { truncated?: boolean; limit?: number } | null): string {
  return report?.truncated ? translate('reports.truncation.audit', { limit: report.limit }) : '';
}
