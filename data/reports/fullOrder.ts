import { dataOf } from '../../app/data/answers';
import { requireBusinessId } from '../../app/data/scope';
import type { Id, Order } from '../../app/data/types';
import { supabase } from '../../app/services/supabase/client';

/** An order with all that its receipt shows. */
export function fullOrderSelect(...furtherChargeColumns: string[]): string {
  const charge = [
    'id',
    'payment_method',
    'amount',
    'status',
    'refunded',
    'created_at',
    ...furtherChargeColumns,
  ];
  return `*, customer:customers(id, name, phone), orderFulfillment(*), transaction:transactions(id, status, charged, total, charges(${charge.join(', ')})), orderItems(*, item:items(id, name, price))`;
}

/** At any location of the business: receipts are reprinted from reports over all of them. */
export async function fetchOrderDetailForReceipt({
  businessId,
  orderId,
}: {
  businessId?: Id | null;
  orderId: Id | null | undefined;
}): Promise<Order | null> {
  const business = requireBusinessId(businessId);
  if (!orderId) return null;
  const query = supabase
    .from('orders')
    .select(fullOrderSelect())
    .eq('id', Number(orderId))
    .eq('business_id', business);
  return dataOf<Order | null>(await query.maybeSingle());
}
