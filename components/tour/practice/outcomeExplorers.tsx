/*
 * Shows two explorers in which the player picks a case and reads what happens to it: one for
 * cancelling and refunding, one for closing a shift. Both work from a constant list of cases that
 * holds ids, colours and name parts, while the wording comes from the dictionary. A shared hook
 * remembers the chosen id and hands back the full case, from which the component builds the text
 * keys and the colours of the panel. Nothing is computed about money or orders; the outcome is the
 * text stored for the case.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { BorderRadius, Colors, Spacing } from '../../theme';
import { useTourText } from '../overlay/texts';
import { AMBER, BLUE, Caption, Choice, GREEN, PracticeBox, RED } from './parts';

const REFUND_TEXTS = 'tour.interactives.cancelRefund';
/**
 * Shared by the cases whose badge looks the same; spread into them, it keeps the two colours
 * together.
 */
const CANCELLED = { statusBg: '#FEE2E2', statusColor: RED };

/** What cancelling or refunding does, by how the order was paid. */
export const CANCEL_REFUND_CASES = [
  {
    id: 'captured-card',
    name: 'capturedCard',
    icon: 'card-outline',
    statusBg: '#F3E8FF',
    statusColor: '#7C3AED',
  },
  { id: 'keyed-in-hold', name: 'keyedInHold', icon: 'keypad-outline', ...CANCELLED },
  { id: 'paid-cash', name: 'paidCash', icon: 'cash-outline', ...CANCELLED },
  { id: 'unpaid', name: 'unpaid', icon: 'document-outline', statusBg: '#F3F4F6', statusColor: '#4B5563' },
] as const;

/**
 * Puts a prefix before a camel-case name: 'tab' and 'capturedCard' give 'tabCapturedCard', 'chip'
 * and 'priorDone' give 'chipPriorDone'. The other keys put the name first and use it as it is.
 */
const tabKey = (prefix: string, name: string) => `${prefix}${name.charAt(0).toUpperCase()}${name.slice(1)}`;

/**
 * Keeps the id and looks the case up on each render. The list must not be empty, since the first
 * case is both the starting choice and the fallback for an unknown id. The type parameter keeps
 * the literal types of the list, so icons and badges still fit where they are used.
 */
function useCase<Case extends { id: string }>(cases: readonly Case[]) {
  // Typed as a plain string because the choice buttons report their id as one.
  const [id, setId] = useState<string>(cases[0].id);
  return [cases.find((each) => each.id === id) ?? cases[0], setId] as const;
}

export function CancelRefundOutcomeExplorer() {
  const text = useTourText();
  // The name leads to four texts: for 'unpaid' they are tabUnpaid, unpaidStatus, unpaidMoney and
  // unpaidNote. A case added to the list needs all four in the dictionary.
  const [{ id, name, statusBg, statusColor }, choose] = useCase(CANCEL_REFUND_CASES);
  const say = (key: string) => text(`${REFUND_TEXTS}.${key}`);
  return (
    <PracticeBox id="cancel-refund-outcomes">
      <Choice
        wraps
        options={CANCEL_REFUND_CASES.map((each) => ({
          id: each.id,
          icon: each.icon,
          label: say(tabKey('tab', each.name)),
          color: RED,
        }))}
        chosenId={id}
        onChoose={choose}
      />
      <View style={styles.outcome}>
        <View style={styles.status}>
          <Label>{say('statusLabel')}</Label>
          <Text style={[styles.badge, { color: statusColor, backgroundColor: statusBg }]}>
            {say(`${name}Status`)}
          </Text>
        </View>
        <View style={styles.divider} />
        <Label>{say('moneyLabel')}</Label>
        <Text style={styles.sentence}>{say(`${name}Money`)}</Text>
        <Label>{say('noteLabel')}</Label>
        <Text style={styles.sentence}>{say(`${name}Note`)}</Text>
      </View>
    </PracticeBox>
  );
}

