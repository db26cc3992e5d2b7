/*
 * Places the card for a step next to its target and fills it with progress bar, module pills,
 * lesson, dots and buttons. The position depends on the card's own height, so the card is drawn
 * once unseen, measured by onLayout and then placed. The same path runs again when its height
 * changes. Step and target come from the tour context, and the buttons call its actions.
 */
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Colors, Shadows, Spacing } from '../../theme';
import { Button } from '../../ui/Button';
import { shieldLastTap } from '../../ui/TapGuard';
import type { EnrichedStep } from '../catalogue/types';
import { usePosTour } from '../engine/context';
import { computeTooltipPosition } from '../tooltipPosition';
import { CardBody } from './CardBody';
import { ChapterPills } from './ChapterPills';
import { ACCENT, BORDER, TRACK } from './colors';
import { Lesson } from './Lesson';
import { StepDots } from './StepDots';
import { useTourText } from './texts';

const WIDEST = 450;
const NARROWEST = 280;
/**
 * Taken off the window's width in total, so 12 points for each side if the card is centred.
 */
const EDGES = 24;
/** So much of a lesson must be in sight at least. */
const LOWEST = 260;

/** Explains a step beside the element that it is about. */
export function TooltipCard({ step }: { step: EnrichedStep }) {
  const { mode, stepIndex, steps, targetRect } = usePosTour();
  const window = useWindowDimensions();
  const insets = useSafeAreaInsets();
  // Known once the card is drawn. It changes with the step, and when a practice shows more or less.
  const [height, setHeight] = useState(0);
  // Without insets, a window of 390 gives 366, one of 800 is held to 450, and one of 290 still
  // gets 280.
  const width = Math.min(WIDEST, Math.max(NARROWEST, window.width - insets.left - insets.right - EDGES));
  // The placement is split off because the rest is spread into the card's style. A least height is
  // asked for on steps where the target itself can be touched.
  const { placement: _side, ...place } = computeTooltipPosition(
    targetRect,
    window,
    { width, height, leastHeight: step.allowTargetInteraction ? LOWEST : undefined },
    insets,
  );
  // Counts the current step as reached: index 2 of 8 gives 38%, and the last step 100%.
  const percent = Math.round(((stepIndex + 1) / Math.max(1, steps.length)) * 100);
  // While the height is 0 the card is transparent but still laid out, which is what delivers the
  // height. Keying CardBody by the step's id makes each step start scrolled to the top. The card
  // claims touches on its blank areas.
  return (
    <View
      testID="pos-tour-tooltip-card"
      onLayout={({ nativeEvent }) => {
        setHeight(nativeEvent.layout.height);
        shieldLastTap();
      }}
      onStartShouldSetResponder={() => true}
      style={[styles.card, place, height ? null : styles.unplaced]}
    >
      <View style={styles.track}>
        <View testID="tour-progress" style={[styles.fill, { width: `${percent}%` }]} />
      </View>
      {mode === 'full' ? <ChapterPills step={step} /> : null}
      <CardBody key={step.id}>
        <Lesson step={step} />
        <StepDots />
      </CardBody>
      <Footer />
    </View>
  );
}

/**
 * Back is missing on the first step, while the empty stretch before it keeps the exit on the left
 * and the others on the right.
 */
function Footer() {
  const { stepIndex, steps, closeTour, prevStep, nextStep } = usePosTour();
  const text = useTourText();
  // Also true for an empty list, since 0 is not below -1. It changes label and icon; the press
  // calls nextStep either way.
  const isLast = stepIndex >= steps.length - 1;
  return (
    <View style={styles.footer}>
      <Button
        testID="pos-tour-exit-btn"
        size="small"
        look="ghost"
        label={text('tour.ui.exit')}
        onPress={closeTour}
      />
      <View style={styles.gap} />
      {stepIndex > 0 ? (
        <Button
          testID="pos-tour-back-btn"
          size="small"
          look="secondary"
          icon="chevron-back"
          label={text('tour.ui.back')}
          onPress={prevStep}
        />
      ) : null}
      <Button
        testID="pos-tour-next-btn"
        size="small"
        label={text(isLast ? 'tour.ui.finish' : 'tour.ui.next')}
        trailingIcon={isLast ? undefined : 'chevron-forward'}
        onPress={nextStep}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    ...Shadows.large,
    position: 'absolute',
    overflow: 'hidden',
    borderWidth: 1,
    borderColor: BORDER,
    borderRadius: 18,
    backgroundColor: Colors.white,
  },
  unplaced: { opacity: 0 },
  track: { height: 6, backgroundColor: TRACK },
  fill: { height: 6, backgroundColor: ACCENT },
  footer: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingHorizontal: Spacing.md - 4,
    paddingVertical: Spacing.sm,
    borderTopWidth: 1,
    borderTopColor: BORDER,
  },
  gap: { flex: 1 },
});
