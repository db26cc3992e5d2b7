import type { CloseShiftOrder } from '../../../app/data/orders/shiftClose';
import { isPaid } from '../../../app/services/orders/statusRules';
import { readWhole } from '../../../app/shared/numbers';
import { ORDER_STATUSES } from '../../../app/shared/vocab';

const { CANCELLED, REFUNDED } = ORDER_STATUSES;

/** Somebody still has to pay. Once such an order is closed, no screen shows it any more. */
export const isOwed = ({ total, status, payment_status: paymentStatus }: CloseShiftOrder): boolean =>
  readWhole(total) > 0 &&
  status !== CANCELLED &&
  status !== REFUNDED &&
  !isPaid({ paymentStatus: paymentStatus ?? '' });
