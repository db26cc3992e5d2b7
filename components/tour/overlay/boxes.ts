import type { TourRect } from '../engine/types';

export interface Box {
  left: number;
  top: number;
  width: number;
  height: number;
}

const HOLE_MARGIN = 8;

function boxBetween(left: number, top: number, right: number, bottom: number): Box {
  return { left, top, width: Math.max(0, right - left), height: Math.max(0, bottom - top) };
}

/** The part of a target that is in the window, with a margin around it. */
export function boxOf(target: TourRect, window: { width: number; height: number }, margin = 0): Box {
  return boxBetween(
    Math.max(0, target.x - margin),
    Math.max(0, target.y - margin),
    Math.min(window.width, target.x + target.width + margin),
    Math.min(window.height, target.y + target.height + margin),
  );
}

export const holeOf = (target: TourRect, window: { width: number; height: number }): Box =>
  boxOf(target, window, HOLE_MARGIN);

/** What is left of a box around another one in it: above, below, left and right. */
export function frameAround(inner: Box, outer: Box): Box[] {
  const outerRight = outer.left + outer.width;
  const innerRight = inner.left + inner.width;
  const innerBottom = inner.top + inner.height;
  return [
    boxBetween(outer.left, outer.top, outerRight, inner.top),
    boxBetween(outer.left, innerBottom, outerRight, outer.top + outer.height),
    boxBetween(outer.left, inner.top, inner.left, innerBottom),
    boxBetween(innerRight, inner.top, outerRight, innerBottom),
  ];
}
