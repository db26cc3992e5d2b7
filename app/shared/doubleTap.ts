/** By then the second tap of a double one is over. */
export const DOUBLE_TAP_MS = 400;
