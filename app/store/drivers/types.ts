import type {
  DeliveryAssignment,
  DriverProfile,
  DriverShift,
  EmployeeRow,
  Id,
  IsoTime,
} from '../../data/types';
import type { Failure } from '../../services/failure';

/** Somebody who may be sent out: a driver with a profile, or an employee who drives and has none yet. */
export interface FleetDriver {
  /** Of the profile, else of the employee: two drivers may share it. `driverKey` tells them apart. */
  id: number;
  /** "profile:7" or "emp:3" */
  driverKey: string;
  driverProfileId: number | null;
  employeeId: number | null;
  userId: string | null;
  businessId: number | null;
  name: string;
  phone: string;
  email: string | null;
  vehicleType: string;
  licensePlate: string | null;
  driverPoolType: string;
  status: string;
  compensationType: string;
  ratePerMileCents: number;
  fixedDeliveryFeeCents: number;
  commissionBps: number;
  baseHourlyCents: number;
  rating: number;
  completedToday: number;
  activeOrders: number;
  createdAt: IsoTime | null;
  raw: DriverProfile | EmployeeRow;
}

/** A driver's key, or the bare number of a profile or an employee. */
export type DriverRef = Id | null | undefined;

export interface FleetState {
  /** By name. */
  drivers: readonly FleetDriver[];
  driversByKey: ReadonlyMap<string, FleetDriver>;
  /** Those that are not settled yet, newest first. */
  driverShifts: readonly DriverShift[];
  /** Without it, nobody could tell no shifts from shifts that could not be read. */
  shiftsState: 'unread' | 'read' | 'failed';
  /** The newest ones, delivered ones too. */
  deliveryAssignments: readonly DeliveryAssignment[];
  /** Nothing of the fleet can be shown yet. */
  loading: boolean;
  isRefreshing: boolean;
  /** Why the drivers could not be read. */
  error: Failure | null;
  /** Of the drivers shown, in milliseconds. */
  lastFetchTime: number | null;
  /** Some screen has asked for the fleet. */
  driversActivated: boolean;
}
