import { useEffect } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { shieldLastTap } from '../ui/TapGuard';
import { usePosTour } from './engine/context';
import { holeOf } from './overlay/boxes';
import { CelebrationCard } from './overlay/CelebrationCard';
import { Scrim } from './overlay/Scrim';
import { Spotlight } from './overlay/Spotlight';
import { TooltipCard } from './overlay/TooltipCard';

/** What the training draws over the register: the light on an element, and the card that explains it. */
export default function PosGuidedTourOverlay() {
  const tour = usePosTour();
  const { isOpen, currentStep: step, showCelebration, overlayRootRef, remeasureActiveTarget } = tour;
  const { width, height } = useWindowDimensions();
  const isLit = isOpen && !showCelebration;

  // Before the root stood, targets were measured in the window.
  useEffect(() => {
    if (isLit) remeasureActiveTarget();
  }, [isLit, remeasureActiveTarget]);
  // The second tap of a double one on "Exit" would press the dish beneath.
  useEffect(() => shieldLastTap, []);

  if (!isOpen || (!step && !showCelebration)) return null;
  const { targetRect, activeTargetId, liveActionDone } = tour;
  const awaitsTap = step?.allowTargetInteraction === true && activeTargetId === step.targets[0];
  return (
    <View
      ref={overlayRootRef}
      testID="pos-guided-tour-overlay"
      collapsable={false}
      pointerEvents={step ? 'box-none' : 'auto'}
      style={styles.root}
    >
      <Scrim target={step ? targetRect : null} window={{ width, height }} isOpen={awaitsTap} />
      {step && targetRect ? (
        <Spotlight
          hole={holeOf(targetRect, { width, height })}
          tap={awaitsTap ? (liveActionDone ? 'done' : 'awaited') : null}
        />
      ) : null}
      {step ? <TooltipCard step={step} /> : <CelebrationCard />}
    </View>
  );
}

const styles = StyleSheet.create({
  root: { ...StyleSheet.absoluteFill, zIndex: 9990, elevation: 9990 },
});
