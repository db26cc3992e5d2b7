import type { EnrichedStep } from '../catalogue/types';
import type { TourRect, ViewHandle } from './types';

export interface MeasuredTarget {
  id: string;
  rect: TourRect;
}

/** Where a view stands in the window; nothing when it can't be told or the view is empty. */
function measureNodeInWindow(handle: ViewHandle | undefined): Promise<TourRect | null> {
  return new Promise((resolve) => {
    const view = handle?.current;
    if (!view) {
      resolve(null);
      return;
    }
    try {
      view.measureInWindow((x, y, width, height) => {
        const isUsable = [x, y, width, height].every(Number.isFinite) && width > 0 && height > 0;
        resolve(isUsable ? { x, y, width, height } : null);
      });
    } catch {
      resolve(null);
    }
  });
}

/** The first of the step's targets that is on screen, relative to the overlay. */
export async function resolveStepTarget(
  step: EnrichedStep,
  targets: ReadonlyMap<string, ViewHandle>,
  overlayRoot: ViewHandle,
): Promise<MeasuredTarget | null> {
  const [root, ...rects] = await Promise.all(
    [overlayRoot, ...step.targets.map((id) => targets.get(id))].map(measureNodeInWindow),
  );
  for (const [position, rect] of rects.entries()) {
    if (!rect) continue;
    const x = rect.x - (root?.x ?? 0);
    const y = rect.y - (root?.y ?? 0);
    if (x + rect.width > 0 && y + rect.height > 0) {
      return { id: step.targets[position], rect: { ...rect, x, y } };
    }
  }
  return null;
}
