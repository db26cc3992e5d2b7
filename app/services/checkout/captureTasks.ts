import { KeptRecords } from '../keptRecords';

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

const tasks = new KeptRecords<CaptureTask>('pending-capture:');

export const keepTask = (task: CaptureTask): Promise<void> => tasks.keep(task.orderId, task);
export const dropTask = ({ orderId }: CaptureTask): Promise<void> => tasks.drop(orderId);
export const findTask = (orderId: number): Promise<CaptureTask | null> => tasks.find(orderId);
export const findTasks = (): Promise<CaptureTask[]> => tasks.findAll();
