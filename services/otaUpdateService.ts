import { fetchLatestAppRelease } from '../app/data/restaurant/releases';
import { translate } from '../app/i18n/translate';
import { isRecord } from '../app/shared/fields';
import { openAfter } from '../app/store/openAfter';
import { openAddress } from '../platform/browser';
import { storage } from '../platform/storage';
import { bundleUpdates } from '../platform/updates';
import {
  APP_NAME,
  CHANNEL,
  CURRENT_BINARY_VERSION,
  CURRENT_BUILD_NUMBER,
  CURRENT_RUNTIME_VERSION,
  DOWNLOADS_APK_URL,
  fetchHostedRelease,
  INSTALLED_RELEASE,
  parseVersionToBuildNumber,
  type PublishedRelease,
} from './updates/releases';

/** @public Named here for other programs. */
export {
  CURRENT_BINARY_VERSION,
  CURRENT_BUILD_NUMBER,
  CURRENT_RUNTIME_VERSION,
  DOWNLOADS_APK_URL,
  parseVersionToBuildNumber,
};

const STATE_KEY = 'zorvanik_pos_ota_state_v3';

/** The script bundle that was applied last. */
export interface OtaPatchInfo {
  patchId: string;
  versionLabel: string;
  channel: string;
  appliedAt: string;
}

/** What outlasts the app. */
interface OtaState {
  appliedOtaPatch: OtaPatchInfo | null;
  lastCheckedAt: string | null;
  latestRelease: PublishedRelease | null;
}

const NOTHING: OtaState = { appliedOtaPatch: null, lastCheckedAt: null, latestRelease: null };

export interface OtaStatus extends OtaState {
  appName: string;
  currentVersion: string;
  runtimeVersion: string;
  buildNumber: number;
  channel: string;
  bundleUpdatesEnabled: boolean;
  nativeUpdateId: string | null;
  isEmbeddedLaunch: boolean;
  latestRelease: PublishedRelease;
}

export interface OtaCheckResult {
  checkedAt: string;
  bundleUpdateAvailable: boolean;
  bundleManifestId: string | null;
  hasNewerApk: boolean;
  latestRelease: PublishedRelease;
  appliedOtaPatch: OtaPatchInfo | null;
}

export interface OtaApplyResult {
  reloadedNative: boolean;
  upToDate: boolean;
  patchInfo?: OtaPatchInfo;
}

/** "09:05:07 PM" on the device's clock. */
const timeOfDay = () =>
  new Date().toLocaleTimeString('en-US', { hour: '2-digit', minute: '2-digit', second: '2-digit' });

export const bundleLabel = (runtimeVersion: string, manifestId: string | null) =>
  `${runtimeVersion}-ota (${manifestId?.slice(0, 8) ?? 'live'})`;

/** The newest of the releases, but none older than the installed package. */
const newestOf = (releases: readonly (PublishedRelease | null | undefined)[]): PublishedRelease =>
  releases
    .filter((release) => release != null)
    .filter((release) => release.build_number >= CURRENT_BUILD_NUMBER)
    .toSorted((a, b) => b.build_number - a.build_number)[0] ?? INSTALLED_RELEASE;

const valueOf = <Value>(answer: PromiseSettledResult<Value>) =>
  answer.status === 'fulfilled' ? answer.value : undefined;

/** Knows the installed build and finds newer ones: script bundles over the air, and whole packages. */
export class OtaUpdateService {
  readonly appName = APP_NAME;
  readonly currentVersion = CURRENT_BINARY_VERSION;
  readonly runtimeVersion = bundleUpdates?.runtimeVersion?.trim() || CURRENT_RUNTIME_VERSION;
  /** A package that was built for an older runtime still runs there, and is older than this bundle says. */
  readonly buildNumber = Math.min(
    parseVersionToBuildNumber(this.runtimeVersion) || CURRENT_BUILD_NUMBER,
    CURRENT_BUILD_NUMBER,
  );
  readonly channel = CHANNEL;
  private state = NOTHING;

