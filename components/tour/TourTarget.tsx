import { useEffect, useRef, type ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';
import { usePosTourActions } from './engine/context';

interface TourTargetProps {
  id?: string;
  style?: StyleProp<ViewStyle>;
  /** Reported to the training whenever a touch ends inside. */
  interactiveEvent?: string;
  children?: ReactNode;
  testID?: string;
}

/** Marks an element that the training can point at. */
export function TourTarget({ id, style, interactiveEvent, children, testID }: TourTargetProps) {
  const { registerTarget, unregisterTarget, notifyTargetInteraction } = usePosTourActions();
  const view = useRef<View>(null);

  useEffect(() => {
    if (!id) return undefined;
    registerTarget(id, view);
    return () => unregisterTarget(id, view);
  }, [id, registerTarget, unregisterTarget]);

  const report = interactiveEvent ? () => notifyTargetInteraction(interactiveEvent) : undefined;
  return (
    // A mouse ends no touch; a finger in the browser reports both, and the second report changes nothing.
    <View
      ref={view}
      collapsable={false}
      style={style}
      testID={testID}
      onTouchEnd={report}
      onPointerUp={report}
    >
      {children}
    </View>
  );
}