/**
 * Takes a single string, because it changes the letters themselves and not the style. Elements or
 * several children would have no toUpperCase.
 */
const Label = ({ children }: { children: string }) => (
  <Text style={styles.label}>{children.toUpperCase()}</Text>
);

const GUARD_TEXTS = 'tour.interactives.closeShiftGuards';

/** How closing the shift treats four kinds of ticket. */
export const CLOSE_SHIFT_GUARD_CASES = [
  {
    id: 'prior-done',
    name: 'priorDone',
    badge: 'badgeArchived',
    icon: 'checkmark-done-outline',
    accent: GREEN,
    bg: '#ECFDF5',
    border: '#A7F3D0',
  },
  {
    id: 'uncaptured-hold',
    name: 'uncapturedHold',
    badge: 'badgeAutoProtected',
    icon: 'card-outline',
    accent: RED,
    bg: '#FEF2F2',
    border: '#FECACA',
  },
  {
    id: 'active-delivery',
    name: 'activeDelivery',
    badge: 'badgeAutoProtected',
    icon: 'bicycle-outline',
    accent: AMBER,
    bg: '#FFFBEB',
    border: '#FDE68A',
  },
  {
    id: 'open-driver',
    name: 'openDriver',
    badge: 'badgeSettleDispatch',
    icon: 'people-outline',
    accent: BLUE,
    bg: '#EFF6FF',
    border: '#BFDBFE',
  },
] as const;

export function CloseShiftGuardsInspector() {
  const text = useTourText();
  // The name leads to the chip, title and body texts, such as chipOpenDriver, openDriverTitle and
  // openDriverBody. The badge has a key of its own, because two cases share the same one.
  const [{ id, name, badge, icon, accent, bg, border }, choose] = useCase(CLOSE_SHIFT_GUARD_CASES);
  const say = (key: string) => text(`${GUARD_TEXTS}.${key}`);
  return (
    <PracticeBox id="close-shift-guards">
      <Caption>{say('promptLabel')}</Caption>
      <Choice
        wraps
        options={CLOSE_SHIFT_GUARD_CASES.map((each) => ({
          id: each.id,
          icon: each.icon,
          label: say(tabKey('chip', each.name)),
          color: each.accent,
          iconColor: each.accent,
        }))}
        chosenId={id}
        onChoose={choose}
      />
      <View style={[styles.guard, { backgroundColor: bg, borderColor: border }]}>
        <View style={styles.guardHeader}>
          <Ionicons name={icon} size={18} color={accent} />
          <Text style={[styles.guardTitle, { color: accent }]}>{say(`${name}Title`)}</Text>
          <Text style={[styles.badge, { color: Colors.white, backgroundColor: accent }]}>
            {say(badge).toUpperCase()}
          </Text>
        </View>
        <Text style={styles.sentence}>{say(`${name}Body`)}</Text>
      </View>
    </PracticeBox>
  );
}

/**
 * The panel's border and background are missing from the guard style, as they come from the chosen
 * case. The title may grow and shrink, which pushes the badge to the far end, and the row wraps
 * when both don't fit.
 */
const styles = StyleSheet.create({
  outcome: {
    gap: 4,
    padding: Spacing.md - 4,
    borderWidth: 1,
    borderColor: Colors.gray200,
    borderRadius: BorderRadius.md + 2,
    backgroundColor: Colors.white,
  },
  status: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  divider: { height: 1, marginVertical: 4, backgroundColor: Colors.gray200 },
  label: { fontSize: 11, fontWeight: '800', color: Colors.gray500 },
  sentence: { fontSize: 13, lineHeight: 18, color: Colors.gray700 },
  badge: {
    overflow: 'hidden',
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: 6,
    fontSize: 12,
    fontWeight: '800',
  },
  guard: { gap: 6, padding: Spacing.md - 4, borderWidth: 1, borderRadius: BorderRadius.md + 2 },
  guardHeader: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6 },
  guardTitle: { flexGrow: 1, flexShrink: 1, fontSize: 14, fontWeight: '800' },
});
