/**
 * Functions that the tablet's engine lacks. Libraries may use them as well, so they are there before anything else runs,
 * and no loop over an array's own keys meets them.
 */
if (!('toSorted' in Array.prototype)) {
  // oxlint-disable-next-line no-extend-native -- the language has it, only this engine doesn't
  Object.defineProperty(Array.prototype, 'toSorted', {
    value(this: unknown[], compare?: (one: unknown, other: unknown) => number) {
      return Array.from(this).sort(compare);
    },
    configurable: true,
    writable: true,
  });
}
