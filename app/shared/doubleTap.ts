/** By then the second tap of a double one is over. */
export const DOUBLE_TAP_MS = 400;

/** A slow one's, too. Longer than a whole screen may wait: only what would do harm is kept from taps for so long. */
export const SLOW_SECOND_TAP_MS = 800;
