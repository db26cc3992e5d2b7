import { inTime } from '../../../platform/timeLimit';
import { fetchChargeOfIntent } from '../../data/payments/charges';
import type { Id } from '../../data/types';
import { at, textField } from '../../shared/fields';
import { formatMoneyCents } from '../../shared/formatters';
import { readCents } from '../../shared/numbers';
import { storedCartIsRead, useCartStore } from '../../store/cart/store';
import { getCurrentTenantScope } from '../../utils/authStorage';
import { cancelOrRefund } from '../checkout/paying/cancelOrRefund';
import { EdgeFunctionError, isNetworkError } from '../supabase/errors';
import { tellAlreadyPaid, tellGivenBack, tellNotSettled } from './notices';
import { findRecord, findRecords, forgetIntents, keepRecord } from './openIntentRecords';

// Card payments are kept on this device from before they are authorised until they are released or pay a recorded
// order. Whatever ends in between, the app included, the money on the customer's card is not forgotten.

export interface NewIntent {
  intentId: string;
  stripeAccountId?: string | null;
  /** What the card is charged, without a tip given on the reader. */
  amountCents: number;
  /** The active one when missing. */
  businessId?: Id | null;
}

/** The card can't be released, since its payment belongs to an order that the backend has recorded. */
export class PaysRecordedOrderError extends Error {
  override readonly name = 'PaysRecordedOrderError';

  constructor(cause: unknown) {
    super(cause instanceof Error ? cause.message : 'This card payment has already paid an order.', { cause });
  }
}

/** The intents of the payment that is being taken now; the others are left over from payments that ended. */
let inUse: Set<string> | null = null;

const postponed: (() => void)[] = [];

/** Does at once, or after the payment that is being taken now, what would disturb it. */
export function betweenPayments(work: () => void): void {
  if (inUse) postponed.push(work);
  else work();
}

/** While a payment is being taken, its intents are its own affair. To be ended by the returned function. */
export function beginPayment(): () => void {
  const intents = new Set<string>();
  inUse = intents;
  return () => {
    if (inUse === intents) inUse = null;
    void settleOpenIntents();
    if (!inUse) for (const work of postponed.splice(0)) work();
  };
}

/** To be awaited between creating an intent and asking for its authorisation. */
export async function rememberIntent({ intentId, stripeAccountId, amountCents, businessId }: NewIntent) {
  inUse?.add(intentId);
  await keepRecord({
    intentId,
    stripeAccountId: stripeAccountId ?? null,
    amountCents,
    businessId: Number(businessId ?? getCurrentTenantScope().businessId),
  });
}

const voids = new Map<string, Promise<number>>();

/**
 * Gives the money of a card payment back. Resolves only when none is left on the card, to the cents that were, tip
 * included, and rejects with a `PaysRecordedOrderError` when it pays an order; after any other failure the card may still be
 * charged. May be repeated, also while it runs.
 */
export function voidIntent(intentId: string, stripeAccountId?: string | null): Promise<number> {
  const current =
    voids.get(intentId) ?? release(intentId, stripeAccountId).finally(() => voids.delete(intentId));
  voids.set(intentId, current);
  return current;
}

const isUnknownPayment = (error: unknown) =>
  error instanceof EdgeFunctionError && textField(error.data, 'code') === 'resource_missing';

async function release(intentId: string, accountInUse?: string | null): Promise<number> {
  const record = await findRecord(intentId);
  const stripeAccountId = record?.stripeAccountId ?? accountInUse;
  const { businessId } = record ?? {};
  try {
    const answer = await cancelOrRefund({ intentId, stripeAccountId, businessId, actionType: 'cancel' });
    await forgetIntents([intentId]);
    return readCents(at(answer, 'amount'));
  } catch (error) {
    if (isNetworkError(error)) throw error;
    const isRecorded = Boolean(await fetchChargeOfIntent(intentId));
    // Without its account it was looked for in today's, which need not be the one that took it.
    const isGone = Boolean(stripeAccountId) && isUnknownPayment(error);
    if (!isRecorded && !isGone) throw error;
    await forgetIntents([intentId]);
    if (isRecorded) throw new PaysRecordedOrderError(error);
    console.warn(`[openIntents] The card processor knows no payment ${intentId}; it is forgotten.`);
    return 0;
  }
}

/** Releases what ended payments left on cards: to be called at start and when the network returns. Never rejects. */
export async function settleOpenIntents(): Promise<void> {
  const givenBack: string[] = [];
  for (const { intentId, orderKey } of await findRecords()) {
    // A release may take long; by now this one may pay an order.
    const isLeft = await findRecord(intentId);
    if (!isLeft || inUse?.has(intentId) || voids.has(intentId)) continue;
    try {
      const cents = await voidIntent(intentId);
      if (cents > 0) givenBack.push(formatMoneyCents(cents));
    } catch (error) {
      if (error instanceof PaysRecordedOrderError) await endSale(orderKey);
    }
  }
  if (givenBack.length) tellGivenBack(givenBack);
}

/** The order was recorded without an answer, so its cart still looks unpaid. */
async function endSale(orderKey: string | undefined): Promise<void> {
  await storedCartIsRead;
  const { orderKey: current, clearCart } = useCartStore.getState();
  const isInCart = orderKey !== undefined && orderKey === current?.key;
  if (isInCart) {
    const others = (await findRecords()).filter((record) => record.orderKey === orderKey);
    await forgetIntents(others.map(({ intentId }) => intentId));
    clearCart();
  }
  tellAlreadyPaid(isInCart);
}

const LONGEST_WAIT_MS = 10_000;

/**
 * Whether the cart may be charged. While the answer to a card sale of it is missing, that is looked up first: the guest
 * may have paid. Staff learn of every other outcome.
 */
export async function settleCart(onWait: () => void): Promise<boolean> {
  const key = useCartStore.getState().orderKey?.key;
  const isUnsettled = async () =>
    key !== undefined && (await findRecords()).some(({ orderKey }) => orderKey === key);
  if (!(await isUnsettled())) return true;

  onWait();
  const settled = Promise.allSettled(voids.values()).then(settleOpenIntents);
  await inTime(settled, LONGEST_WAIT_MS).catch(() => {});
  if (await isUnsettled()) {
    tellNotSettled();
    return false;
  }
  // Paid after all, it was emptied.
  return useCartStore.getState().orderKey?.key === key;
}
