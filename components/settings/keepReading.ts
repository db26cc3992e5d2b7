import { keepAsking } from '../../app/utils/keepAsking';

/**
 * Reads something for the page, and again until that works, such as when the network is back. Returns the way out.
 * `show` gets null for each try that failed.
 */
export function keepReading<Value>(
  read: () => Promise<Value>,
  show: (value: Value | null) => void = () => {},
): () => void {
  let isWanted = true;
  void keepAsking(async () => {
    if (!isWanted) return true;
    const answer = await read().then(
      (value) => ({ value }),
      () => null,
    );
    if (isWanted) show(answer && answer.value);
    return !isWanted || answer !== null;
  });
  return () => {
    isWanted = false;
  };
}
