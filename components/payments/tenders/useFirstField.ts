import { useEffect, useRef } from 'react';
import type { TextInput } from 'react-native';

/** Before that the dialog's window does not stand: no keyboard would come up, and a browser moves the focus away. */
const FOCUS_AFTER_MS = 150;

/** For the field that is typed into first. */
export function useFirstField() {
  const field = useRef<TextInput>(null);
  useEffect(() => {
    const timer = setTimeout(() => field.current?.focus(), FOCUS_AFTER_MS);
    return () => clearTimeout(timer);
  }, []);
  return field;
}
