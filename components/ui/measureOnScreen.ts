import type { LayoutRectangle, View } from 'react-native';

/** Where a dialog would find the view. Android's `measureInWindow` begins below the status bar, dialogs above it. */
export function measureOnScreen(view: View | null, tell: (place: LayoutRectangle) => void): void {
  view?.measure((_left, _top, width, height, x, y) => tell({ x, y, width, height }));
}
