import type { TourRect } from './engine/types';

interface Size {
  width: number;
  height: number;
}

interface Card extends Size {
  /** A card that must leave the element free may be cut to this height, and scrolls. */
  leastHeight: number;
}

interface Insets {
  top: number;
  bottom: number;
  left: number;
  right: number;
}

export interface TooltipPlacement {
  top: number;
  left: number;
  width: number;
  maxHeight: number;
  placement: 'right' | 'left' | 'below' | 'above' | 'center';
}

const EDGE_MARGIN = 12;
/** How far the spotlight reaches beyond the target. */
const SPOTLIGHT_MARGIN = 8;
const GAP = 16;

const numberOr = (value: unknown, fallback: number) => Number(value) || fallback;

function safeBox(viewport: Partial<Size>, insets: Partial<Insets>) {
  const inset = (side: keyof Insets) => Math.max(0, numberOr(insets[side], 0));
  const minX = inset('left') + EDGE_MARGIN;
  const minY = inset('top') + EDGE_MARGIN;
  const right = Math.max(1, numberOr(viewport.width, 1024)) - inset('right') - EDGE_MARGIN;
  const bottom = Math.max(1, numberOr(viewport.height, 768)) - inset('bottom') - EDGE_MARGIN;
  return { minX, minY, maxX: Math.max(minX, right), maxY: Math.max(minY, bottom) };
}

const isVisible = (target: TourRect | null | undefined): target is TourRect =>
  Boolean(target) &&
  [target?.x, target?.y, target?.width, target?.height].every(Number.isFinite) &&
  Number(target?.width) > 0 &&
  Number(target?.height) > 0;

/** Puts the tour's card beside the highlighted element, or in the middle when it fits on no side. */
export function computeTooltipPosition(
  target?: TourRect | null,
  viewport: Partial<Size> = {},
  tooltip: Partial<Card> = {},
  insets: Partial<Insets> = {},
): TooltipPlacement {
  const { minX, minY, maxX, maxY } = safeBox(viewport, insets);
  const width = Math.min(Math.max(1, numberOr(tooltip.width, 440)), maxX - minX);
  const height = Math.min(Math.max(1, numberOr(tooltip.height, 420)), maxY - minY);

  const place = (
    placement: TooltipPlacement['placement'],
    left: number,
    top: number,
    maxHeight = maxY - minY,
  ): TooltipPlacement => ({
    top: Math.round(Math.max(minY, Math.min(top, maxY - Math.min(height, maxHeight)))),
    left: Math.round(Math.max(minX, Math.min(left, maxX - width))),
    width: Math.round(width),
    maxHeight: Math.round(maxHeight),
    placement,
  });
  const centered = () => place('center', (minX + maxX - width) / 2, (minY + maxY - height) / 2);
  if (!isVisible(target)) return centered();

  const besideTop = target.y + (target.height - height) / 2;
  const alignedLeft = target.x + (target.width - width) / 2;
  const distance = SPOTLIGHT_MARGIN + GAP;
  const right = target.x + target.width + distance;
  const left = target.x - distance - width;
  const below = target.y + target.height + distance;
  const above = target.y - distance - height;
  const roomBelow = maxY - below;

  if (right + width <= maxX) return place('right', right, besideTop);
  if (left >= minX) return place('left', left, besideTop);
  if (tooltip.leastHeight && roomBelow >= tooltip.leastHeight) {
    return place('below', alignedLeft, below, roomBelow);
  }
  if (height <= roomBelow) return place('below', alignedLeft, below);
  if (above >= minY) return place('above', alignedLeft, above);
  return centered();
}
