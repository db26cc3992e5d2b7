import type { DriverShift } from '../../app/data/types';
import { sumCardOrdersCents } from '../../app/shared/driverPay/doorCash';
import { readWhole } from '../../app/shared/numbers';
import { filterAuditRowsForShift } from '../../app/shared/salesReport/shifts';
import type { FleetDriver } from '../../app/store/drivers/types';
import type { DeliveryAuditRow } from './deliveryAudit';
import { shiftDriverName } from './shiftLabels';

/** What a statement says of a driver. The shift's own record of him comes first. */
type KnownDriver = Partial<
  Pick<FleetDriver, 'driverProfileId' | 'name' | 'driverPoolType' | 'vehicleType' | 'phone'>
>;

/** A delivery as a driver's statement lists it. */
const rapportOrder = (row: DeliveryAuditRow) => ({
  id: row.orderId,
  orderNumber: row.orderNumber,
  paymentMethod: row.paymentMethod,
  paymentStatus: row.order?.payment_status,
  totalAmount: row.orderTotalCents,
  dispatchStatus: row.assignmentStatus,
  assignment: row.assignment,
  _amountsInCents: true,
});

export type RapportOrderRow = ReturnType<typeof rapportOrder>;

export const mapAuditRowsForDriver = (
  rows: readonly DeliveryAuditRow[],
  shift: DriverShift,
): RapportOrderRow[] => filterAuditRowsForShift(rows, shift).map(rapportOrder);

/** One driver's shift as the statement prints it. */
export function buildDriverRapportPayload({
  shift,
  driver,
  orders = [],
  drivers = [],
}: {
  shift: DriverShift;
  driver?: KnownDriver | null;
  orders?: readonly RapportOrderRow[];
  /** The fleet, for a shift that comes without its driver. */
  drivers?: readonly KnownDriver[];
}) {
  const own = shift.driver;
  const known = driver ?? drivers.find(({ driverProfileId }) => driverProfileId === shift.driver_id);
  return {
    ...shift,
    hasShift: true,
    driverName: own?.name || known?.name || shiftDriverName(shift),
    driverPoolType: own?.driver_pool_type || known?.driverPoolType || 'internal',
    vehicleType: own?.vehicle_type || known?.vehicleType || 'CAR',
    phone: own?.phone || known?.phone || '',
    shiftId: shift.id || '--',
    cardOrdersTotal: sumCardOrdersCents(orders) / 100,
    orders,
  };
}

/** @public For other programs; nothing here uses it. */
export type DriverRapportPayload = ReturnType<typeof buildDriverRapportPayload>;

const dollarsOf = (...cents: (number | null)[]) =>
  cents.reduce<number>((sum, each) => sum + readWhole(each), 0) / 100;

const isDelivered = ({ dispatchStatus }: RapportOrderRow) => dispatchStatus.toLowerCase() === 'delivered';

/** A row of the fleet summary for each shift. One row alone prints as its driver's statement, so it has all for that. */
export const buildDriverFleetReportRows = (
  shifts: readonly DriverShift[],
  deliveries: readonly DeliveryAuditRow[],
) =>
  shifts.map((shift) => {
    const orders = mapAuditRowsForDriver(deliveries, shift);
    return {
      ...shift,
      name: shiftDriverName(shift),
      orderCount: shift.total_deliveries ?? 0,
      totalAmount: dollarsOf(...orders.filter(isDelivered).map((order) => order.totalAmount)),
      cardOrdersTotal: sumCardOrdersCents(orders) / 100,
      deliveryFees: dollarsOf(shift.total_fixed_pay_cents, shift.total_mileage_pay_cents),
      tips: dollarsOf(shift.total_driver_tips_cents),
    };
  });

/** @public For other programs; nothing here uses it. */
export type DriverFleetReportRow = ReturnType<typeof buildDriverFleetReportRows>[number];
