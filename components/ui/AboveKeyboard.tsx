import { KeyboardAvoidingView, type KeyboardAvoidingViewProps } from 'react-native';
import { useKeyboardHeight } from './useKeyboardHeight';

type AboveKeyboardProps = Omit<KeyboardAvoidingViewProps, 'behavior' | 'enabled'>;

/** Makes way for the keyboard. Left to itself, the toolkit's view keeps a strip free once the keyboard has closed. */
export const AboveKeyboard = (props: AboveKeyboardProps) => (
  <KeyboardAvoidingView {...props} behavior="padding" enabled={useKeyboardHeight() > 0} />
);
