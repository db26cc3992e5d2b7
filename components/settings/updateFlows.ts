import { translate } from '../../app/i18n/translate';
import { tellFailure } from '../../app/services/failure';
import { showToast } from '../../app/store/toasts';
import { type OtaCheckResult, type OtaStatus, otaUpdateService } from '../../services/otaUpdateService';

export const releaseTag = ({ latestRelease: release }: OtaStatus): string =>
  release.github_release_tag || `v${release.version}`;

/** A channel that has no name here is shown as it is stored. */
export const channelName = (channel: string): string =>
  translate(`settingsTab.channels.${channel}`, { defaultValue: channel });

/** Null when nobody could be asked. */
export async function checkOtaUpdatesFlow({ channel }: OtaStatus): Promise<OtaCheckResult | null> {
  try {
    const result = await otaUpdateService.checkForUpdates();
    const { bundleUpdateAvailable, hasNewerApk, latestRelease } = result;
    const { version, build_number: build } = latestRelease;
    const title = bundleUpdateAvailable
      ? translate('settings.ota.toastJsAvailable')
      : hasNewerApk
        ? translate('settings.ota.toastApkAvailable', { version })
        : translate('settings.ota.toastUpToDate');
    const text = translate('settings.ota.toastCheckDetail', {
      channel: channelName(channel),
      version,
      build,
    });
    showToast(bundleUpdateAvailable || hasNewerApk ? 'info' : 'success', title, text);
    return result;
  } catch (error) {
    tellFailure(translate('settings.ota.toastCheckFailed'), error);
    return null;
  }
}

export async function applyOtaPatchFlow(status: OtaStatus): Promise<void> {
  try {
    const result = await otaUpdateService.applyOtaBundleUpdate();
    if (!result) return;
    const { reloadedNative, upToDate, patchInfo } = result;
    if (reloadedNative) {
      const text = patchInfo?.versionLabel ?? translate('settings.ota.toastCheckedBundle');
      showToast('success', translate('settings.ota.toastBundleApplied'), text);
    } else if (upToDate) {
      const text = translate('settings.ota.toastAlreadyUpToDateDetail', { runtime: status.runtimeVersion });
      showToast('success', translate('settings.ota.toastAlreadyUpToDate'), text);
    } else {
      const action = translate('settings.ota.downloadApkBtn', { tag: releaseTag(status) });
      const text = translate('settings.ota.toastOtaDisabledDetail', { action });
      showToast('info', translate('settings.ota.toastOtaInfo'), text);
    }
  } catch (error) {
    tellFailure(translate('settings.ota.toastOtaError'), error);
  }
}

export async function downloadApkFlow({ latestRelease: { version } }: OtaStatus): Promise<void> {
  try {
    await otaUpdateService.downloadLatestApk();
    const text = translate('settings.ota.toastDownloadingApkDetail', { version });
    showToast('info', translate('settings.ota.toastDownloadingApk'), text);
  } catch (error) {
    tellFailure(translate('settingsTab.notDownloaded'), error);
  }
}
