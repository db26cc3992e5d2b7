import { storage } from '../../../platform/storage';

/** A card payment that was begun and pays no recorded order yet. */
export interface OpenIntent {
  intentId: string;
  stripeAccountId: string | null;
  businessId: number;
  /** What the card is charged, without a tip given on the reader. */
  amountCents: number;
}

const PREFIX = 'open-card-intent:';
const records = new Map<string, OpenIntent>();

/** A full device must not stop the sale: the record then lasts until the app ends. */
const warn = (error: unknown) => console.warn('[openIntents] A card payment could not be stored:', error);

export async function keepRecord(intent: OpenIntent): Promise<void> {
  const name = PREFIX + intent.intentId;
  records.set(name, intent);
  await storage.setItem(name, JSON.stringify(intent)).catch(warn);
}

async function dropRecord(intentId: string): Promise<void> {
  const name = PREFIX + intentId;
  records.delete(name);
  await storage.removeItem(name).catch(warn);
}

/** For intents that were released or that pay an order which the backend has recorded. */
export async function forgetIntents(intentIds: readonly string[]): Promise<void> {
  await Promise.all(intentIds.map(dropRecord));
}

async function readRecord(name: string): Promise<OpenIntent | null> {
  const known = records.get(name);
  if (known) return known;
  try {
    return JSON.parse((await storage.getItem(name)) ?? 'null');
  } catch (error) {
    warn(error);
    return null;
  }
}

/** What a card payment of this run of the app is charged; 0 when it is closed. */
export const openAmountCents = (intentId: string) => records.get(PREFIX + intentId)?.amountCents ?? 0;

export const findRecord = (intentId: string) => readRecord(PREFIX + intentId);

export async function findRecords(): Promise<OpenIntent[]> {
  const stored = await storage.getAllKeys().catch(() => []);
  const names = new Set([...records.keys(), ...stored.filter((name) => name.startsWith(PREFIX))]);
  return (await Promise.all(Array.from(names, readRecord))).filter((record) => record !== null);
}
