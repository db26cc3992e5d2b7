import { Linking, type Permission, PermissionsAndroid, Platform } from 'react-native';
import type * as Base from './permissions';

const { ACCESS_FINE_LOCATION, ACCESS_COARSE_LOCATION, BLUETOOTH_SCAN, BLUETOOTH_CONNECT } =
  PermissionsAndroid.PERMISSIONS;
const ANDROID_12 = 31;

async function request(bluetooth: Permission[]): Promise<boolean> {
  // Android 12 may ignore a request for the exact location that doesn't ask for the approximate one too.
  const answers = await PermissionsAndroid.requestMultiple([
    ACCESS_FINE_LOCATION,
    ACCESS_COARSE_LOCATION,
    ...bluetooth,
  ]);
  const isGranted = (permission: Permission) => answers[permission] === PermissionsAndroid.RESULTS.GRANTED;
  // Readers are found with the approximate location as well.
  return (isGranted(ACCESS_FINE_LOCATION) || isGranted(ACCESS_COARSE_LOCATION)) && bluetooth.every(isGranted);
}

export const requestReaderPermissions: typeof Base.requestReaderPermissions = () =>
  request(Number(Platform.Version) >= ANDROID_12 ? [BLUETOOTH_SCAN, BLUETOOTH_CONNECT] : []);

export const requestReaderLocation: typeof Base.requestReaderLocation = () => request([]);

export const openAppSettings: typeof Base.openAppSettings = () => Linking.openSettings();
