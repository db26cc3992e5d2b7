/*
 * Runs a quiz of three tickets in which the player says whether each can still be edited. The quiz
 * component holds the whole state, the position in the list and the answers by ticket id, and the
 * smaller components below it only draw what they are handed and report presses back. An answer is
 * stored as the player's claim, and whether it is right is worked out on each render by comparing
 * it with the ticket's own value. Answering opens the feedback, whose button leads to the next
 * ticket or, from the last one, to a fresh round.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { playHaptic } from '../../../platform/haptics';
import { BorderRadius, Colors, Spacing } from '../../theme';
import type { IconName } from '../../ui/Button';
import { useTourText } from '../overlay/texts';
import { BLUE, GREEN, OUTLINED, PracticeBox, RED } from './parts';

const TEXTS = 'tour.interactives.updateQuiz';
/**
 * The order here is the order of the questions and gives the pills their numbers. Each id is also
 * the start of that ticket's text keys, such as q1Title, q1Meta and q1Explain, so a new ticket
 * needs those texts as well.
 */
export const UPDATE_QUIZ_TICKETS = [
  { id: 'q1', canEdit: true },
  { id: 'q2', canEdit: true },
  { id: 'q3', canEdit: false },
] as const;
type Ticket = (typeof UPDATE_QUIZ_TICKETS)[number];
/**
 * A missing id means not answered yet, which is different from false, the answer that the ticket
 * is locked. Test for undefined, not for a falsy value.
 */
type Answers = Partial<Record<Ticket['id'], boolean>>;

/** Which of three tickets can still be edited? */
export function OrderUpdateRulesQuiz() {
  const text = useTourText();
  const [position, setPosition] = useState(0);
  const [answers, setAnswers] = useState<Answers>({});
  // The position has to stay within the list, since the next line reads the ticket's id. The pills
  // pass their own index, and the step forward wraps to 0.
  const ticket = UPDATE_QUIZ_TICKETS[position];
  const answer = answers[ticket.id];

  // Moving leaves the answers alone, so going back to an answered ticket shows its feedback again.
  const goTo = (next: number) => {
    playHaptic('light');
    setPosition(next);
  };
  // A second press replaces the first answer, so a wrong one can be corrected before going on.
  const choose = (canEdit: boolean) => {
    playHaptic(canEdit === ticket.canEdit ? 'success' : 'warning');
    setAnswers({ ...answers, [ticket.id]: canEdit });
  };
  // From position 1 this goes to 2; from 2, the last, it empties the answers and returns to 0.
  // Last is judged by place in the list and not by how many tickets have been answered, as the
  // pills allow any order.
  const goOn = () => {
    const isLast = position === UPDATE_QUIZ_TICKETS.length - 1;
    if (isLast) setAnswers({});
    goTo(isLast ? 0 : position + 1);
  };

  return (
    <PracticeBox id="update-rules-quiz">
      <View style={styles.top}>
        {UPDATE_QUIZ_TICKETS.map((each, index) => (
          <TicketPill
            key={each.id}
            name={`#${index + 1}`}
            isCurrent={index === position}
            isRight={answers[each.id] === undefined ? null : answers[each.id] === each.canEdit}
            onPress={() => goTo(index)}
          />
        ))}
        <Mastery answers={answers} />
      </View>
      <View style={styles.card}>
        <Text style={styles.title}>{text(`${TEXTS}.${ticket.id}Title`)}</Text>
        <Text style={styles.meta}>{text(`${TEXTS}.${ticket.id}Meta`)}</Text>
      </View>
      <View style={styles.answers}>
        {[true, false].map((canEdit) => (
          <AnswerButton
            key={String(canEdit)}
            canEdit={canEdit}
            outcome={answer === canEdit ? (canEdit === ticket.canEdit ? GREEN : RED) : null}
            onPress={() => choose(canEdit)}
          />
        ))}
      </View>
      {answer === undefined ? null : (
        <Feedback ticket={ticket} isRight={answer === ticket.canEdit} onNext={goOn} />
      )}
    </PracticeBox>
  );
}

interface TicketPillProps {
  name: string;
  isCurrent: boolean;
  /** Null while it has no answer. */
  isRight: boolean | null;
  onPress: () => void;
}

/**
 * The tint adds two hex digits of alpha to a six-digit colour: #059669 becomes #05966916, about 9
 * percent opaque. It is left out while there is no answer, so the grey is used for the text and
 * the border alone.
 */
function TicketPill({ name, isCurrent, isRight, onPress }: TicketPillProps) {
  const color = isRight === null ? Colors.gray600 : isRight ? GREEN : RED;
  return (
    <Pressable
      accessibilityRole="button"
      aria-current={isCurrent ? 'step' : undefined}
      hitSlop={6}
      onPress={onPress}
      style={[
        styles.pill,
        isRight === null ? null : { backgroundColor: `${color}16` },
        isCurrent ? { borderColor: color } : null,
      ]}
    >
      <Text style={[styles.pillText, { color }, isCurrent || isRight !== null ? styles.bold : null]}>
        {name}
      </Text>
    </Pressable>
  );
}

