export type HapticKind = 'light' | 'success' | 'warning';

/** Lets the device be felt, where it can. */
export function playHaptic(_kind: HapticKind): void {}
