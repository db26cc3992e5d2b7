import type { KeyValueStore } from './storage';

/** What the splitting store stands on. `multiSet` and `multiRemove` must do all or nothing. */
export interface BatchStore {
  getItem: (key: string) => Promise<string | null>;
  getAllKeys: () => Promise<readonly string[]>;
  multiSet: (pairs: [string, string][]) => Promise<void>;
  multiRemove: (keys: readonly string[]) => Promise<void>;
}

const HEAD = '~pieces:';
const PIECE = /^~piece:(\d+):(.*)$/s;
const pieceKey = (key: string, index: number) => `~piece:${index}:${key}`;

/**
 * Android hands no row above 2 MB back, though it stores one. A character takes up to 3 bytes.
 * So a long value lies in pieces, and its own key only says how many there are.
 */
export function splitLongValues(base: BatchStore, pieceLength = 500_000): KeyValueStore {
  let lastWrite: Promise<unknown> = Promise.resolve();
  let readsSince: Promise<unknown> = lastWrite;
  let pieceCounts: Map<string, number> | undefined;

  // A read between two writes of the same value would join pieces of both. Reads go side by side.
  function readInTurn<T>(work: () => Promise<T>): Promise<T> {
    const turn = lastWrite.then(work).catch(rethrow);
    const end = turn.then(forget, forget);
    readsSince = readsSince.then(() => end);
    return turn;
  }

  function writeInTurn(work: () => Promise<void>): Promise<void> {
    const turn = Promise.all([lastWrite, readsSince]).then(work).catch(rethrow);
    lastWrite = turn.catch(() => undefined);
    return turn;
  }

  async function storedPieces(): Promise<Map<string, number>> {
    pieceCounts ??= countPieces(await base.getAllKeys());
    return pieceCounts;
  }

  async function write(key: string, value: string): Promise<void> {
    const counts = await storedPieces();
    const before = counts.get(key) ?? 0;
    const pieces = value.length > pieceLength || value.startsWith(HEAD) ? cut(value, pieceLength) : [];
    const own: [string, string] = [key, pieces.length > 0 ? HEAD + pieces.length : value];
    await base.multiSet([own, ...pieces.map((piece, i): [string, string] => [pieceKey(key, i), piece])]);
    counts.set(key, Math.max(before, pieces.length));
    if (before > pieces.length) {
      // The value is safe by now. Pieces that stay behind are removed with the next write.
      await base.multiRemove(pieceKeys(key, pieces.length, before)).then(
        () => counts.set(key, pieces.length),
        () => undefined,
      );
    }
  }

  async function read(key: string): Promise<string | null> {
    const value = await base.getItem(key);
    if (!value?.startsWith(HEAD)) return value;
    const count = Number(value.slice(HEAD.length));
    const pieces = await Promise.all(pieceKeys(key, 0, count).map((piece) => base.getItem(piece)));
    if (pieces.includes(null)) throw new Error(`A part of the stored value "${key}" is missing`);
    return pieces.join('');
  }

  async function remove(keys: readonly string[]): Promise<void> {
    const counts = await storedPieces();
    await base.multiRemove(keys.flatMap((key) => [key, ...pieceKeys(key, 0, counts.get(key) ?? 0)]));
    for (const key of keys) counts.delete(key);
  }

  return {
    getItem: (key) => readInTurn(() => read(key)),
    setItem: (key, value) => writeInTurn(() => write(key, value)),
    removeItem: (key) => writeInTurn(() => remove([key])),
    multiRemove: (keys) => writeInTurn(() => remove(keys)),
    getAllKeys: () => readInTurn(async () => (await base.getAllKeys()).filter((key) => !PIECE.test(key))),
  };
}

/** What was read would stay in memory as long as the promise that tells of its end. */
const forget = () => {};

function pieceKeys(key: string, from: number, to: number): string[] {
  return Array.from({ length: Math.max(0, to - from) }, (_, i) => pieceKey(key, from + i));
}

function countPieces(keys: readonly string[]): Map<string, number> {
  const counts = new Map<string, number>();
  for (const stored of keys) {
    const [, index, key] = PIECE.exec(stored) ?? [];
    if (key !== undefined) counts.set(key, Math.max(counts.get(key) ?? 0, Number(index) + 1));
  }
  return counts;
}

function cut(value: string, length: number): string[] {
  const pieces: string[] = [];
  for (let start = 0; start < value.length;) {
    let end = start + length;
    // Half of a surrogate pair would not survive the way into the database.
    if (/[\uD800-\uDBFF]/.test(value.charAt(end - 1))) end += 1;
    pieces.push(value.slice(start, end));
    start = end;
  }
  return pieces;
}

// The batch operations reject with a list of errors.
function rethrow(reason: unknown): never {
  const first: unknown = Array.isArray(reason) ? reason[0] : reason;
  throw first instanceof Error ? first : new Error(`The device's storage failed: ${String(first)}`);
}
