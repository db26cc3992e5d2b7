import type { MeasuredTarget } from './measure';

/** A screen needs time to appear, to scroll and to load. */
const FIRST_LOOKS_MS = [140, 320, 600, 1000];
/** Afterwards a screen may still be loading, and what is on it may move or grow. */
const LOOK_AGAIN_MS = 250;
/** From this look on, a screen that was asked to scroll or to switch has come to rest. */
const SETTLED_LOOK = 2;
/** From this look on, a step makes do with another element than the one it is about. */
const PATIENT_LOOK = 3;

interface TargetSearch {
  /** False while the app is still on another tab. */
  isOnRoute: boolean;
  /** Lets the step's screen prepare itself; false when no screen answered yet, none when nothing is to be prepared. */
  prepareScreen?: () => boolean;
  measure: () => Promise<MeasuredTarget | null>;
  /** Whether a found element is the one that the step is about. */
  isWanted: (target: MeasuredTarget) => boolean;
  onResult: (target: MeasuredTarget | null) => void;
}

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/** Looks for a step's target and follows it. Returns what ends that. */
export function followTarget(search: TargetSearch): () => void {
  const { isOnRoute, prepareScreen, measure, isWanted, onResult } = search;
  let isOver = false;
  let shown: MeasuredTarget | null | undefined;
  let isPrepared = isOnRoute && prepareScreen?.();
  let timer: ReturnType<typeof setTimeout>;

  const look = async (number: number) => {
    if (isOnRoute && !isPrepared) isPrepared = prepareScreen?.();
    if (isOnRoute || number >= SETTLED_LOOK) {
      const found = await measure();
      if (isOver) return;
      const isFinal = number >= PATIENT_LOOK;
      const target = found && (isFinal || isWanted(found)) ? found : null;
      // Until then, the former step's element stays lit.
      if ((target || isFinal) && !isSame(target, shown)) {
        shown = target;
        onResult(target);
      }
    }
    plan(number + 1);
  };
  const plan = (number: number) => {
    const delayMs =
      number < FIRST_LOOKS_MS.length
        ? FIRST_LOOKS_MS[number] - (FIRST_LOOKS_MS[number - 1] ?? 0)
        : LOOK_AGAIN_MS;
    timer = setTimeout(() => void look(number), delayMs);
  };

  plan(0);
  return () => {
    isOver = true;
    clearTimeout(timer);
  };
}
