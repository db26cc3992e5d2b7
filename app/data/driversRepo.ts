export * from './drivers/cancellation';
export * from './drivers/deliveries';
export * from './drivers/employeeProfile';
export * from './drivers/feed';
export * from './drivers/roster';
export * from './drivers/shifts';
export { DRIVER_SHIFT_STATUSES, DRIVER_STATUSES } from '../shared/vocab';
