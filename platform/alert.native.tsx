import { Alert } from 'react-native';
import type * as Base from './alert';

export const showNativeAlert: typeof Base.showNativeAlert = (title, message, buttons) =>
  Alert.alert(title, message, buttons, { cancelable: false });

export const NativeAlertHost: typeof Base.NativeAlertHost = () => [];
