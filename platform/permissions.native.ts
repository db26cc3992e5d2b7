import { Linking, PermissionsAndroid, Platform } from 'react-native';
import type * as Base from './permissions';

const { ACCESS_FINE_LOCATION, ACCESS_COARSE_LOCATION, BLUETOOTH_SCAN, BLUETOOTH_CONNECT } =
  PermissionsAndroid.PERMISSIONS;
const ANDROID_12 = 31;

export const requestReaderPermissions: typeof Base.requestReaderPermissions = async () => {
  const bluetooth = Number(Platform.Version) >= ANDROID_12 ? [BLUETOOTH_SCAN, BLUETOOTH_CONNECT] : [];
  // Android 12 may ignore a request for the exact location that doesn't ask for the approximate one too.
  const answers = await PermissionsAndroid.requestMultiple([
    ACCESS_FINE_LOCATION,
    ACCESS_COARSE_LOCATION,
    ...bluetooth,
  ]);
  const isGranted = (permission: keyof typeof answers) =>
    answers[permission] === PermissionsAndroid.RESULTS.GRANTED;
  // Readers are found with the approximate location as well.
  return (isGranted(ACCESS_FINE_LOCATION) || isGranted(ACCESS_COARSE_LOCATION)) && bluetooth.every(isGranted);
};

export const openAppSettings: typeof Base.openAppSettings = () => Linking.openSettings();
