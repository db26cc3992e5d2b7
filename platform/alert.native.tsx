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
      // Pressed just when it was shown again, its copy is still there.
      if (waiting[0] !== show) return;
      waiting.shift();
      showFirst();
      button.onPress?.();
    },
  }));
  const show = () => Alert.alert(title, message, closing, { cancelable: false });
  waiting.push(show);
  if (waiting.length === 1) showFirst();
};

export const NativeAlertHost: typeof Base.NativeAlertHost = () => [];
