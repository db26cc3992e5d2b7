/** Asks for all that finding a Bluetooth reader takes; true when it is granted. */
export async function requestReaderPermissions(): Promise<boolean> {
  return true;
}

/** Asks for what finding any other card reader takes; true when it is granted. */
export async function requestReaderLocation(): Promise<boolean> {
  return true;
}

/** Opens the system's settings of this app. */
export async function openAppSettings(): Promise<void> {}
