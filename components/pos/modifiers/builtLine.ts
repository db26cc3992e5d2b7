import { SLOW_SECOND_TAP_MS } from '../../../app/shared/doubleTap';

let builtAt = -Infinity;

export function noteBuiltLine(): void {
  builtAt = performance.now();
}

/** Whether a second tap on "Save & Add" may still come. */
export const isLineJustBuilt = (): boolean => performance.now() - builtAt < SLOW_SECOND_TAP_MS;
