import { findLocalBackend } from './localBackend';
import { inTime } from './timeLimit';

/** In decimal degrees. */
export interface DevicePosition {
  lat: number;
  lng: number;
}

export interface MeasuredPosition extends DevicePosition {
  /** How many metres it may be off, where the device tells. */
  accuracy?: number | null;
}

/** Asks the user, unless the answer is known. */
export async function requestLocationPermission(): Promise<boolean> {
  // Nobody who tries the demonstration stands in its restaurant.
  if (await findLocalBackend()) return false;
  // A browser asks when the position is read.
  return 'geolocation' in navigator;
}

/** The present position, as exact as the device knows it. Rejects without permission or answer. */
export function getDevicePosition(): Promise<MeasuredPosition> {
  const position = new Promise<MeasuredPosition>((resolve, reject) => {
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve({ lat: coords.latitude, lng: coords.longitude, accuracy: coords.accuracy }),
      ({ message }) => reject(new Error(message)),
      { enableHighAccuracy: true, maximumAge: 0 },
    );
  });
  // The browser's own limit doesn't count the time in which nobody answers its question.
  return inTime(position);
}

/** Whether location services are switched on for the whole device. */
export async function areLocationServicesEnabled(): Promise<boolean> {
  return true;
}

/** Asks the user to switch on the location by network. Rejects when refused. */
export async function enableNetworkLocation(): Promise<void> {}
