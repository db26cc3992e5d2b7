import type { MeasuredTarget } from './measure';

/** A screen needs time to appear, to scroll and to load, so its elements are looked for again and again. */
const TARGET_MEASURE_DELAYS_MS = [140, 320, 600, 1000];
/** From this attempt on, a screen that was asked to scroll or to switch has come to rest. */
const SETTLED_ATTEMPT = 2;

interface TargetSearch {
  /** False while the app is still on another tab. */
  isOnRoute: boolean;
  /** Lets the step's screen prepare itself; false when no screen answered yet, none when nothing is to be prepared. */
  prepareScreen?: () => boolean;
  measure: () => Promise<MeasuredTarget | null>;
  onResult: (target: MeasuredTarget | null) => void;
}

/** Looks for a step's target until it is found or a second has passed. Returns what ends the search early. */
export function searchTarget({ isOnRoute, prepareScreen, measure, onResult }: TargetSearch): () => void {
  let isOver = false;
  let isPrepared = isOnRoute && prepareScreen?.();

  const attempt = async (number: number) => {
    if (isOver) return;
    if (isOnRoute && !isPrepared) isPrepared = prepareScreen?.();
    const isSettled = number >= SETTLED_ATTEMPT;
    if (!isOnRoute && !isSettled) return;

    const target = await measure();
    if (isOver) return;
    if (target) {
      isOver = isSettled || !prepareScreen;
      onResult(target);
    } else if (number === TARGET_MEASURE_DELAYS_MS.length - 1) {
      onResult(null);
    }
  };

  const timers = TARGET_MEASURE_DELAYS_MS.map((delayMs, number) =>
    setTimeout(() => void attempt(number), delayMs),
  );
  return () => {
    isOver = true;
    timers.forEach(clearTimeout);
  };
}
