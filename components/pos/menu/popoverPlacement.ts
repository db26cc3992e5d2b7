import type { LayoutRectangle, ScaledSize } from 'react-native';

export interface PopoverPlacement {
  top: number;
  left: number;
  width: number;
  maxHeight: number;
}

const EDGE = 16;
/** Where the opening button usually stands, for when it can't be measured. */
const USUAL_ANCHOR: LayoutRectangle = { x: EDGE, y: 110, width: 300, height: 46 };

/** Under its button, or above it where there is more room. */
export function placePopover(
  measured: LayoutRectangle | null,
  window: Pick<ScaledSize, 'width' | 'height'>,
): PopoverPlacement {
  const isMeasured = measured && measured.width > 0 && measured.height > 0;
  const { x, y, width: anchorWidth, height } = isMeasured ? measured : USUAL_ANCHOR;
  const width = Math.min(Math.max(anchorWidth, 280), Math.min(340, window.width - 2 * EDGE));
  const left = Math.max(EDGE, Math.min(Number.isNaN(x) ? EDGE : x, window.width - width - EDGE));
  const below = window.height - (y + height + EDGE);
  const opensUpwards = below < 220 && y > 260;
  const available = opensUpwards ? Math.max(160, y - 24) : below;
  const maxHeight = Math.min(420, Math.max(220, available));
  const top = opensUpwards ? Math.max(EDGE, y - Math.min(maxHeight, y - EDGE) - 8) : y + height + 6;
  return { top, left, width, maxHeight };
}
