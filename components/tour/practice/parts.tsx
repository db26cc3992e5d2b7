/*
 * Holds the building blocks and colours that the practice widgets share: the frame, captions, a
 * row of choices, the main button, banners and a reset pill. None of them keeps state; the widget
 * passes in what is chosen and which look or tone applies, and gets presses back through
 * callbacks. Looks and tones are tables, so a widget names a meaning and the colours are decided
 * here. The choice buttons give a haptic tick themselves, while the action button and the reset
 * pill leave that to the widget.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { playHaptic } from '../../../platform/haptics';
import { BorderRadius, Colors, Spacing } from '../../theme';
import type { IconName } from '../../ui/Button';
import type { InteractiveId } from '../catalogue/types';
import { BORDER } from '../overlay/colors';

/**
 * Keep these as six-digit hex: widgets append two digits of alpha to them for a tint, as in
 * #05966916, which would break with a short or named colour.
 */
export const GREEN = '#059669';
export const AMBER = '#D97706';
export const BLUE = '#2563EB';
export const RED = '#DC2626';

/** A button that is not chosen or has not been pressed yet. */
export const OUTLINED = {
  flexDirection: 'row',
  alignItems: 'center',
  justifyContent: 'center',
  borderWidth: 1,
  borderColor: Colors.gray300,
  borderRadius: BorderRadius.md + 2,
  backgroundColor: Colors.white,
} as const;

/**
 * The id ends up in the test id, so 'split-payment' is found as interactive-split-payment. Its
 * type allows only ids from the catalogue.
 */
export const PracticeBox = ({ id, children }: { id: InteractiveId; children: ReactNode }) => (
  <View testID={`interactive-${id}`} style={styles.box}>
    {children}
  </View>
);

export const Caption = ({ children }: { children: string }) => <Text style={styles.caption}>{children}</Text>;

/**
 * The id must be unique within its row, as it is both the React key and what the choice reports.
 */
interface Option {
  id: string;
  label: string;
  icon?: IconName;
  /** Fills the button while it is chosen. */
  color: string;
  /**
   * For the icon while the button is not chosen; grey if left out. On a chosen button the icon is
   * white.
   */
  iconColor?: string;
}

interface ChoiceProps {
  options: readonly Option[];
  /**
   * Owned by the parent: a press changes nothing on screen until the parent passes the new id
   * back. An id that matches no option leaves every button outlined.
   */
  chosenId: string;
  onChoose: (id: string) => void;
  /** The buttons take the width that their text needs, on several rows. */
  wraps?: boolean;
}

/** Buttons of which exactly one is chosen. */
export function Choice({ options, chosenId, onChoose, wraps = false }: ChoiceProps) {
  return (
    <View accessibilityRole="tablist" style={[styles.row, wraps ? styles.wrapping : null]}>
      {options.map(({ id, label, icon, color, iconColor = Colors.gray500 }) => {
        const isChosen = id === chosenId;
        return (
          <Pressable
            key={id}
            accessibilityRole="tab"
            accessibilityLabel={label}
            aria-selected={isChosen}
            onPress={() => {
              // Runs for the button that is already chosen as well, so the parent's handler must
              // cope with getting the same id again.
              playHaptic('light');
              onChoose(id);
            }}
            style={[
              styles.segment,
              wraps ? null : styles.equal,
              isChosen ? { backgroundColor: color, borderColor: color } : null,
            ]}
          >
            {icon ? <Ionicons name={icon} size={16} color={isChosen ? Colors.white : iconColor} /> : null}
            <Text style={[styles.segmentText, isChosen ? styles.white : null]}>{label}</Text>
          </Pressable>
        );
      })}
    </View>
  );
}

/**
 * Looks stand for states and not for behaviour. Even notYet and refused leave the button
 * pressable, and the caller's handler decides what a press does.
 */
const LOOKS = {
  ready: { fill: GREEN, border: GREEN, text: Colors.white },
  allowed: { fill: BLUE, border: BLUE, text: Colors.white },
  deferred: { fill: AMBER, border: AMBER, text: Colors.white },
  notYet: { fill: Colors.gray200, border: Colors.gray200, text: Colors.gray600 },
  refused: { fill: '#FFFBEB', border: '#F59E0B', text: '#92400E' },
} as const;

