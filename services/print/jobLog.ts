import { translate } from '../../app/i18n/translate';
import { isRecord } from '../../app/shared/fields';
import { storage } from '../../platform/storage';
import { bytesToHexDump } from './markup';
import { scopedKey, type PrintScope } from './settings';
import type { PrinterConfiguration, PrintJobRecord, SendOutcome } from './types';

export interface JobLog {
  last: PrintJobRecord | null;
  /** Newest first. */
  recent: PrintJobRecord[];
}

export const EMPTY_LOG: JobLog = { last: null, recent: [] };

const LAST_JOB_KEY = 'printer_last_receipt_log';
const RECENT_JOBS_KEY = 'printer_recent_receipt_logs';
const MOST_KEPT = 10;
const MOST_READ = 25;

interface FinishedJob {
  title: string;
  plainTextPreview: string;
  byteString: string;
  outcome: SendOutcome;
  printer: PrinterConfiguration;
}

export function describeJob({
  title,
  plainTextPreview,
  byteString,
  outcome,
  printer,
}: FinishedJob): PrintJobRecord {
  const now = new Date();
  const { ip, port, paperWidth } = printer;
  return {
    id: `job_${now.getTime()}`,
    title,
    timestamp: now.toISOString(),
    target: ip ? `${ip}:${port}` : translate('reports.printService.notConfigured'),
    printerIP: ip || null,
    printerPort: port,
    paperWidth,
    transportMode: outcome.transportMode,
    sentPhysical: outcome.sentPhysical,
    error: outcome.error,
    byteCount: byteString.length,
    plainTextPreview,
    hexDump: bytesToHexDump(byteString),
  };
}

export function addJob({ recent }: JobLog, job: PrintJobRecord): JobLog {
  const { hexDump: _dump, ...summary } = job;
  return { last: job, recent: [summary, ...recent].slice(0, MOST_KEPT) };
}

const isJob = (value: unknown): value is PrintJobRecord =>
  isRecord(value) && typeof value['id'] === 'string' && typeof value['title'] === 'string';

async function readJson(key: string): Promise<unknown> {
  const text = await storage.getItem(key);
  try {
    return JSON.parse(text ?? 'null');
  } catch {
    return null;
  }
}

export async function readJobLog(scope: PrintScope): Promise<JobLog> {
  const [last, recent] = await Promise.all([
    readJson(scopedKey(LAST_JOB_KEY, scope)),
    readJson(scopedKey(RECENT_JOBS_KEY, scope)),
  ]);
  return {
    last: isJob(last) ? last : null,
    recent: Array.isArray(recent) ? recent.slice(0, MOST_READ).filter(isJob) : [],
  };
}

export async function writeJobLog(scope: PrintScope, { last, recent }: JobLog): Promise<void> {
  await Promise.all([
    storage.setItem(scopedKey(LAST_JOB_KEY, scope), JSON.stringify(last)),
    storage.setItem(scopedKey(RECENT_JOBS_KEY, scope), JSON.stringify(recent)),
  ]);
}
