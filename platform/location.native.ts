import {
  Accuracy,
  enableNetworkProviderAsync,
  getCurrentPositionAsync,
  hasServicesEnabledAsync,
  requestForegroundPermissionsAsync,
} from 'expo-location';
import type * as Base from './location';
import { inTime } from './timeLimit';

export const requestLocationPermission: typeof Base.requestLocationPermission = async () =>
  (await requestForegroundPermissionsAsync()).granted;

export const getDevicePosition: typeof Base.getDevicePosition = async () => {
  const { coords } = await inTime(getCurrentPositionAsync({ accuracy: Accuracy.High }));
  return { lat: coords.latitude, lng: coords.longitude, accuracy: coords.accuracy };
};

export const areLocationServicesEnabled: typeof Base.areLocationServicesEnabled = hasServicesEnabledAsync;

export const enableNetworkLocation: typeof Base.enableNetworkLocation = enableNetworkProviderAsync;
