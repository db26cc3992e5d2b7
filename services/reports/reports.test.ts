/*
 * Checks the delivery audit and the driver report on bare records: the average time, cash missing
 * at the door, counts by source and the cash still to collect. Assignments come from one helper
 * with a fixed pickup time, and each case changes only the fields that it is about.
 */
import { expect, it } from 'vitest';
import type { Order } from '../../app/data/types';
import type { AuditAssignment } from '../../data/reports/deliveryAudit';
import { makeDeliveryAudit } from './deliveryAudit';
import { makeDriverReport } from './driverReport';

const HEAD = { businessId: 1, locationId: 2, startIso: 'S', endIso: null };

/**
 * The minutes run from the pickup at 18:00, not from the assignment ten minutes earlier, so 20
 * means delivered at 18:20.
 */
const delivery = (minutes: number, more: Partial<AuditAssignment> = {}) =>
  ({
    id: minutes,
    status: 'delivered',
    order_total_cents: 2000,
    assigned_at: '2027-01-15T17:50:00Z',
    picked_up_at: '2027-01-15T18:00:00Z',
    delivered_at: new Date(Date.UTC(2027, 0, 15, 18) + minutes * 60_000).toISOString(),
    ...more,
  }) as AuditAssignment;

it('leaves forgotten and untouched deliveries out of the average time', () => {
  const audit = makeDeliveryAudit(HEAD, [
    delivery(0.5),
    delivery(20),
    delivery(31),
    delivery(181),
    delivery(40, { status: 'picked_up' }),
    delivery(50, { delivered_at: null }),
  ]);
  // Only 20 and 31 count, and their mean of 25.5 rounds to 26. Half a minute is too short, 181 too
  // long, and the last two lack the status or the time of a delivery.
  expect(audit.avgDeliveryMinutes).toBe(26);
  // With nothing to average the answer is null, which a reader can tell from zero minutes.
  expect(makeDeliveryAudit(HEAD, [delivery(0.5)]).avgDeliveryMinutes).toBeNull();
});

it('finds the cash that was not handed over at the door', () => {
  const atTheDoor = (cents: number, more = {}) =>
    delivery(20, { is_cash_order: true, cash_to_collect_cents: 2000, cash_collected_cents: cents, ...more });
  const { codDiscrepancyCount, rows, countsBySource, totalsBySourceCents } = makeDeliveryAudit(HEAD, [
    atTheDoor(1900),
    atTheDoor(2000, { notes: '[POS_DRIVER_RETURN]' }),
    atTheDoor(0, { status: 'en_route', order_total_cents: 0 }),
  ]);
  // Only the first is 100 cents short. The third has handed over nothing, but it is still on its
  // way.
  expect(codDiscrepancyCount).toBe(1);
  expect(rows[0]).toMatchObject({ hasCodDiscrepancy: true, driverName: 'Unassigned', paymentMethod: 'card' });
  expect(countsBySource).toMatchObject({ driver_app: 1, pos_driver_return: 1, in_progress: 1 });
  // The totals add up the order's worth, so the first counts with 2000 and not with the 1900
  // collected.
  expect(totalsBySourceCents).toMatchObject({ driver_app: 2000, in_progress: 0 });
});

// Charges are 700 and the order's total is 2000, so the expected sum tells which of them was used.
it.each([
  ['unpaid cash order', { payment_method: 'cash' }, 2000],
  ['paid one', { payment_method: 'cash', payment_status: 'paid' }, 0],
  ['cancelled one', { payment_method: 'cash', status: ' Cancelled' }, 0],
  ['one whose card was refused', { transaction: charges(['cash', 'pending'], ['card', 'failed']) }, 700],
  ['one paid by now', { payment_method: 'cash', transaction: charges(['cash', 'succeeded']) }, 0],
])('knows the cash to collect of an %s', (_case, order, expected) => {
  const head = { ...HEAD, driverId: 7, driverName: 'Ana', driver: null, date: '' };
  const rows = [{ status: 'pending', total: 2000, ...order } as unknown as Order];
  // The cancelled order adds no cash but stays in the returned list.
  expect(makeDriverReport(head, rows)).toMatchObject({ totalCashToCollectCents: expected, orders: rows });
});

/**
 * A function declaration, because the table of cases above calls it before this line is reached.
 */
function charges(...list: [method: string, status: string][]) {
  return { charges: list.map(([payment_method, status]) => ({ payment_method, status, amount: 700 })) };
}
