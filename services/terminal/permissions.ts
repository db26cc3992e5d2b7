import { showNativeAlert } from '../../platform/alert';
import { areLocationServicesEnabled, enableNetworkLocation } from '../../platform/location';
import { openAppSettings, requestReaderPermissions } from '../../platform/permissions';

/** Asks for what finding a Bluetooth reader takes; a refusal shows where to change one's mind. */
export async function requestTerminalPermissionsFlow(): Promise<boolean> {
  const isGranted = await requestReaderPermissions().catch(() => null);
  if (isGranted === false) {
    showNativeAlert(
      'Permissions Required',
      'Location and Bluetooth permissions are required to discover Stripe Terminal Bluetooth hardware.',
      [
        { text: 'Cancel', style: 'cancel' },
        { text: 'Open Settings', onPress: () => void openAppSettings() },
      ],
    );
  }
  return isGranted === true;
}

/** Android finds no Bluetooth device while location services are off. */
export async function requestLocationServices(): Promise<boolean> {
  if (await areLocationServicesEnabled()) return true;
  await enableNetworkLocation().catch(() => {});
  return areLocationServicesEnabled();
}
