import type { IsoTime } from '../../app/data/types';
import { translate } from '../../app/i18n/translate';
import { readWhole } from '../../app/shared/numbers';
import { type AuditAssignment, REPORT_AUDIT_LIMIT } from '../../data/reports/deliveryAudit';
import { DELIVERY_COMPLETION_SOURCE_META, resolveDeliveryCompletionSource } from '../reportRules';

interface AuditHead {
  businessId: number;
  locationId: number | null;
  startIso: IsoTime;
  endIso: IsoTime | null;
}

const MINUTE_MS = 60_000;
/** Anything longer was forgotten, not driven. */
const LONGEST_MINUTES = 180;

/** A delivery, and how it ended. */
export function makeAuditRow(assignment: AuditAssignment) {
  const { order, driver } = assignment;
  const assignmentStatus = assignment.status || 'unknown';
  const isCashOrder = Boolean(assignment.is_cash_order);
  const expectedCashCents = readWhole(assignment.cash_to_collect_cents);
  const collectedCashCents = readWhole(assignment.cash_collected_cents);
  const isDelivered = assignmentStatus.toLowerCase() === 'delivered';
  return {
    id: assignment.id,
    shiftId: assignment.shift_id ?? null,
    orderId: assignment.order_id ?? order?.id ?? null,
    orderNumber: order?.number ?? assignment.order_id ?? null,
    driverId: assignment.driver_id ?? driver?.id ?? null,
    driverName: driver?.name || translate('report.noDriver'),
    driverPoolType: driver?.driver_pool_type || 'internal',
    assignmentStatus,
    completionSource: resolveDeliveryCompletionSource(assignment, order),
    isCashOrder,
    paymentMethod: assignment.payment_method || order?.payment_method || 'card',
    orderTotalCents: readWhole(assignment.order_total_cents ?? order?.total),
    expectedCashCents,
    collectedCashCents,
    hasCodDiscrepancy: isCashOrder && isDelivered && collectedCashCents < expectedCashCents,
    assignedAt: assignment.assigned_at,
    deliveredAt: assignment.delivered_at ?? assignment.updated_at,
    podNote: assignment.proof_of_delivery_note ?? null,
    assignment,
    order: order ?? null,
  };
}

export type DeliveryAuditRow = ReturnType<typeof makeAuditRow>;

function averageMinutes(assignments: readonly AuditAssignment[]): number | null {
  const minutes = assignments
    .filter(({ status, delivered_at }) => status?.toLowerCase() === 'delivered' && delivered_at)
    .map(({ picked_up_at, assigned_at, delivered_at }) => {
      const start = Date.parse(picked_up_at ?? assigned_at ?? '');
      return (Date.parse(delivered_at ?? '') - start) / MINUTE_MS;
    })
    .filter((each) => each >= 1 && each <= LONGEST_MINUTES);
  if (minutes.length === 0) return null;
  return Math.round(minutes.reduce((sum, each) => sum + each, 0) / minutes.length);
}

const noSources = () =>
  Object.fromEntries(Object.keys(DELIVERY_COMPLETION_SOURCE_META).map((source) => [source, 0]));

/** The deliveries of a period, newest first, with how each was completed. */
export function makeDeliveryAudit(head: AuditHead, assignments: readonly AuditAssignment[]) {
  const rows = assignments.map(makeAuditRow);
  const countsBySource: Record<string, number> = noSources();
  const totalsBySourceCents: Record<string, number> = noSources();
  for (const { completionSource: source, orderTotalCents } of rows) {
    countsBySource[source] = (countsBySource[source] ?? 0) + 1;
    totalsBySourceCents[source] = (totalsBySourceCents[source] ?? 0) + orderTotalCents;
  }
  return {
    ...head,
    totalAssignments: rows.length,
    countsBySource,
    totalsBySourceCents,
    codDiscrepancyCount: rows.filter((row) => row.hasCodDiscrepancy).length,
    avgDeliveryMinutes: averageMinutes(assignments),
    rows,
    truncated: rows.length >= REPORT_AUDIT_LIMIT,
    limit: REPORT_AUDIT_LIMIT,
  };
}

export type DeliveryAuditReport = ReturnType<typeof makeDeliveryAudit>;
