import { messageOf, textField } from '../../app/shared/fields';
import type { DeviceFailure } from '../../platform/readerRecords';
import { inTime } from '../../platform/timeLimit';
import type { DiscoveryType, ReaderOutcome } from './types';

export const NOT_INITIALIZED = 'Stripe Terminal SDK is not initialized.';
export const MISSING_LOCATION = 'Missing Stripe Terminal location ID for this store.';
export const SIMULATED_IN_LIVE_MODE =
  'Simulated readers are only available in Sandbox Test mode. Switch Stripe Mode to Test or turn off Simulation Mode.';

const codeAndMessage = (failure: unknown) => `${textField(failure, 'code')} ${messageOf(failure)}`;

/** The reader's library answers with records; within the app a failure is thrown. */
export const toError = ({ code, message }: DeviceFailure): Error =>
  Object.assign(new Error(message), { code });

const LONGEST_WAIT_MS = 3_000;

/** A reader that is switched off or out of range may leave a question open for ever, with staff waiting. */
export const soon = <Answer>(answer: Promise<Answer>) => inTime(answer, LONGEST_WAIT_MS);

/** Answers with the failure of a step in which nobody expects one. */
export async function withoutFailing(step: Promise<ReaderOutcome> | undefined): Promise<ReaderOutcome> {
  try {
    return step ? await soon(step) : {};
  } catch (failure) {
    return { error: { message: messageOf(failure) } };
  }
}

export const isCanceled = (failure: unknown) => /cancel/i.test(codeAndMessage(failure));
export const isTimeout = (failure: unknown) => /time.?out/i.test(codeAndMessage(failure));

type Rule = [pattern: RegExp, text: string];

const BLUETOOTH_OFF = /bluetooth.*(off|disabled|unavailable)|BLUETOOTH_ERROR|BLUETOOTH_DISABLED/i;

const DISCOVERY_RULES: Record<DiscoveryType, Rule[]> = {
  bluetooth: [
    [
      BLUETOOTH_OFF,
      'Bluetooth is turned off or unavailable on this device. Enable Bluetooth in device settings and try again.',
    ],
    [
      /location.*(disabled|off|services)|LOCATION_SERVICES_DISABLED/i,
      'Location Services (GPS) must be enabled on this device to discover Bluetooth readers.',
    ],
    [
      /permission|BLUETOOTH_SCAN|BLUETOOTH_CONNECT/i,
      'Bluetooth and Location permissions are required to discover Bluetooth readers (Stripe Reader M2 / BBPOS Chipper 2X BT). Grant permissions in app settings and try again.',
    ],
    [
      /busy|already.*discover/i,
      'A reader scan is already in progress. Please wait or cancel the current scan and try again.',
    ],
  ],
  usb: [
    [
      /permission|usb.*denied|denied.*usb/i,
      'Android USB permission was denied. Reconnect the reader via USB and tap OK on the USB permission prompt.',
    ],
  ],
  internet: [],
};

const textFor = (failure: unknown, rules: Rule[]) =>
  rules.find(([pattern]) => pattern.test(codeAndMessage(failure)))?.[1];

export function formatDiscoveryError(failure: unknown, type: DiscoveryType = 'bluetooth'): string {
  return textFor(failure, DISCOVERY_RULES[type]) ?? (messageOf(failure) || 'Reader discovery failed.');
}

export function formatConnectError(
  failure: unknown,
  isSmartReader = false,
  label = 'Stripe Terminal reader',
): string {
  const known = textFor(failure, [
    [
      BLUETOOTH_OFF,
      'Bluetooth is turned off or unavailable. Turn on Bluetooth in tablet settings and tap the reader again.',
    ],
    [
      /pair|bond|passkey|pin|auth/i,
      'Bluetooth pairing was not completed. Tap the reader again and accept the tablet Bluetooth pairing prompt.',
    ],
    [
      /timed?.?out|133|gatt|unreachable|not.?found|out.?of.?range/i,
      `Could not reach ${label}. Ensure the reader is powered on and nearby, then tap to try again.`,
    ],
    [/cancel/i, 'Reader pairing was canceled. Tap the reader to try again.'],
    [
      /busy|already.*connect/i,
      'Another reader connection is already in progress. Please wait a moment and try again.',
    ],
  ]);
  if (known) return known;
  const message = messageOf(failure);
  if (message) return message;
  if (/location/i.test(codeAndMessage(failure))) return MISSING_LOCATION;
  return isSmartReader
    ? 'Could not connect to the smart reader. Please try again.'
    : `Could not pair with ${label}. Please try again.`;
}
