import { View, type ViewProps, type ViewStyle } from 'react-native';

export interface RisingProps extends ViewProps {
  isRaised: boolean;
  /** Pixels upwards. */
  lift: number;
  /** The part by which it becomes larger. */
  growth: number;
}

const TRANSITION = {
  transitionProperty: 'transform',
  transitionDuration: '180ms',
  transitionTimingFunction: 'cubic-bezier(0.33, 1, 0.68, 1)',
} as ViewStyle;

/** A card that comes forward. The browser moves it by itself, however many cards there are; the toolkit redraws each. */
export function Rising({ isRaised, lift, growth, style, ...view }: RisingProps) {
  const transform = isRaised ? [{ translateY: -lift }, { scale: 1 + growth }] : [];
  return <View {...view} style={[style, TRANSITION, { transform }]} />;
}
