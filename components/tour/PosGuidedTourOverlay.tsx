import { useEffect } from 'react';
import { StyleSheet, useWindowDimensions } from 'react-native';
import { closeBeneath } from '../../platform/closeBeneath';
import { shieldLastTap, TapGuard } from '../ui/TapGuard';
import { usePosTour } from './engine/context';
import { holeOf } from './overlay/boxes';
import { CelebrationCard } from './overlay/CelebrationCard';
import { Scrim } from './overlay/Scrim';
import { Spotlight } from './overlay/Spotlight';
import { TooltipCard } from './overlay/TooltipCard';

/** What the training draws over the register: the light on an element, and the card that explains it. */
export default function PosGuidedTourOverlay() {
  const tour = usePosTour();
  const { isOpen, currentStep: step, showCelebration, targetRect, activeTargetId, liveActionDone } = tour;
  const { overlayRootRef, viewOf, remeasureActiveTarget } = tour;
  const { width, height } = useWindowDimensions();
  const isLit = isOpen && !showCelebration;
  const awaitedId =
    step?.allowTargetInteraction && activeTargetId === step.targets[0] ? activeTargetId : null;

  // Before the root stood, targets were measured in the window.
  useEffect(() => {
    if (isLit) remeasureActiveTarget();
  }, [isLit, remeasureActiveTarget]);
  // The second tap of a double one would press what the next card has at the same place.
  useEffect(shieldLastTap, [step, showCelebration]);
  useEffect(
    () => closeBeneath(overlayRootRef.current, awaitedId ? viewOf(awaitedId) : null),
    [awaitedId, overlayRootRef, viewOf],
  );

  if (!isOpen || (!step && !showCelebration)) return null;
  return (
    <TapGuard
      ref={overlayRootRef}
      testID="pos-guided-tour-overlay"
      collapsable={false}
      pointerEvents={step ? 'box-none' : 'auto'}
      style={styles.root}
    >
      <Scrim target={step ? targetRect : null} window={{ width, height }} isOpen={awaitedId !== null} />
      {step && targetRect ? (
        <Spotlight
          hole={holeOf(targetRect, { width, height })}
          tap={awaitedId ? (liveActionDone ? 'done' : 'awaited') : null}
        />
      ) : null}
      {step ? <TooltipCard step={step} /> : <CelebrationCard />}
    </TapGuard>
  );
}

const styles = StyleSheet.create({
  root: { ...StyleSheet.absoluteFill, zIndex: 9990, elevation: 9990 },
});
