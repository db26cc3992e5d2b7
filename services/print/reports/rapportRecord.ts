import type { DriverProfile, DriverShift, Id } from '../../../app/data/types';
import type { NumberLike } from '../../../app/shared/numbers';

/** An order as a driver's statement lists it. */
export interface RapportOrder {
  id?: NumberLike;
  number?: NumberLike;
  orderNumber?: NumberLike;
  paymentMethod?: string | null;
  payment_method?: string | null;
  totalAmount?: NumberLike;
  total?: NumberLike;
  /** The total is whole cents; without this it is dollars. */
  _amountsInCents?: boolean | null;
  dispatchStatus?: string | null;
  kitchenStatus?: string | null;
  status?: string | null;
  assignment?: { status?: string | null } | null;
}

interface DeliverySums {
  cash?: NumberLike;
  card?: NumberLike;
}

type ShiftFields = { [Name in keyof Omit<DriverShift, 'id' | 'driver'>]?: DriverShift[Name] | null };

/**
 * What a driver's statement is made of: the shift's row, if there is one, and what the screen knows of the driver.
 * Amounts beside the row's own are dollars.
 */
export interface RapportRecord extends ShiftFields {
  id?: Id | null;
  /** False for a driver who has no shift, whatever else the record holds. */
  hasShift?: boolean | null;
  shiftId?: Id | null;
  startedAt?: string | null;
  locationName?: string | null;

  driver?: Partial<DriverProfile> | null;
  driverName?: string | null;
  drivername?: string | null;
  name?: string | null;
  poolType?: string | null;
  driverPoolType?: string | null;
  vehicleType?: string | null;
  phone?: string | null;

  orders?: readonly RapportOrder[] | null;
  totalDeliveries?: NumberLike;
  orderCount?: NumberLike;
  totalMiles?: NumberLike;

  mileagePay?: NumberLike;
  fixedPay?: NumberLike;
  commissionPay?: NumberLike;
  tips?: NumberLike;
  baseHourlyPay?: NumberLike;
  startingFloat?: NumberLike;
  cashOrdersCollected?: NumberLike;
  cashDrops?: NumberLike;
  cardOrdersTotal?: NumberLike;
  summary?: DeliverySums | null;
  report?: { summary?: DeliverySums | null } | null;
}
