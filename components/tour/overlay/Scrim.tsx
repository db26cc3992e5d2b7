import { StyleSheet, View } from 'react-native';
import type { TourRect } from '../engine/types';
import { type Box, boxOf, frameAround, holeOf } from './boxes';

const take = () => true;

/** Takes every touch on its area. */
const Cover = ({ box, isDim = false }: { box: Box; isDim?: boolean }) => (
  // Android would leave out a view that shows nothing.
  <View
    collapsable={false}
    onStartShouldSetResponder={take}
    style={[styles.cover, isDim ? styles.dim : null, box]}
  />
);

interface ScrimProps {
  target: TourRect | null;
  window: { width: number; height: number };
  /** Touches reach the target itself, and nothing beside it. */
  isOpen: boolean;
}

/** Dims the register around the element that a step is about. */
export function Scrim({ target, window, isOpen }: ScrimProps) {
  if (!target) return <View onStartShouldSetResponder={take} style={[StyleSheet.absoluteFill, styles.dim]} />;
  const hole = holeOf(target, window);
  const shields = isOpen ? frameAround(boxOf(target, window), hole) : [hole];
  return (
    <>
      {frameAround(hole, { left: 0, top: 0, ...window }).map((box, side) => (
        <Cover key={`dim ${side}`} box={box} isDim />
      ))}
      {shields.map((box, side) => (
        <Cover key={`shield ${side}`} box={box} />
      ))}
    </>
  );
}

const styles = StyleSheet.create({
  cover: { position: 'absolute' },
  dim: { backgroundColor: 'rgba(9, 9, 11, 0.72)' },
});