interface ActionButtonProps {
  look: keyof typeof LOOKS;
  icon: IconName;
  label: string;
  onPress: () => void;
}

/** Its colour tells what a press will do. */
export function ActionButton({ look, icon, label, onPress }: ActionButtonProps) {
  // Border and fill are set together for each look, since the shared style gives the border a
  // width but no colour.
  const { fill, border, text } = LOOKS[look];
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      style={[styles.action, { backgroundColor: fill, borderColor: border }]}
    >
      <Ionicons name={icon} size={18} color={text} />
      <Text style={[styles.actionText, { color: text }]}>{label}</Text>
    </Pressable>
  );
}

/**
 * The info and success backgrounds are paired with the colour used for both icon and text; the
 * warning has a darker brown than AMBER.
 */
const TONES = {
  success: { icon: 'checkmark-circle', color: GREEN, background: '#ECFDF5' },
  info: { icon: 'shield-checkmark-outline', color: BLUE, background: '#EFF6FF' },
  warning: { icon: 'warning-outline', color: '#92400E', background: '#FFFBEB' },
} as const;

/**
 * Has the alert role, so that screen readers can announce it when it appears. Widgets mount it
 * only while its message applies.
 */
export function Banner({ tone, children }: { tone: keyof typeof TONES; children: string }) {
  const { icon, color, background } = TONES[tone];
  return (
    <View accessibilityRole="alert" style={[styles.banner, { backgroundColor: background }]}>
      <Ionicons name={icon} size={18} color={color} />
      <Text style={[styles.bannerText, { color }]}>{children}</Text>
    </View>
  );
}

/**
 * Plays no haptic and resets nothing by itself; both are up to the handler.
 */
export function ResetPill({ label, onPress }: { label: string; onPress: () => void }) {
  return (
    <Pressable accessibilityRole="button" accessibilityLabel={label} onPress={onPress} style={styles.reset}>
      <Ionicons name="refresh" size={16} color={Colors.gray600} />
      <Text style={styles.resetText}>{label}</Text>
    </Pressable>
  );
}

/**
 * Without wrapping, the segments share the row equally, and the minimum width of 0 together with
 * the shrinking text lets a long label break within its button and not push the others out. With
 * wrapping, that style is left out and each segment is as wide as its content.
 */
const styles = StyleSheet.create({
  box: {
    gap: Spacing.sm,
    padding: Spacing.md - 4,
    borderWidth: 1,
    borderColor: BORDER,
    borderRadius: BorderRadius.lg,
    backgroundColor: '#FAFAFA',
  },
  caption: { fontSize: 13, fontWeight: '700', color: Colors.gray500 },
  row: { flexDirection: 'row', gap: 6 },
  wrapping: { flexWrap: 'wrap' },
  segment: {
    ...OUTLINED,
    minHeight: 44,
    gap: 5,
    paddingHorizontal: 10,
  },
  equal: { flex: 1, minWidth: 0 },
  segmentText: { flexShrink: 1, fontSize: 13, fontWeight: '700', textAlign: 'center', color: Colors.gray700 },
  white: { color: Colors.white },
  action: {
    minHeight: 46,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: Spacing.sm,
    paddingHorizontal: Spacing.md - 4,
    borderWidth: 1,
    borderRadius: BorderRadius.md + 2,
  },
  actionText: { flexShrink: 1, fontSize: 14, fontWeight: '800', textAlign: 'center' },
  banner: {
    flexDirection: 'row',
    gap: Spacing.sm,
    padding: Spacing.sm + 2,
    borderRadius: BorderRadius.md + 2,
  },
  bannerText: { flex: 1, fontSize: 13, lineHeight: 18, fontWeight: '600' },
  reset: {
    minHeight: 44,
    flexDirection: 'row',
    alignSelf: 'center',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: Spacing.md,
    borderRadius: BorderRadius.full,
    backgroundColor: Colors.gray100,
  },
  resetText: { fontSize: 13, fontWeight: '700', color: Colors.gray600 },
});
