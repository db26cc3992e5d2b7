interface Surroundings {
  windowHeight: number;
  keyboardHeight: number;
  topInset: number;
  bottomInset: number;
}

const LEAST_HEIGHT = 240;
const clamp = (value: number, least: number, most: number) => Math.min(Math.max(value, least), most);

/** The room that the keyboard leaves to a dialog, and within it to a list of suggestions. */
export function dialogRoom({ windowHeight, keyboardHeight, topInset, bottomInset }: Surroundings) {
  const hasKeyboard = keyboardHeight > 0;
  const top = hasKeyboard ? Math.max(8, topInset + 4) : Math.max(16, topInset + 10);
  const bottom = Math.max(24, bottomInset + 16);
  const covered = hasKeyboard ? keyboardHeight + 12 : 0;
  const maxHeight = Math.max(LEAST_HEIGHT, windowHeight - top - bottom - covered);
  return {
    top,
    bottom,
    maxHeight,
    listHeight: hasKeyboard ? clamp(maxHeight - 210, 140, 200) : 240,
    hasKeyboard,
  };
}

/** For the frame of a dialog that stays above the keyboard. */
export const frameIn = ({ top, bottom, maxHeight, hasKeyboard }: ReturnType<typeof dialogRoom>) => ({
  cardStyle: { maxHeight },
  areaStyle: {
    paddingTop: top,
    paddingBottom: bottom,
    ...(hasKeyboard && { justifyContent: 'flex-start' as const }),
  },
});
