import { translate } from '../../app/i18n/translate';
import { showNativeAlert } from '../../platform/alert';
import { areLocationServicesEnabled, enableNetworkLocation } from '../../platform/location';
import { openAppSettings, requestReaderLocation, requestReaderPermissions } from '../../platform/permissions';

interface Explanation {
  title: string;
  text: string;
  cancel: string;
  openSettings: string;
}

/** A refusal shows where to change one's mind. */
async function request(permissions: Promise<boolean>, explain: () => Explanation): Promise<boolean> {
  const isGranted = await permissions.catch(() => null);
  if (isGranted === false) {
    const { title, text, cancel, openSettings } = explain();
    showNativeAlert(title, text, [
      { text: cancel, style: 'cancel' },
      { text: openSettings, onPress: () => void openAppSettings() },
    ]);
  }
  return isGranted === true;
}

/** Asks for what finding a Bluetooth reader takes. */
export const requestTerminalPermissionsFlow = () =>
  request(requestReaderPermissions(), () => ({
    title: 'Permissions Required',
    text: 'Location and Bluetooth permissions are required to discover Stripe Terminal Bluetooth hardware.',
    cancel: 'Cancel',
    openSettings: 'Open Settings',
  }));

/** Asks for what finding any other reader takes: the reader's library looks for none without the location. */
export const requestLocationFlow = () =>
  request(requestReaderLocation(), () => ({
    title: translate('cardReader.locationNeeded'),
    text: translate('cardReader.allowLocation'),
    cancel: translate('common.cancel'),
    openSettings: translate('cardReader.openSettings'),
  }));

/** Neither Android nor the reader's library finds a reader while location services are off. */
export async function requestLocationServices(): Promise<boolean> {
  if (await areLocationServicesEnabled()) return true;
  await enableNetworkLocation().catch(() => {});
  return areLocationServicesEnabled();
}
