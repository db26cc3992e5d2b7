/** Longer than `DOUBLE_TAP_MS`, after which the place takes taps again: all else that lies there must answer. */
const SLOW_SECOND_TAP_MS = 800;

let builtAt = -Infinity;

export function noteBuiltLine(): void {
  builtAt = performance.now();
}

/** Whether a second tap on "Save & Add" may still come. */
export const isLineJustBuilt = (): boolean => performance.now() - builtAt < SLOW_SECOND_TAP_MS;
