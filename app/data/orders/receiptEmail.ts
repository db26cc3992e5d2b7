import { invokeEdge } from '../../services/supabase/client';

export function sendOrderReceiptEmail(body: Record<string, unknown>): Promise<unknown> {
  return invokeEdge('send-receipt', body);
}
