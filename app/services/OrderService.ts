import * as statusRules from './orders/statusRules';
import { transformOrder } from './orders/transformOrder';

export { centsToDisplay } from './orders/amounts';
export {
  type BusinessDayBounds,
  getBusinessDayBounds,
  resolveBusinessWindowDate,
  resolveStoreTimeZone,
} from './orders/businessDay';
export {
  DB_TO_UI_STATUS_MAP,
  NON_DISPATCHABLE_STATUSES,
  ORDER_SOURCES,
  ORDER_STATUSES,
  STATUS_COLORS,
  STATUS_LABELS,
  STATUS_TRANSITIONS,
  TERMINAL_STATUSES,
} from './orders/statusRules';
export type * from './orders/types';

const { isTerminalStatus, canTransitionTo, getAvailableStatuses } = statusRules;
const { canCancelOrRefund, requiresCancellationConfirmation } = statusRules;

/** Everything that staff do with an order after it was placed. */
export const orderService = {
  transformOrder,
  isTerminalStatus,
  canTransitionTo,
  getAvailableStatuses,
  canCancelOrRefund,
  requiresCancellationConfirmation,
};

export default orderService;
