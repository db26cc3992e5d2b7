import { type RefObject, useEffect, useState } from 'react';
import { type FocusEvent, Keyboard, TextInput, type View } from 'react-native';
import { measureOnScreen } from './measureOnScreen';
import { useKeyboardHeight } from './useKeyboardHeight';

/** How much of a list the keyboard covers, but only while it would cover the field of the list that is written in. */
export function useCoveredPart(list: RefObject<View | null>) {
  const hasKeyboard = useKeyboardHeight() > 0;
  const [field, setField] = useState<FocusEvent['target'] | null>(null);
  const [covered, setCovered] = useState(0);
  useEffect(() => {
    // Beneath a dialog, a field keeps its focus while another one is written in.
    if (!hasKeyboard || !field || field !== TextInput.State.currentlyFocusedInput()) return undefined;
    const keyboardTop = Keyboard.metrics()?.screenY ?? Infinity;
    field.measure((_left, _top, _width, height, _x, y) => {
      if (y + height <= keyboardTop) return;
      measureOnScreen(list.current, (place) => setCovered(Math.max(0, place.y + place.height - keyboardTop)));
    });
    return () => setCovered(0);
  }, [list, hasKeyboard, field]);
  return { covered, onFocus: ({ target }: FocusEvent) => setField(target), onBlur: () => setField(null) };
}
