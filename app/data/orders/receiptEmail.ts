import { invokeEdge } from '../../services/supabase/client';

/** @public For other programs; nothing here uses it. */
export function sendOrderReceiptEmail(body: Record<string, unknown>): Promise<unknown> {
  return invokeEdge('send-receipt', body);
}
