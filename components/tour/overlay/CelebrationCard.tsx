/*
 * Shows the closing card of a run: a title and subtitle that depend on whether the full training
 * or one module was finished, the score, a pill for each module and two buttons that lead out. The
 * run's scope and the completed ids come from the tour context, the list of modules from the
 * catalogue. The middle part scrolls while the buttons stay below it. Either button closes the
 * tour and then shows a tab.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { Button } from '../../ui/Button';
import { getModuleById } from '../catalogue';
import { POS_TRAINING_MODULES } from '../catalogue/modules';
import type { TrainingModule } from '../catalogue/types';
import { usePosTour } from '../engine/context';
import { showTab } from '../engine/showTab';
import { BORDER } from './colors';
import { useTourText } from './texts';

/**
 * Keeps the card 12 points clear of a notch or system bar, and at least Spacing.md from the edge
 * where there is none. An inset of 47 asks for 59 points.
 */
const away = (inset: number) => Math.max(Spacing.md, inset + 12);

/** Ends a run of the training, with what is mastered by now. */
export function CelebrationCard() {
  // The scope is the one recorded by celebrate when the run ended, so the card does not have to
  // work it out from the current step.
  const { celebrationScope, celebrationModuleId, completedModules } = usePosTour();
  const { top, bottom, left, right } = useSafeAreaInsets();
  const text = useTourText();
  const isFull = celebrationScope === 'full';
  // A full run carries no module id here. The module is needed for the subtitle of a module run,
  // where an unknown id leaves the name empty instead of failing.
  const module = getModuleById(celebrationModuleId);
  // Counts what is completed over all runs on record, not just in this one. After a single module
  // the score can therefore read 3 of 8 if two others were done before.
  const score = { done: completedModules.length, total: POS_TRAINING_MODULES.length };
  return (
    <View
      style={[
        styles.frame,
        {
          paddingTop: away(top),
          paddingBottom: away(bottom),
          paddingLeft: away(left),
          paddingRight: away(right),
        },
      ]}
    >
      <View testID="pos-tour-celebration" style={styles.card}>
        <View style={styles.bar} />
        <ScrollView
          showsVerticalScrollIndicator={false}
          style={styles.body}
          contentContainerStyle={styles.content}
        >
          <View style={styles.trophy}>
            <Ionicons name="trophy" size={34} color="#CD0C22" />
          </View>
          <Text accessibilityRole="header" style={styles.title}>
            {text(isFull ? 'tour.ui.celebrationTitleFull' : 'tour.ui.celebrationTitleModule')}
          </Text>
          <Text style={styles.subtitle}>
            {isFull
              ? text('tour.ui.celebrationSubtitleFull')
              : text('tour.ui.celebrationSubtitleModule', { module: module ? text(module.titleKey) : '' })}
          </Text>
          <View style={[styles.pill, styles.done]}>
            <Ionicons name="checkmark-circle" size={18} color="#059669" />
            <Text style={[styles.score, styles.doneText]}>{text('tour.ui.celebrationScore', score)}</Text>
          </View>
          <View style={styles.recap}>
            {POS_TRAINING_MODULES.map((each) => (
              <RecapPill key={each.id} module={each} isDone={completedModules.includes(each.id)} />
            ))}
          </View>
        </ScrollView>
        <Ways />
      </View>
    </View>
  );
}

/**
 * A completed module swaps its own icon for the check mark and turns green; the others keep their
 * icon in gray. The title is held to one line so that a long one does not make its pill taller
 * than the rest.
 */
function RecapPill({ module, isDone }: { module: TrainingModule; isDone: boolean }) {
  const text = useTourText();
  return (
    <View style={[styles.pill, isDone ? styles.done : null]}>
      <Ionicons
        name={isDone ? 'checkmark-circle' : module.icon}
        size={15}
        color={isDone ? '#059669' : Colors.gray500}
      />
      <Text numberOfLines={1} style={[styles.label, isDone ? styles.doneText : null]}>
        {text(module.shortTitleKey)}
      </Text>
    </View>
  );
}

/**
 * Stands outside the ScrollView, so both buttons stay in reach however long the recap becomes.
 */
function Ways() {
  const { closeTour } = usePosTour();
  const text = useTourText();
  // Builds the press handler for a tab, so calling it during render does nothing yet. On a press
  // the tour is closed first; showTab swallows a navigation error, so a failed switch still leaves
  // the tour closed.
  const leaveTo = (tab: 'settings' | 'pos') => () => {
    closeTour();
    showTab(tab);
  };
  return (
    <View style={styles.footer}>
      <Button
        testID="pos-tour-celeb-settings"
        size="small"
        look="secondary"
        icon="settings-outline"
        label={text('tour.ui.backToSettings')}
        onPress={leaveTo('settings')}
        style={styles.way}
      />
      <Button
        testID="pos-tour-celeb-pos"
        size="small"
        icon="fast-food-outline"
        label={text('tour.ui.goToPosMenu')}
        onPress={leaveTo('pos')}
        style={styles.way}
      />
    </View>
  );
}

/**
 * The card may take 92% of the height inside the frame's padding. When its content needs more, the
 * body gives way through flexShrink and scrolls, while bar and footer keep their height. The
 * trophy's radius of 34 is half of its 68 points, which makes it a circle.
 */
const styles = StyleSheet.create({
  frame: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  card: {
    width: '100%',
    maxWidth: 460,
    maxHeight: '92%',
    overflow: 'hidden',
    borderWidth: 1,
    borderColor: BORDER,
    borderRadius: 20,
    backgroundColor: Colors.white,
  },
  bar: { height: 6, backgroundColor: Colors.success },
  body: { flexShrink: 1 },
  content: { alignItems: 'center', gap: Spacing.md - 4, padding: Spacing.lg },
  trophy: {
    width: 68,
    height: 68,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: '#FECACA',
    borderRadius: 34,
    backgroundColor: '#FEF2F2',
  },
  title: { fontSize: FontSizes.xl, fontWeight: '800', textAlign: 'center', color: Colors.gray900 },
  subtitle: { fontSize: 15, lineHeight: 21, textAlign: 'center', color: Colors.gray600 },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 10,
    paddingVertical: 6,
    borderWidth: 1,
    borderColor: BORDER,
    borderRadius: BorderRadius.full,
    backgroundColor: '#F4F4F5',
  },
  done: { borderColor: '#A7F3D0', backgroundColor: '#ECFDF5' },
  doneText: { color: '#065F46' },
  score: { fontSize: FontSizes.sm, fontWeight: '800' },
  recap: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 6 },
  label: { fontSize: 13, fontWeight: '600', color: Colors.gray600 },
  footer: {
    flexDirection: 'row',
    gap: Spacing.sm,
    padding: Spacing.md,
    borderTopWidth: 1,
    borderTopColor: BORDER,
  },
  way: { flex: 1 },
});
