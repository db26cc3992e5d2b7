/*
 * Simulates settling one ticket of fixed amount, either split between cash and card or put off
 * until later. The list of added tenders is the source for the split: the amount due is computed
 * from it, and that amount decides whether the main button is locked or finishes the payment.
 * Changing the mode, adding a tender and resetting go through one helper that first drops the
 * finished state and the note about the released card. Once finished, the tender buttons are
 * disabled and a reset pill takes the place of the main button.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { labelled } from '../../../app/i18n/labelled';
import { formatCents } from '../../../app/shared/formatters';
import { playHaptic } from '../../../platform/haptics';
import { BorderRadius, Colors, Spacing } from '../../theme';
import { useTourText } from '../overlay/texts';
import {
  ActionButton,
  AMBER,
  Banner,
  BLUE,
  Caption,
  Choice,
  GREEN,
  OUTLINED,
  PracticeBox,
  RED,
  ResetPill,
} from './parts';

const TEXTS = 'tour.interactives.splitPayment';
/**
 * Has to equal the sum of the tenders below, 1000 + 1450 = 2450. Otherwise the amount due would
 * not reach exactly 0 with both added, and the split could not end settled.
 */
const TOTAL_CENTS = 2450;
/**
 * Amounts are whole cents, which keeps the subtraction exact. The add and chip entries are the
 * last part of a text key, and the outlined icon is for the button, the filled one for the chip.
 */
const TENDERS = {
  cash: {
    cents: 1000,
    icon: 'cash',
    outline: 'cash-outline',
    color: GREEN,
    add: 'addCash',
    chip: 'cashChip',
  },
  card: { cents: 1450, icon: 'card', outline: 'card-outline', color: BLUE, add: 'addCard', chip: 'cardChip' },
} as const;
type Tender = keyof typeof TENDERS;
/**
 * Sets the order of the add buttons. The chips follow the order in which the tenders were added.
 */
const KINDS: readonly Tender[] = ['cash', 'card'];

/** Settles a ticket with cash and card, or sends it to the kitchen unpaid. */
export function SplitPaymentMiniSim() {
  const text = useTourText();
  const [mode, setMode] = useState('split');
  const [tenders, setTenders] = useState<readonly Tender[]>([]);
  // Set when the card is taken off the ticket, to show the note about it.
  const [isCardReleased, setIsCardReleased] = useState(false);
  const [isFinished, setIsFinished] = useState(false);
  const isSplit = mode === 'split';
  // Derived and not stored, so it can't disagree with the chips. With cash alone it is 2450 - 1000
  // = 1450, and with both it is 0.
  const dueCents = TOTAL_CENTS - tenders.reduce((cents, kind) => cents + TENDERS[kind].cents, 0);

  // For changes that make an earlier result out of date. React batches the updates of one press,
  // so the cleared flags and the change show up in the same render.
  const begin = (change: () => void) => {
    setIsFinished(false);
    setIsCardReleased(false);
    change();
  };
  // Does not look for duplicates itself: the button of a kind that is already on the ticket is
  // disabled. A kind added twice would be subtracted twice and give two chips the same key.
  const add = (kind: Tender) => {
    playHaptic('light');
    begin(() => setTenders([...tenders, kind]));
  };
  // Doesn't go through begin, so taking off the cash after the card leaves the card's note on
  // screen. Adding a tender or changing the mode clears it. The finished flag needs no reset,
  // because chips can't be pressed once the payment is finished.
  const remove = (kind: Tender) => {
    playHaptic('light');
    setTenders(tenders.filter((each) => each !== kind));
    if (kind === 'card') setIsCardReleased(true);
  };
  // Offered in the split only when nothing is due, and when paying later straight away.
  const finish = () => {
    playHaptic('success');
    setIsFinished(true);
  };
  // Empties the tenders but keeps the mode. After paying later it therefore also removes tenders
  // that were added earlier in the split, which a mere change of mode leaves in place.
  const reset = () => {
    playHaptic('light');
    begin(() => setTenders([]));
  };

  return (
    <PracticeBox id="split-payment">
      <Ticket dueCents={isSplit ? dueCents : TOTAL_CENTS} />
      <Choice
        options={[
          { id: 'split', label: text(`${TEXTS}.splitTab`), icon: 'layers-outline', color: Colors.gray900 },
          { id: 'pay-later', label: text(`${TEXTS}.payLaterTab`), icon: 'time-outline', color: AMBER },
        ]}
        chosenId={mode}
        onChoose={(id) => begin(() => setMode(id))}
      />
      {isSplit ? (
        <>
          <View style={styles.row}>
            {KINDS.map((kind) => (
              <AddButton
                key={kind}
                kind={kind}
                isDisabled={isFinished || tenders.includes(kind)}
                onPress={() => add(kind)}
              />
            ))}
          </View>
          {tenders.length > 0 ? (
            <View style={styles.row}>
              {tenders.map((kind) => (
                <TenderChip key={kind} kind={kind} isFinal={isFinished} onPress={() => remove(kind)} />
              ))}
            </View>
          ) : null}
          {isCardReleased && !isFinished ? (
            <Banner tone="info">{text(`${TEXTS}.intentReleasedNote`)}</Banner>
          ) : null}
        </>
      ) : (
        <>
          <Text style={styles.payLater}>{text(`${TEXTS}.payLaterTitle`)}</Text>
          <Text style={styles.payLaterText}>{text(`${TEXTS}.payLaterBody`)}</Text>
        </>
      )}
      {isFinished ? (
        <>
          <Banner tone="success">{text(`${TEXTS}.${isSplit ? 'paidSuccess' : 'payLaterSuccess'}`)}</Banner>
          <ResetPill label={text(`${TEXTS}.tryAgain`)} onPress={reset} />
        </>
      ) : isSplit && dueCents > 0 ? (
        <ActionButton
          look="notYet"
          icon="lock-closed"
          label={text(`${TEXTS}.processLockedHint`)}
          onPress={() => playHaptic('warning')}
        />
      ) : (
        <ActionButton
          look={isSplit ? 'ready' : 'deferred'}
          icon={isSplit ? 'checkmark-done' : 'send'}
          label={text(`${TEXTS}.${isSplit ? 'processBtn' : 'payLaterBtn'}`)}
          onPress={finish}
        />
      )}
    </PracticeBox>
  );
}