function Mastery({ answers }: { answers: Answers }) {
  const text = useTourText();
  // An unanswered ticket gives undefined, which equals neither true nor false, so it doesn't
  // score. With q1 answered true and q3 answered true the score is 1: q1 matches, q2 is open, and
  // q3 expects false.
  const score = UPDATE_QUIZ_TICKETS.filter(({ id, canEdit }) => answers[id] === canEdit).length;
  const isMastered = score === UPDATE_QUIZ_TICKETS.length;
  const color = isMastered ? GREEN : BLUE;
  return (
    <View style={styles.mastery}>
      <Ionicons name={isMastered ? 'trophy' : 'ribbon'} size={16} color={color} />
      <Text style={[styles.bold, { color }]}>
        {isMastered ? text(`${TEXTS}.masteredAll`) : text(`${TEXTS}.masteryLabel`, { score })}
      </Text>
    </View>
  );
}

interface AnswerButtonProps {
  canEdit: boolean;
  /** The colour of the answer when it is the chosen one. */
  outcome: string | null;
  onPress: () => void;
}

/**
 * The outcome does two jobs: any colour marks the button as pressed, and the colour itself fills
 * it. While it is null, the icon keeps the colour of its meaning, green for editable and red for
 * locked, which says nothing about the right answer.
 */
function AnswerButton({ canEdit, outcome, onPress }: AnswerButtonProps) {
  const label = useTourText()(`${TEXTS}.${canEdit ? 'canEditBtn' : 'lockedBtn'}`);
  const icon: IconName = canEdit ? 'pencil' : 'lock-closed';
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-pressed={outcome !== null}
      onPress={onPress}
      style={[styles.answer, outcome ? { backgroundColor: outcome, borderColor: outcome } : null]}
    >
      <Ionicons name={icon} size={17} color={outcome ? Colors.white : canEdit ? GREEN : RED} />
      <Text style={[styles.answerText, outcome ? { color: Colors.white } : null]}>{label}</Text>
    </Pressable>
  );
}

interface FeedbackProps {
  ticket: Ticket;
  isRight: boolean;
  onNext: () => void;
}

function Feedback({ ticket, isRight, onNext }: FeedbackProps) {
  const text = useTourText();
  const color = isRight ? GREEN : RED;
  // Compares by identity, which works because the ticket handed in is the very object from the
  // list. A copy of it would never count as the last, and the button would not offer the replay.
  const isLast = ticket === UPDATE_QUIZ_TICKETS.at(-1);
  return (
    <View style={[styles.feedback, { backgroundColor: `${color}12` }]}>
      <View style={styles.top}>
        <Ionicons name={isRight ? 'checkmark-circle' : 'alert-circle'} size={18} color={color} />
        <Text style={[styles.tag, { color }]}>{text(`${TEXTS}.${isRight ? 'correctTag' : 'wrongTag'}`)}</Text>
        <Pressable accessibilityRole="button" hitSlop={8} onPress={onNext} style={styles.next}>
          <Text style={[styles.bold, { color }]}>
            {text(`${TEXTS}.${isLast ? 'replayQuiz' : 'nextTicket'}`)}
          </Text>
          <Ionicons name="chevron-forward" size={16} color={color} />
        </Pressable>
      </View>
      <Text style={styles.explanation}>{text(`${TEXTS}.${ticket.id}Explain`)}</Text>
    </View>
  );
}

/**
 * The pill has a transparent border from the start, so that colouring it for the current ticket
 * doesn't change its size.
 */
const styles = StyleSheet.create({
  top: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  pill: {
    height: 34,
    minWidth: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderColor: 'transparent',
    borderRadius: BorderRadius.full,
  },
  pillText: { fontSize: 13 },
  bold: { fontSize: 13, fontWeight: '800' },
  mastery: { flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end', gap: 5 },
  card: { gap: 2, padding: Spacing.sm + 2, borderRadius: BorderRadius.md + 2, backgroundColor: Colors.white },
  title: { fontSize: 15, fontWeight: '800', color: Colors.gray900 },
  meta: { fontSize: 13, color: Colors.gray500 },
  answers: { flexDirection: 'row', gap: Spacing.sm },
  answer: {
    ...OUTLINED,
    minHeight: 46,
    flex: 1,
    gap: 6,
  },
  answerText: { fontSize: 14, fontWeight: '800', color: Colors.gray700 },
  feedback: { gap: 6, padding: Spacing.sm + 2, borderRadius: BorderRadius.md + 2 },
  tag: { flex: 1, fontSize: 14, fontWeight: '800' },
  next: { minHeight: 32, flexDirection: 'row', alignItems: 'center', gap: 2 },
  explanation: { fontSize: 13, lineHeight: 18, color: Colors.gray700 },
});
