import { useContext } from 'react';
import { useWindowDimensions } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { dialogRoom } from './dialogRoom';
import { useKeyboardHeight } from './useKeyboardHeight';

export function useDialogRoom() {
  const { height: windowHeight } = useWindowDimensions();
  const insets = useContext(SafeAreaInsetsContext);
  const keyboardHeight = useKeyboardHeight();
  return dialogRoom({
    windowHeight,
    keyboardHeight,
    topInset: insets?.top ?? 0,
    bottomInset: insets?.bottom ?? 0,
  });
}
