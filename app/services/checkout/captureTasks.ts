import { storage } from '../../../platform/storage';

/** A completed order whose card payment still has to be captured. */
export interface CaptureTask {
  orderId: number;
  transactionId: number | null;
  tipCents: number | null;
  businessId: number;
  locationId: number | null;
  /** Where the order goes back to when the backend refuses. */
  previousStatus: string;
  key: string;
  /** Whether the backend may have heard of it. */
  wasAsked: boolean;
}

const PREFIX = 'pending-capture:';
const tasks = new Map<string, CaptureTask>();

/** A full device must not keep an order from being completed: the task then lasts until the app ends. */
const warn = (error: unknown) => console.warn('[PaymentOrchestrator] A capture could not be stored:', error);

export async function keepTask(task: CaptureTask): Promise<void> {
  const name = PREFIX + task.orderId;
  tasks.set(name, task);
  await storage.setItem(name, JSON.stringify(task)).catch(warn);
}

export async function dropTask({ orderId }: CaptureTask): Promise<void> {
  const name = PREFIX + orderId;
  tasks.delete(name);
  await storage.removeItem(name).catch(warn);
}

async function readTask(name: string): Promise<CaptureTask | null> {
  const known = tasks.get(name);
  if (known) return known;
  try {
    return JSON.parse((await storage.getItem(name)) ?? 'null');
  } catch (error) {
    warn(error);
    return null;
  }
}

export const findTask = (orderId: number) => readTask(PREFIX + orderId);

export async function findTasks(): Promise<CaptureTask[]> {
  const stored = await storage.getAllKeys().catch(() => []);
  const names = new Set([...tasks.keys(), ...stored.filter((name) => name.startsWith(PREFIX))]);
  return (await Promise.all(Array.from(names, readTask))).filter((task) => task !== null);
}
