import { KeptRecords } from '../keptRecords';

/** A card payment that was begun and pays no recorded order yet. */
export interface OpenIntent {
  intentId: string;
  stripeAccountId: string | null;
  businessId: number;
  /** What the card is charged, without a tip given on the reader. */
  amountCents: number;
  /** The key of the cart's order that it was sent to pay, as long as there is no answer. */
  orderKey?: string;
}

const records = new KeptRecords<OpenIntent>('open-card-intent:');

export const keepRecord = (intent: OpenIntent): Promise<void> => records.keep(intent.intentId, intent);

/** For intents that were released or that pay an order which the backend has recorded. */
export async function forgetIntents(intentIds: readonly string[]): Promise<void> {
  await Promise.all(intentIds.map((intentId) => records.drop(intentId)));
}

/** What a card payment of this run of the app is charged; 0 when it is closed. */
export const openAmountCents = (intentId: string) => records.peek(intentId)?.amountCents ?? 0;

/** To be awaited before a sale with these card payments goes to the backend. */
export async function keepSent(intentIds: readonly string[], orderKey: string): Promise<void> {
  for (const intentId of intentIds) {
    const record = await records.find(intentId);
    if (record) await records.keep(intentId, { ...record, orderKey });
  }
}

export const findRecord = (intentId: string): Promise<OpenIntent | null> => records.find(intentId);
export const findRecords = (): Promise<OpenIntent[]> => records.findAll();
