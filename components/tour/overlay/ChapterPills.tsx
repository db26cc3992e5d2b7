/*
 * Draws a horizontal row with one pill for each training module, marking the current and the
 * completed ones. Each pill measures its own place in the row, and the current one reports it to
 * the parent, which scrolls the row there. A press asks the tour context to jump to that module;
 * the new step then comes back as a prop and moves the mark.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useCallback, useEffect, useRef, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { BorderRadius, Colors, Spacing } from '../../theme';
import { POS_TRAINING_MODULES } from '../catalogue/modules';
import type { EnrichedStep, TrainingModule } from '../catalogue/types';
import { usePosTour } from '../engine/context';
import { useTourText } from './texts';

/** How much of the module before stays in sight. */
const PEEK = 40;

/** The modules of the whole training, to go straight to one. */
export function ChapterPills({ step }: { step: EnrichedStep }) {
  const list = useRef<ScrollView>(null);
  // A pill at 300 is scrolled to 260, so 40 points before it stay visible. The callback must keep
  // its identity, because the pill's effect depends on it and would otherwise scroll at each
  // render, against the user's finger.
  const bringIntoView = useCallback((x: number) => list.current?.scrollTo({ x: x - PEEK }), []);
  return (
    <ScrollView
      ref={list}
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.row}
      contentContainerStyle={styles.pills}
    >
      {POS_TRAINING_MODULES.map((module) => (
        <ChapterPill
          key={module.id}
          module={module}
          isCurrent={module.id === step.moduleId}
          onPlace={bringIntoView}
        />
      ))}
    </ScrollView>
  );
}

interface ChapterPillProps {
  module: TrainingModule;
  isCurrent: boolean;
  /** Called with its place in the row whenever it becomes the current one. */
  onPlace: (x: number) => void;
}

function ChapterPill({ module, isCurrent, onPlace }: ChapterPillProps) {
  // The place is 0 until the pill has been laid out.
  const [x, setX] = useState(0);
  // Runs when the pill becomes current and again when its measured place changes. A pill that is
  // current from the start thus first reports 0 and then its real place after layout.
  useEffect(() => {
    if (isCurrent) onPlace(x);
  }, [isCurrent, onPlace, x]);
  const { completedModules, jumpToModule } = usePosTour();
  const text = useTourText();
  const { id, accentColor, shortTitleKey } = module;
  // Appending two hex digits adds transparency, so accentColor must have the form #RRGGBB. The
  // suffix 16 is 22 of 255, an opacity of about 9%.
  const current = isCurrent ? { backgroundColor: `${accentColor}16`, borderColor: accentColor } : null;
  return (
    <Pressable
      accessibilityRole="button"
      aria-current={isCurrent ? 'step' : undefined}
      hitSlop={6}
      onLayout={({ nativeEvent }) => setX(nativeEvent.layout.x)}
      onPress={() => jumpToModule(id)}
      style={[styles.pill, current]}
    >
      {completedModules.includes(id) ? (
        <Ionicons name="checkmark-circle" size={14} color={Colors.success} />
      ) : (
        <View style={[styles.dot, isCurrent ? { backgroundColor: accentColor } : null]} />
      )}
      <Text
        numberOfLines={1}
        style={[styles.label, isCurrent ? { fontWeight: '800', color: accentColor } : null]}
      >
        {text(shortTitleKey)}
      </Text>
    </Pressable>
  );
}

/**
 * Without flexGrow and flexShrink at 0 the ScrollView could stretch or be squeezed in the card's
 * column; so it keeps the height of its pills.
 */
const styles = StyleSheet.create({
  row: { flexGrow: 0, flexShrink: 0 },
  pills: { gap: 6, paddingHorizontal: Spacing.md - 4, paddingTop: Spacing.sm + 2 },
  pill: {
    height: 32,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 10,
    borderWidth: 1,
    borderColor: Colors.gray200,
    borderRadius: BorderRadius.full,
  },
  dot: { width: 7, height: 7, borderRadius: 4, backgroundColor: Colors.gray300 },
  label: { fontSize: 12, fontWeight: '600', color: Colors.gray600 },
});
