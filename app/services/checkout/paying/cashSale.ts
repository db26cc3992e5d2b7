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
/** An older app has kept the last payment only. */
const OLDER_NAME = 'last';

/** The keys under which the present guest's money was sent. Staff haven't read yet what to give back. */
const present = new Set<string>();

export const isPresentUnread = (): boolean => present.size > 0;

export async function dropCashSale(key: string): Promise<void> {
  present.delete(key);
  await sales.drop(key);
  if ((await sales.find(OLDER_NAME))?.orderKey === key) await sales.drop(OLDER_NAME);
}

/** Staff have read what to give back. What an earlier guest's payment has left is still to be told. */
export async function forgetCashSale(): Promise<void> {
  await Promise.all([...present].map(dropCashSale));
}

/** Nobody waits for its answer any more. */
export function leaveCashSale(): void {
  for (const key of present) sales.leave(key);
  present.clear();
}

export const findLeftCashSales = (): Promise<CashSale[]> => sales.findLeft();

/** Sends a payment. What its guest gets back is kept meanwhile, since the answer may come after a restart. */
export async function sendPayment<Answer>(
  { orderId, key, cashPayments }: TenderInputs & { orderId: number; key: string },
  send: () => Promise<Answer>,
): Promise<Answer> {
  const cash = cashPayments ?? [];
  if (cash.length === 0) return send();
  present.add(key);
  const earlier = await sales.find(key);
  await sales.keep(key, {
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
    // An earlier request under this key may still arrive.
    if (!isUnanswered(error)) await (earlier ? sales.keep(key, earlier) : dropCashSale(key));
    throw error;
  }
}
