/*
 * Draws one dot for each step, tinted up to the current one, which is wider; a press goes straight
 * to that step through the tour context.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import { usePosTour } from '../engine/context';
import { ACCENT } from './colors';

/**
 * Widens the touchable area of a dot from 7 by 6 points to 15 by 22 without changing how it looks.
 */
const HIT_AREA = { top: 8, bottom: 8, left: 4, right: 4 };

/** For fingers only: "Back" and "Next" lead to each step too, and say so to a screen reader. */
export function StepDots() {
  const { steps, stepIndex, goToStepIndex } = usePosTour();
  return (
    <View aria-hidden style={styles.dots}>
      {steps.map(({ id }, index) => (
        <Pressable
          key={id}
          testID={`tour-dot-${index}`}
          tabIndex={-1}
          hitSlop={HIT_AREA}
          onPress={() => goToStepIndex(index)}
          style={[
            styles.dot,
            index < stepIndex ? styles.past : null,
            index === stepIndex ? styles.current : null,
          ]}
        />
      ))}
    </View>
  );
}

/**
 * The dots wrap onto further lines when a run has many steps.
 */
const styles = StyleSheet.create({
  dots: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 6 },
  dot: { width: 7, height: 6, borderRadius: 3, backgroundColor: '#E5E7EB' },
  past: { backgroundColor: 'rgba(225, 29, 72, 0.38)' },
  current: { width: 22, backgroundColor: ACCENT },
});
