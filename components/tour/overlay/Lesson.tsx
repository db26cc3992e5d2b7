/*
 * Renders the content of one step from top to bottom: header, text, the prompt for a live action,
 * highlights and the practice. Texts are stored in the step as keys and translated here through
 * useTourText. The step itself comes in as a prop, while its number, the close action and whether
 * the awaited tap has come are read from the tour context.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { IconButton } from '../../ui/IconButton';
import type { EnrichedStep } from '../catalogue/types';
import { usePosTour } from '../engine/context';
import PosTourInteractives from '../practice/PosTourInteractives';
import { ACCENT, BORDER } from './colors';
import { useTourText } from './texts';

/**
 * Text key of the tag for each kind of step; null means that no tag is drawn. Because of
 * "satisfies", a new step type does not compile until it has an entry here.
 */
const TYPE_TAGS = {
  action: 'tour.ui.liveActionTag',
  quiz: 'tour.ui.quizTag',
  simulator: 'tour.ui.interactiveTag',
  spotlight: null,
} as const satisfies Record<EnrichedStep['stepType'], string | null>;

/** What a step teaches, with its practice. */
export function Lesson({ step }: { step: EnrichedStep }) {
  const text = useTourText();
  // The prompt needs both the permission to touch the target and a text; with one of them missing
  // it is left out.
  const { contentKey, allowTargetInteraction, actionPromptKey, highlightKeys, interactiveId } = step;
  // The practice is keyed by its id, so going to a step with another practice mounts a fresh one,
  // and no answers or state carry over from the one before.
  return (
    <>
      <Header step={step} />
      <Text style={styles.content}>{text(contentKey)}</Text>
      {allowTargetInteraction && actionPromptKey ? <Prompt promptKey={actionPromptKey} /> : null}
      {highlightKeys.length > 0 ? (
        <View style={styles.highlights}>
          {highlightKeys.map((key) => (
            <View key={key} style={styles.highlight}>
              <Ionicons name="checkmark-circle" size={17} color={Colors.success} />
              <Text style={styles.highlightText}>{text(key)}</Text>
            </View>
          ))}
        </View>
      ) : null}
      {interactiveId ? <PosTourInteractives key={interactiveId} interactiveId={interactiveId} /> : null}
    </>
  );
}

/**
 * Shows the module's badge, the kind of step and the position in the run, with the close button
 * beside them.
 */
function Header({ step }: { step: EnrichedStep }) {
  const { stepIndex, steps, closeTour } = usePosTour();
  const text = useTourText();
  // An empty accent colour falls back to ACCENT as well, not just a missing one. The value must be
  // written as #RRGGBB, because two digits for opacity are appended below: 16 gives about 9% for
  // the fill, 36 about 21% for the border.
  const accent = step.moduleAccentColor || ACCENT;
  const typeTag = TYPE_TAGS[step.stepType];
  // The index counts from 0 and the reader from 1, so index 4 of 12 steps is shown as 5 of 12. The
  // total is never below 1, even with an empty list.
  const place = text('tour.ui.stepOf', { current: stepIndex + 1, total: Math.max(1, steps.length) });
  return (
    <View style={styles.header}>
      <View style={[styles.icon, { backgroundColor: `${accent}16`, borderColor: `${accent}36` }]}>
        <Ionicons name={step.icon} size={22} color={accent} />
      </View>
      <View style={styles.heading}>
        <View style={styles.tags}>
          <Text style={[styles.tag, { color: accent, backgroundColor: `${accent}16` }]}>
            {text(step.badgeKey).toUpperCase()}
          </Text>
          {typeTag ? <Text style={[styles.tag, styles.typeTag]}>{text(typeTag)}</Text> : null}
          <Text style={styles.counter}>{place}</Text>
        </View>
        <Text accessibilityRole="header" style={styles.title}>
          {text(step.titleKey)}
        </Text>
      </View>
      <IconButton
        testID="pos-tour-close-btn"
        icon="close"
        label={text('tour.ui.closeAria')}
        onPress={closeTour}
      />
    </View>
  );
}

/**
 * Asks for the tap on the real element, and turns into a confirmation once it has come.
 */
function Prompt({ promptKey }: { promptKey: string }) {
  // This belongs to the run and not to the prompt: atStep clears it, so a step that is visited
  // again asks for its tap anew.
  const { liveActionDone } = usePosTour();
  const text = useTourText();
  return (
    <View style={[styles.prompt, liveActionDone ? styles.promptDone : null]}>
      <Ionicons
        name={liveActionDone ? 'checkmark-circle' : 'hand-left-outline'}
        size={20}
        color={liveActionDone ? '#059669' : '#CD0C22'}
      />
      <Text style={styles.promptText}>{text(liveActionDone ? 'tour.ui.actionCompleted' : promptKey)}</Text>
    </View>
  );
}

/**
 * The heading takes the room between icon and close button; minWidth 0 lets it shrink so that a
 * long title wraps instead of pushing the button out. The text styles with flex 1 wrap beside
 * their icons in the same way.
 */
const styles = StyleSheet.create({
  header: { flexDirection: 'row', alignItems: 'flex-start', gap: Spacing.md - 4 },
  icon: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: BorderRadius.lg,
  },
  heading: { flex: 1, minWidth: 0, gap: 4 },
  tags: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6 },
  tag: {
    overflow: 'hidden',
    paddingHorizontal: 7,
    paddingVertical: 2,
    borderRadius: 6,
    fontSize: 11,
    fontWeight: '800',
  },
  typeTag: { color: Colors.gray700, backgroundColor: Colors.gray100 },
  counter: { fontSize: 12, fontWeight: '600', color: Colors.gray500 },
  title: { fontSize: FontSizes.lg, fontWeight: '800', color: Colors.gray900 },
  content: { fontSize: 15, lineHeight: 21, color: Colors.gray700 },
  prompt: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    padding: Spacing.sm + 2,
    borderRadius: BorderRadius.lg,
    backgroundColor: '#FEF2F2',
  },
  promptDone: { backgroundColor: '#ECFDF5' },
  promptText: { flex: 1, fontSize: FontSizes.sm, fontWeight: '700', color: Colors.gray900 },
  highlights: {
    gap: 6,
    padding: Spacing.sm + 2,
    borderWidth: 1,
    borderColor: BORDER,
    borderRadius: BorderRadius.lg,
  },
  highlight: { flexDirection: 'row', gap: Spacing.sm },
  highlightText: { flex: 1, fontSize: 13, lineHeight: 18, color: Colors.gray700 },
});
