import { readWhole } from '../../../shared/numbers';
import { KeptRecords } from '../../keptRecords';
import { isUnanswered } from '../../supabase/errors';
import type { TenderInputs } from '../types';

/** A payment with cash from before it is sent until staff have read what to give back. */
export interface CashSale {
  orderId: number;
  /** The payment's whole key. An older app has kept the beginning of it, which is the order's. */
  orderKey: string;
  receivedCents: number;
  changeCents: number;
}

const sales = new KeptRecords<CashSale>('unread-cash-sale:');
/** One guest pays at a time. */
const LAST = 'last';

/** Staff have read what to give back. What an earlier guest's payment has left is still to be told. */
export async function forgetCashSale(): Promise<void> {
  if (!sales.isLeft(LAST)) await sales.drop(LAST);
}

/** Nobody waits for its answer any more. */
export const leaveCashSale = (): void => sales.leave(LAST);

export const forgetLeftCashSale = (): Promise<void> => sales.drop(LAST);

export const findLeftCashSales = (): Promise<CashSale[]> => sales.findLeft();

/** Sends a payment. What its guest gets back is kept meanwhile, since the answer may come after a restart. */
export async function sendPayment<Answer>(
  { orderId, key, cashPayments }: TenderInputs & { orderId: number; key: string },
  send: () => Promise<Answer>,
): Promise<Answer> {
  const cash = cashPayments ?? [];
  if (cash.length === 0) return send();
  const earlier = sales.peek(LAST);
  await sales.keep(LAST, {
    orderId,
    orderKey: key,
    receivedCents: cash.reduce(
      (sum, each) => sum + readWhole(each.received ?? each.amount ?? each.amountCents),
      0,
    ),
    changeCents: cash.reduce((sum, { change }) => sum + readWhole(change), 0),
  });
  try {
    return await send();
  } catch (error) {
    // An earlier try with other tenders may be what has paid the order.
    if (!isUnanswered(error)) await (earlier ? sales.keep(LAST, earlier) : sales.drop(LAST));
    throw error;
  }
}