/**
 * When paying later it is handed the full total, whatever tenders the split still holds, so the
 * amount stays red even after the ticket has been sent.
 */
function Ticket({ dueCents }: { dueCents: number }) {
  const text = useTourText();
  const color = dueCents > 0 ? RED : GREEN;
  return (
    <View style={styles.ticket}>
      <View>
        <Caption>{text(`${TEXTS}.ticketLabel`)}</Caption>
        <Text style={styles.total}>{labelled(text(`${TEXTS}.totalLabel`), formatCents(TOTAL_CENTS))}</Text>
      </View>
      <View style={[styles.due, { backgroundColor: `${color}16` }]}>
        <Text style={[styles.dueLabel, { color }]}>{text(`${TEXTS}.dueLabel`).toUpperCase()}</Text>
        <Text style={[styles.dueAmount, { color }]}>{formatCents(dueCents)}</Text>
      </View>
    </View>
  );
}

interface TenderProps {
  kind: Tender;
  onPress: () => void;
}

/**
 * Disabled both when its tender is on the ticket and when the payment is finished; the icon's
 * colour turns grey along with the faded button.
 */
function AddButton({ kind, isDisabled, onPress }: TenderProps & { isDisabled: boolean }) {
  const { outline, color, add } = TENDERS[kind];
  const label = useTourText()(`${TEXTS}.${add}`);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      disabled={isDisabled}
      onPress={onPress}
      style={[styles.add, isDisabled ? styles.disabled : null]}
    >
      <Ionicons name={outline} size={18} color={isDisabled ? Colors.gray400 : color} />
      <Text style={styles.addText}>{label}</Text>
    </Pressable>
  );
}

/**
 * The whole chip is the button that removes its tender. When final it can't be pressed, and the
 * cross goes away so that it doesn't suggest otherwise.
 */
function TenderChip({ kind, isFinal, onPress }: TenderProps & { isFinal: boolean }) {
  const { icon, color, chip } = TENDERS[kind];
  const label = useTourText()(`${TEXTS}.${chip}`);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      disabled={isFinal}
      onPress={onPress}
      style={[styles.chip, { backgroundColor: `${color}16` }]}
    >
      <Ionicons name={icon} size={16} color={color} />
      <Text style={[styles.chipText, { color }]}>{label}</Text>
      {isFinal ? null : <Ionicons name="close" size={16} color={color} />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  ticket: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: Spacing.sm },
  total: { fontSize: 16, fontWeight: '800', color: Colors.gray900 },
  due: {
    alignItems: 'flex-end',
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: BorderRadius.md + 2,
  },
  dueLabel: { fontSize: 11, fontWeight: '800' },
  dueAmount: { fontSize: 18, fontWeight: '800' },
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  add: {
    ...OUTLINED,
    minHeight: 44,
    flex: 1,
    gap: 6,
  },
  disabled: { opacity: 0.5 },
  addText: { fontSize: 13, fontWeight: '700', color: Colors.gray700 },
  chip: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 12,
    borderRadius: BorderRadius.full,
  },
  chipText: { fontSize: 13, fontWeight: '700' },
  payLater: { fontSize: 15, fontWeight: '800', color: '#92400E' },
  payLaterText: { fontSize: 13, lineHeight: 18, color: Colors.gray700 },
});
