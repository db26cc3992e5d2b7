import { Alert, AppState } from 'react-native';
import type * as Base from './alert';

/** The first one is on the screen. Android has room for one only: the next would close it unread. */
const waiting: (() => void)[] = [];
const showFirst = () => waiting[0]?.();

// Android forgets a dialog that comes while another app is in front.
AppState.addEventListener('change', (state) => {
  if (state === 'active') showFirst();
});

export const showNativeAlert: typeof Base.showNativeAlert = (title, message, buttons) => {
  const closing = buttons.map((button) => ({
    ...button,
    onPress() {
      waiting.shift();
      showFirst();
      button.onPress?.();
    },
  }));
  waiting.push(() => Alert.alert(title, message, closing, { cancelable: false }));
  if (waiting.length === 1) showFirst();
};

export const NativeAlertHost: typeof Base.NativeAlertHost = () => [];
