import { supabase } from '../../services/supabase/client';
import { comparable } from '../../shared/fields';
import { rowsOf } from '../answers';
import { chunksOf, positiveIds } from '../ids';
import type { Charge, Order } from '../types';

type ChargeState = Pick<Charge, 'id' | 'order_id' | 'transaction_id' | 'payment_method' | 'status'>;

const IDS_PER_REQUEST = 200;
const SETTLED_STATUSES = ['succeeded', 'captured', 'failed', 'cancelled', 'canceled'];

/** The card was authorised, but the money is not taken yet. Closing such an order would lose it. */
function isUncapturedHold({ status, payment_method }: ChargeState): boolean {
  if (comparable(status) === 'requires_capture') return true;
  return comparable(payment_method) === 'keyed-in' && !SETTLED_STATUSES.includes(comparable(status));
}

/** The orders among these whose card payment is held and not captured. */
export async function fetchHeldOrderIds(
  businessId: number,
  orders: readonly Pick<Order, 'id' | 'transaction_id'>[],
): Promise<Set<number>> {
  const chargesBy = (column: 'order_id' | 'transaction_id', ids: number[]) =>
    chunksOf(ids, IDS_PER_REQUEST).map((chunk) =>
      supabase
        .from('charges')
        .select('id, order_id, transaction_id, payment_method, status')
        .eq('business_id', businessId)
        .in(column, chunk),
    );
  const orderIdOfTransaction = new Map(orders.map((order) => [order.transaction_id, order.id]));
  const answers = await Promise.all([
    ...chargesBy('order_id', positiveIds(orders.map((order) => order.id))),
    ...chargesBy('transaction_id', positiveIds(orders.map((order) => order.transaction_id))),
  ]);
  const heldOrderIds = answers
    .flatMap((answer) => rowsOf<ChargeState>(answer))
    .filter(isUncapturedHold)
    .map((charge) => charge.order_id ?? orderIdOfTransaction.get(charge.transaction_id));
  return new Set(positiveIds(heldOrderIds));
}