  async getState(): Promise<OtaStatus> {
    await this.restore();
    return {
      appName: this.appName,
      currentVersion: this.currentVersion,
      runtimeVersion: this.runtimeVersion,
      buildNumber: this.buildNumber,
      channel: bundleUpdates?.channel ?? CHANNEL,
      bundleUpdatesEnabled: bundleUpdates?.isEnabled ?? false,
      nativeUpdateId: bundleUpdates?.updateId ?? null,
      isEmbeddedLaunch: bundleUpdates?.isEmbeddedLaunch ?? true,
      ...this.state,
      // A package that was installed since then brought its own bundle.
      appliedOtaPatch: bundleUpdates?.isEmbeddedLaunch ? null : this.state.appliedOtaPatch,
      latestRelease: this.knownRelease(),
    };
  }

  /** What the last check found, unless the installed package is newer by now. */
  private knownRelease(): PublishedRelease {
    return newestOf([this.state.latestRelease]);
  }

  private async restore(): Promise<void> {
    try {
      const stored: unknown = JSON.parse((await storage.getItem(STATE_KEY)) ?? 'null');
      if (isRecord(stored)) this.state = { ...NOTHING, ...stored };
    } catch {
      // What this run of the app knows is good enough.
    }
  }

  private async saveState(changes: Partial<OtaState>): Promise<void> {
    this.state = { ...this.state, ...changes };
    await storage.setItem(STATE_KEY, JSON.stringify(this.state)).catch(() => {});
  }

  /** Rejects when somebody who may know of a newer build could not be asked, unless another one offers it. */
  async checkForUpdates(): Promise<OtaCheckResult> {
    const checkedAt = timeOfDay();
    const answers = await Promise.allSettled([
      bundleUpdates?.isEnabled ? bundleUpdates.check() : undefined,
      fetchLatestAppRelease({ appName: APP_NAME, channel: CHANNEL }),
      fetchHostedRelease(),
    ]);
    const [bundle, listed, hosted] = answers;
    const { isAvailable = false, manifestId = null } = valueOf(bundle) ?? {};
    const offered = newestOf([valueOf(listed), valueOf(hosted)]);
    const failure = answers.find((answer) => answer.status === 'rejected');
    if (failure && !isAvailable && offered.build_number <= this.buildNumber) throw failure.reason;

    // Whoever didn't answer may be the one who told of it.
    const latestRelease = failure ? newestOf([offered, this.state.latestRelease]) : offered;
    await this.saveState({ lastCheckedAt: checkedAt, latestRelease });
    return {
      checkedAt,
      bundleUpdateAvailable: isAvailable,
      bundleManifestId: isAvailable ? (manifestId ?? 'unnamed') : null,
      hasNewerApk: latestRelease.build_number > this.buildNumber,
      latestRelease,
      appliedOtaPatch: this.state.appliedOtaPatch,
    };
  }

  /** Fetches the newest script bundle and restarts the app on it. Null when the restart was given up meanwhile. */
  async applyOtaBundleUpdate(): Promise<OtaApplyResult | null> {
    if (!bundleUpdates?.isEnabled) return { reloadedNative: false, upToDate: false };
    const { check, fetch, reload } = bundleUpdates;
    const fetched = check().then(({ isAvailable }) => (isAvailable ? fetch() : null));
    return openAfter(fetched, async (bundle) => {
      if (!bundle?.isNew) return { reloadedNative: false, upToDate: true };
      const patchInfo = await this.notePatch(bundle.manifestId);
      await reload();
      return { reloadedNative: true, upToDate: false, patchInfo };
    });
  }

  private async notePatch(manifestId: string | null): Promise<OtaPatchInfo> {
    const appliedAt = timeOfDay();
    const patchInfo: OtaPatchInfo = {
      patchId: manifestId ?? `ota-${Date.now()}`,
      versionLabel: bundleLabel(this.runtimeVersion, manifestId),
      channel: this.channel,
      appliedAt,
    };
    await this.saveState({ appliedOtaPatch: patchInfo, lastCheckedAt: appliedAt });
    return patchInfo;
  }

  /** Has the system's browser download the newest package. The tablet installs it only when the maker signed it. */
  async downloadLatestApk(): Promise<{ opened: true; url: string }> {
    const url = this.knownRelease().apk_download_url || DOWNLOADS_APK_URL;
    if (!url.startsWith('https://')) throw new Error(translate('settingsTab.noPackage'));
    await openAddress(url);
    return { opened: true, url };
  }
}

export const otaUpdateService = new OtaUpdateService();
/** @public Named here for other programs. */
export default otaUpdateService;
