import { edgeFunction } from '../_shared/edgeFunction.ts';
import { requiredId, textIn } from '../_shared/fields.ts';
import { callProcedure } from '../_shared/procedures.ts';
import { Refusal } from '../_shared/refusal.ts';
import { RECEIPT_COLUMNS, type ReceiptOrder, writeReceipt } from './receipt.ts';

async function sendMail(to: string, mail: { subject: string; text: string }): Promise<void> {
  const url = Deno.env.get('MAIL_API_URL');
  const from = Deno.env.get('MAIL_FROM');
  if (!url || !from) throw new Refusal(503, 'Receipts by e-mail are not set up yet.', 'MAIL_NOT_CONFIGURED');
  const answer = await fetch(url, {
    method: 'POST',
    headers: {
      authorization: `Bearer ${Deno.env.get('MAIL_API_KEY') ?? ''}`,
      'content-type': 'application/json',
    },
    body: JSON.stringify({ from, to, ...mail }),
  }).catch(() => null);
  if (!answer?.ok) throw new Refusal(502, 'The receipt could not be sent. Please try again.');
}

Deno.serve(
  edgeFunction(async ({ asUser, backend, body }) => {
    const { data: order, error } = await asUser()
      .from('orders')
      .select(RECEIPT_COLUMNS)
      .eq('id', requiredId(body, 'order_id'))
      .maybeSingle<ReceiptOrder>();
    if (error) throw new Error(error.message);
    if (!order) throw new Refusal(404, 'This order was not found.');
    const to = textIn(body, 'email') || (order.customer?.email ?? '');
    if (!/^[^\s@,;<>]+@[^\s@,;<>]+$/.test(to)) throw new Refusal(400, 'Enter a valid e-mail address.');
    await callProcedure(backend, 'pos_count_receipt', { p_order_id: order.id });
    await sendMail(to, writeReceipt(order));
    return { success: true };
  }),
);
