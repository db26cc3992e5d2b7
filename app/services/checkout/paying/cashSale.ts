import { readWhole } from '../../../shared/numbers';
import { KeptRecords } from '../../keptRecords';
import { isUnanswered } from '../../supabase/errors';
import { orderKeyOf } from '../keys';
import type { TenderInputs } from '../types';

/** A payment with cash from before it is sent until staff have read what to give back. */
export interface CashSale {
  orderId: number;
  /** Of the cart, if that holds the order. */
  orderKey: string;
  receivedCents: number;
  changeCents: number;
}

const sales = new KeptRecords<CashSale>('unread-cash-sale:');
/** One guest pays at a time. */
const LAST = 'last';

export const forgetCashSale = (): Promise<void> => sales.drop(LAST);

export const findLeftCashSales = (): Promise<CashSale[]> => sales.findLeft();

/** Sends a payment. What its guest gets back is kept meanwhile, since the answer may come after a restart. */
export async function sendPayment<Answer>(
  { orderId, key, cashPayments }: TenderInputs & { orderId: number; key: string },
  send: () => Promise<Answer>,
): Promise<Answer> {
  const cash = cashPayments ?? [];
  if (cash.length === 0) return send();
  await sales.keep(LAST, {
    orderId,
    orderKey: orderKeyOf(key),
    receivedCents: cash.reduce(
      (sum, each) => sum + readWhole(each.received ?? each.amount ?? each.amountCents),
      0,
    ),
    changeCents: cash.reduce((sum, { change }) => sum + readWhole(change), 0),
  });
  try {
    return await send();
  } catch (error) {
    if (!isUnanswered(error)) await forgetCashSale();
    throw error;
  }
}
