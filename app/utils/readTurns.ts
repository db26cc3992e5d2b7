import { inTime } from '../../platform/timeLimit';
import { registerResetOnScopeChange } from './authStorage';

/** Else news would stay away for as long as staff tick off one delivery after the other. */
const LONGEST_WAIT_MS = 30_000;

const changes = new Set<Promise<unknown>>();

/**
 * Of several changes on their way all but one keep reads waiting: a tablet sends some five requests at once, and the time
 * limit of the others runs meanwhile. Not for anything that itself waits for a read.
 */
export async function goFirst<Answer>(change: PromiseLike<Answer>): Promise<Answer> {
  const sent = Promise.resolve(change);
  changes.add(sent);
  try {
    return await sent;
  } finally {
    changes.delete(sent);
  }
}

/** One read at a time, and one more for all who asked meanwhile. */
export function readInTurn(read: () => Promise<unknown>): () => Promise<unknown> {
  let last: Promise<unknown> | undefined;
  let next: Promise<unknown> | undefined;
  registerResetOnScopeChange(() => {
    last = undefined;
    next = undefined;
  });
  const untilFree = async () => {
    await last;
    while (changes.size > 1) await Promise.race(changes);
  };
  return () => {
    const turn: Promise<unknown> = (next ??= inTime(untilFree(), LONGEST_WAIT_MS)
      .catch(() => {})
      .then(() => {
        // The place that was asked about may have been left.
        if (next !== turn) return undefined;
        next = undefined;
        last = read();
        return last;
      }));
    return turn;
  };
}
