import { isRecord, messageOf } from '../../app/shared/fields';
import { readNumber } from '../../app/shared/numbers';
import { showToast } from '../../app/store/toasts';
import type { DeviceFailure, ReaderSoftwareUpdate } from '../../platform/readerRecords';
import { isCanceled, NOT_INITIALIZED, withoutFailing } from './failures';
import { getReaderSoftwareVersion, readerLabel } from './readerModels';
import { ensureSdkInitialized, readySdk } from './sdk';
import { adoptReader, syncNativeReaderState } from './sync';
import type { ReaderUpdateCheckResult } from './types';
import { show, shown } from './view';

const ESTIMATES = new Map<string | undefined, string>([
  ['estimateLessThan1Minute', '< 1 min'],
  ['estimate1To2Minutes', '1-2 min'],
  ['estimate2To5Minutes', '2-5 min'],
  ['estimate5To15Minutes', '5-15 min'],
]);

export const formatEstimatedUpdateTime = (estimate?: string): string => ESTIMATES.get(estimate) ?? '2-5 min';

/** From 0 to 1, whatever the reader's library reports. */
export function normalizeUpdateProgress(progress: unknown): number {
  const value = readNumber(isRecord(progress) ? progress['progress'] : progress);
  return Number.isFinite(value) ? Math.min(1, Math.max(0, value)) : 0;
}

const versionOf = ({ deviceSoftwareVersion: version }: ReaderSoftwareUpdate) =>
  version ? ` (v${version})` : '';

/** Looks for an update of the connected reader and starts to install it. Never fails. */
export async function installReaderUpdate(): Promise<ReaderUpdateCheckResult> {
  show({ isCheckingReaderUpdate: true });
  try {
    return await executeInstallReaderUpdateFlow();
  } catch (failure) {
    return refuse('Reader Update Failed', messageOf(failure) || 'Failed to start reader firmware update.');
  } finally {
    show({ isCheckingReaderUpdate: false });
  }
}

function refuse(title: string, text: string, message = text): ReaderUpdateCheckResult {
  showToast('error', title, text);
  return { ok: false, started: false, error: { message } };
}

async function executeInstallReaderUpdateFlow(): Promise<ReaderUpdateCheckResult> {
  const sdk = await ensureSdkInitialized().catch((failure: unknown) => messageOf(failure) || NOT_INITIALIZED);
  if (typeof sdk === 'string') return refuse('Reader Update Unavailable', sdk);

  adoptReader(await sdk.getConnectedReader().catch(() => null));
  const { connectedReader: reader, availableReaderUpdate } = shown();
  if (!reader) {
    return refuse(
      'No Reader Connected',
      'Connect your Stripe Terminal reader before checking for firmware updates.',
      'No Stripe Terminal reader connected.',
    );
  }
  const update = reader.availableUpdate ?? availableReaderUpdate;
  if (update) {
    const { error } = await sdk.installAvailableUpdate();
    if (error) throw error;
    return { ok: true, started: true, update };
  }
  const currentVersion = getReaderSoftwareVersion(reader);
  showToast(
    'success',
    'Reader Firmware Up to Date',
    currentVersion
      ? `${readerLabel(reader)} is already on the latest firmware (v${currentVersion}).`
      : `No pending firmware updates reported for ${readerLabel(reader)}.`,
  );
  return { ok: true, started: false, upToDate: true, currentVersion };
}

/** The library reports the end of the installation. */
export const cancelReaderUpdate = () => withoutFailing(readySdk()?.cancelInstallingUpdate());

export function onUpdateReported(update: ReaderSoftwareUpdate): void {
  show({ availableReaderUpdate: update });
  const { deviceSoftwareVersion: version } = update;
  if (version) {
    showToast('info', 'Reader Update Available', `Firmware v${version} is ready to install in Settings.`);
  }
}

export function onUpdateStarted(update: ReaderSoftwareUpdate): void {
  show({
    isUpdatingReader: true,
    availableReaderUpdate: update,
    connectionMessage: `Installing reader firmware update${versionOf(update)}. Please do not turn off the reader...`,
  });
}

export function onUpdateProgress(progress: number): void {
  const updateProgress = normalizeUpdateProgress(progress);
  const percent = Math.round(updateProgress * 100);
  show({ updateProgress, connectionMessage: `Installing Reader Update: ${percent}%...` });
}

export function onUpdateFinished({
  error,
  ...update
}: ReaderSoftwareUpdate & { error?: DeviceFailure }): void {
  show({ isUpdatingReader: false, updateProgress: 0, connectionMessage: '' });
  if (!error) {
    show({ availableReaderUpdate: null });
    void syncNativeReaderState();
    const text = `Update installed${versionOf(update)}. Reader LEDs may flash while restarting.`;
    showToast('success', 'Reader Firmware Updated', text);
  } else if (isCanceled(error)) {
    showToast('info', 'Reader Update Canceled', 'Firmware installation was canceled.');
  } else {
    const text = error.message || 'Reader firmware update could not be completed.';
    showToast('error', 'Reader Update Failed', text);
  }
}
