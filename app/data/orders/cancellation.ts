import { supabase } from '../../services/supabase/client';
import { dataOf, rowsOf } from '../answers';
import { resolveScope, type ScopeArguments } from '../scope';
import type { Id, IsoTime } from '../types';

/** Paid orders have a transaction. The backend checks that itself, since another tablet may be taking the money. */
function cancelSaved(scoped: ScopeArguments) {
  const { businessId, locationId } = resolveScope(scoped);
  const query = supabase
    .from('orders')
    .update({ status: 'cancelled', closed: true })
    .eq('business_id', businessId)
    .eq('status', 'abandoned')
    .is('transaction_id', null);
  return locationId ? query.eq('location_id', locationId) : query;
}

/** Only what is still saved: another register may have sent it to the kitchen. False when nothing was cancelled. */
export async function cancelSavedOrder({
  orderId,
  ...scoped
}: ScopeArguments & { orderId: Id }): Promise<boolean> {
  const query = cancelSaved(scoped).eq('id', Number(orderId));
  return rowsOf(await query.select('id')).length > 0;
}

export async function cancelSavedOrdersBefore({
  createdBeforeIso,
  ...scoped
}: ScopeArguments & { createdBeforeIso: IsoTime }): Promise<void> {
  const query = cancelSaved(scoped).eq('closed', false);
  dataOf(await query.lt('created_at', createdBeforeIso));
}
