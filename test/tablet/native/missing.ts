/**
 * Removes what Node.js has and the tablet's engine lacks. The list was read from Hermes 250829098.0.10, the engine of
 * React Native 0.85: whoever renews React Native reads it anew.
 */
const TypedArray = Object.getPrototypeOf(Uint8Array) as { prototype: object };
const AnyIterator = Object.getPrototypeOf(Object.getPrototypeOf([].values())) as object;

const MISSING: [owner: object, names: string][] = [
  [globalThis, 'AsyncDisposableStack Atomics DisposableStack FinalizationRegistry Float16Array Iterator'],
  [globalThis, 'SharedArrayBuffer SuppressedError Temporal WebAssembly'],
  [Array, 'fromAsync'],
  [Array.prototype, 'toSorted'],
  [ArrayBuffer.prototype, 'detached maxByteLength resizable resize transfer transferToFixedLength'],
  [DataView.prototype, 'getFloat16 setFloat16'],
  [Date.prototype, 'toTemporalInstant'],
  [Intl, 'DisplayNames DurationFormat ListFormat Locale PluralRules RelativeTimeFormat'],
  [Intl, 'Segmenter supportedValuesOf'],
  [Intl.DateTimeFormat.prototype, 'formatRange formatRangeToParts'],
  [Intl.NumberFormat.prototype, 'formatRange formatRangeToParts'],
  [JSON, 'isRawJSON rawJSON'],
  [Map, 'groupBy'],
  [Map.prototype, 'getOrInsert getOrInsertComputed'],
  [Math, 'f16round sumPrecise'],
  [Object, 'groupBy'],
  [Promise, 'try withResolvers'],
  [RegExp, 'escape'],
  [RegExp.prototype, 'unicodeSets'],
  [Symbol, 'asyncDispose dispose'],
  [Uint8Array, 'fromBase64 fromHex'],
  [Uint8Array.prototype, 'setFromBase64 setFromHex toBase64 toHex'],
  [WeakMap.prototype, 'getOrInsert getOrInsertComputed'],
  [TypedArray.prototype, 'toReversed toSorted with'],
  [AnyIterator, 'drop every filter find flatMap forEach map reduce some take toArray'],
];

for (const [owner, names] of MISSING) {
  for (const name of names.split(' ')) Reflect.deleteProperty(owner, name);
}

/** It reads dates in ISO format only. */
const ISO = /^\d{4}(-\d\d(-\d\d(T\d\d:\d\d(:\d\d(\.\d+)?)?(Z|[+-]\d\d:?\d\d)?)?)?)?$/;
const parse = Date.parse;
Date.parse = (text) => (ISO.test(text) ? parse(text) : NaN);
