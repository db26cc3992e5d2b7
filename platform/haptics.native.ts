import { ImpactFeedbackStyle, NotificationFeedbackType, impactAsync, notificationAsync } from 'expo-haptics';
import type * as Base from './haptics';

const play = {
  light: () => impactAsync(ImpactFeedbackStyle.Light),
  success: () => notificationAsync(NotificationFeedbackType.Success),
  warning: () => notificationAsync(NotificationFeedbackType.Warning),
};

export const playHaptic: typeof Base.playHaptic = (kind) => {
  play[kind]().catch(() => undefined);
};
