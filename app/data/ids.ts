/** The usable ids among rows' values or typed texts, as numbers, each once, in their order. */
export function positiveIds(values: readonly unknown[]): number[] {
  const ids = values.map(Number).filter((id) => Number.isFinite(id) && id > 0);
  return [...new Set(ids)];
}

/** Long id lists go out in several requests, since an address has a greatest length. */
export function chunksOf<Value>(values: readonly Value[], size: number): Value[][] {
  const starts = Array.from({ length: Math.ceil(values.length / size) }, (_, chunk) => chunk * size);
  return starts.map((start) => values.slice(start, start + size));
}
